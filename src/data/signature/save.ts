import type { SysFile, SysFileReport } from '@/data/files/records'
import { saveFiles, storeFile } from '@/data/files/upload'
import type { StepIds } from '@/data/incident/order/incidentDetail'

/** What a customer's signature belongs to; the one of the real-name check belongs to no order. */
export type SignedOrder = Partial<StepIds> & { incidentCode?: string }

/** Stores a signature and tells the server of it. Gives its file, or nothing after saying why. */
export async function saveSignature(
  image: Blob,
  { incidentId, activityId, currentActivityId, incidentCode = '' }: SignedOrder,
): Promise<SysFile | undefined> {
  const file = new File([image], '客户签名.png', { type: 'image/png' })
  const order = { incidentId: incidentId ?? '', incidentCode, moduleName: 'CSF' }
  const report = await storeFile(file, order)
  if (!report) return undefined

  // Nobody has named this file, and the server measures it itself.
  const drawn: SysFileReport = {
    filePath: 'fileKey',
    id: '',
    fileType: '',
    ...report,
    oldFileName: report.newFileName,
    fileSize: '',
  }
  const ids = { incidentId, activityId, currentActivityId, cusSign: drawn.id }
  const { rows } = await saveFiles({ ...ids, sysFiles: [drawn] }, '签名保存失败，请重试')
  return rows?.[0]
}
