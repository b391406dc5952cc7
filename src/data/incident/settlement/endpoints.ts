import { json, type Data } from '@/core/request/endpoint'
import type { BillPreview, SpecialFeeType } from './billPreview'

/** Code 403: the order can't be settled, and `settlementErrorMsg` says why. */
export const getIncBillWin = json<
  { incidentCode: string; projectId: string },
  Data<BillPreview> & { proApplayTypes?: SpecialFeeType[] }
>('getIncBillWin')

/** Records that the user has seen this preview. */
export const saveIncBillLog = json<BillPreview>('saveIncBillLog')
