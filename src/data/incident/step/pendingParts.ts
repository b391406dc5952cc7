import { errCheck } from '@/core/request/http'
import { send } from '@/core/request'
import { getPendingLocalPartCount } from './endpoints'
import { pendingPrompt, type LocalPartPrompt } from './localParts'

/** The prompt about an order's pending parts. The count is valid even with a non-zero `code`. */
export async function loadPendingPrompt(incidentId: string): Promise<LocalPartPrompt | undefined> {
  const [error, response] = await send(getPendingLocalPartCount, { incidentId })
  return errCheck(error, response) && response ? pendingPrompt(response.data) : undefined
}
