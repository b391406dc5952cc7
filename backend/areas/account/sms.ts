import { randomInt } from 'node:crypto'
import { Refusal, type Call } from '../../api'

const codeLife = 5 * 60 * 1000

/** The codes that have been sent, the latest last. */
export const createSms = (): { purpose: string; mobile: string; code: string; ends: number }[] => []

export function sendCode({ world, print }: Call, purpose: string, mobile: string) {
  const code = String(randomInt(100_000, 1_000_000))
  world.sms.push({ purpose, mobile, code, ends: Date.now() + codeLife })
  print(`[短信] ${mobile}：${purpose}验证码 ${code}，5 分钟内有效`)
}

/** Checks and invalidates an SMS code. Only the latest one for the purpose is valid. */
export function takeCode({ world }: Call, purpose: string, mobile: string, code: string) {
  const latest = world.sms.findLast((one) => one.purpose === purpose && one.mobile === mobile)
  if (latest?.code !== code || latest.ends <= Date.now()) throw new Refusal('验证码错误或已失效')
  latest.ends = 0
}
