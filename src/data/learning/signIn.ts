import { write, type Outcome } from '@/core/request/write'
import { is } from '@/core/values'
import { trainCheckIn } from './endpoints'

/** Signs in to a training. The answer's `msg` tells the outcome, whatever its code. */
export async function signInTo(id: string): Promise<Outcome> {
  const outcome = await write(trainCheckIn, { id })
  if (outcome.state === 'unknown' || !outcome.answer) return outcome
  const { answer } = outcome
  if (is(answer.msg, 1) && !answer.errorCode) return { state: 'accepted', answer }
  // A number in `msg` is a status, not a text for the user.
  const hasText = Number.isNaN(Number(answer.msg ?? ''))
  return { state: 'refused', message: hasText ? answer.msg : '签到失败' }
}
