import { is, toCount, type OrEmpty, type ServerCode } from '@/core/values'

/** What the back end knows about the parts that an order still has to settle. */
export interface LocalPartVerify {
  isLocalParts?: ServerCode
  isQwPersonalInventoryParts?: ServerCode
  partsMode?: ServerCode
}

export interface PendingLocalParts {
  /** A `LocalPartCode`. */
  type?: ServerCode
  content?: string
  /** The number of parts. */
  data?: ServerCode
}

/** 10717: parts to sign for. 10718: used parts to mark. 10719: parts to return. */
export type LocalPartCode = 10717 | 10718 | 10719

/** A prompt about the order's local parts, with the texts of its two buttons. */
export interface LocalPartPrompt {
  code?: LocalPartCode
  title: string
  cannel: string
  sure: string
}

const buttons: Record<LocalPartCode, Pick<LocalPartPrompt, 'cannel' | 'sure'>> = {
  10717: { cannel: '取消', sure: '去签收' },
  10718: { cannel: '稍后再说', sure: '去标记换件' },
  10719: { cannel: '我已知晓后续退返', sure: '去退返' },
}

/** The prompt of a verification; none for an answer that lets the step go on. */
export function verificationPrompt(code: unknown, msg: string): LocalPartPrompt | undefined {
  const known = partCodeOf(code)
  return known && { code: known, title: msg, ...buttons[known] }
}

/** The prompt about parts that are still pending; none when there are none. */
export function pendingPrompt(answer: PendingLocalParts): LocalPartPrompt | undefined {
  if (toCount(answer.data) < 1) return undefined
  const code = partCodeOf(answer.type)
  const texts = code ? buttons[code] : { cannel: '取消', sure: '确定' }
  return { code, title: answer.content ?? '', ...texts }
}

const partCodeOf = (code: unknown): LocalPartCode | undefined =>
  ([10717, 10718, 10719] as const).find((known) => is(code, known))

/** Where a confirmed prompt leads: a list of the parts tab, or the parts of the order. */
export type PartTarget = { list: 0 | 1 } | 'orderParts' | undefined

export function partTargetOf(
  code: LocalPartCode | undefined,
  verify?: OrEmpty<LocalPartVerify>,
): PartTarget {
  switch (code) {
    case 10717:
      return { list: 0 }
    case 10718:
      return isOwnStock(verify) ? 'orderParts' : { list: 1 }
    case 10719:
      return { list: 1 }
    case undefined:
      return undefined
  }
}

/** Parts from the engineer's own stock are marked on the order itself. */
function isOwnStock(verify: OrEmpty<LocalPartVerify>): boolean {
  if (!verify || !is(verify.isQwPersonalInventoryParts, 1)) return false
  return !is(verify.isLocalParts, 1) || is(verify.partsMode, 4)
}

/** What the parts tab finds when a prompt sends the user there. */
export interface CachePartInfo {
  workOrderNum: string
  subscriptIndex: 0 | 1
}
