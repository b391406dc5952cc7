import { answerOf, type ApiResult } from '@/core/request/http'
import { send } from '@/core/request'
import { getPayee, getPayeeServiceStation } from './endpoints'
import { noPayee } from './newOrder'
import type { Payee } from './records'

/**
 * Loads a project's payee and then its receiving unit. What the server refuses stays empty. Resolves
 * to `undefined` when an answer is lost, or, without a message, once the project is no longer chosen.
 */
export async function loadPayee(
  projectId: string,
  isChosen: () => boolean,
): Promise<Payee | undefined> {
  if (!projectId) return noPayee

  async function read<Value>(request: Promise<ApiResult<{ data: Value }>>) {
    const result = await request
    if (!isChosen()) return undefined
    const answer = await answerOf(result)
    const [error, response] = result
    const isAnswered = !error && typeof response?.data === 'object'
    return isAnswered ? { data: answer?.data } : undefined
  }

  const organization = await read(send(getPayee, { projectId }))
  if (!organization?.data) return organization && noPayee
  const { value, name } = organization.data
  const payee = { ...noPayee, payeeOrganizationId: value, payeeOrganizationName: name }

  const unit = await read(send(getPayeeServiceStation, { payee: value }))
  if (!unit?.data) return unit && payee
  const { id, serviceStationName, serviceStationCode: stationNumber } = unit.data
  return { ...payee, payeeCompanyId: id, payeeCompanyName: serviceStationName, stationNumber }
}
