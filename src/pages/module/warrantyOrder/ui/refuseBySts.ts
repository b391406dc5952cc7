import type { ApiResponse } from '@/core/request/http'
import type { Outcome } from '@/core/request/write'
import { is, type ServerCode } from '@/core/values'
import { modal } from '@/platform/overlays'

/**
 * Saving and synchronising an order answer code 0 even when they refuse; `sts` tells. Any `sts` but
 * the given ones makes the outcome a refusal, whose reason is shown in a notice.
 */
export function refuseBySts<Answer extends ApiResponse<{ sts: ServerCode }>>(
  outcome: Outcome<Answer>,
  accepted: number[],
): Outcome<Answer> {
  if (outcome.state !== 'accepted') return outcome
  const { sts, msg } = outcome.answer
  if (accepted.some((code) => is(sts, code))) return outcome
  void modal({ content: msg || '加载失败', cancel: false })
  return { state: 'refused', message: '' }
}
