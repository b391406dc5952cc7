import { callApi } from '@/core/request'
import { getPendingLocalPartCount } from './endpoints'
import { pendingPrompt, type LocalPartPrompt } from './localParts'

/** The prompt about an order's pending parts. The count is valid even with a non-zero `code`. */
export async function loadPendingPrompt(incidentId: string): Promise<LocalPartPrompt | undefined> {
  const answer = await callApi(getPendingLocalPartCount, { incidentId }, { optional: true })
  return answer && pendingPrompt(answer)
}
