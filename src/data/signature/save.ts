import type { Outcome } from '@/core/request/write'
import type { SysFile, SysFileReport } from '@/data/files/records'
import { saveFiles, storeFile } from '@/data/files/upload'
import type { StepIds } from '@/data/incident/order/incidentDetail'

/** What a customer's signature belongs to; the one of the real-name check belongs to no order. */
export type SignedOrder = Partial<StepIds> & { incidentCode?: string }

/** Uploads a signature and reports it to the server. */
export async function saveSignature(
  image: Blob,
  { incidentId, activityId, currentActivityId, incidentCode = '' }: SignedOrder,
): Promise<Outcome<SysFile>> {
  const file = new File([image], '客户签名.png', { type: 'image/png' })
  const order = { incidentId: incidentId ?? '', incidentCode, moduleName: 'CSF' }
  const report = await storeFile(file, order)
  // The reason has already been shown.
  if (!report) return { state: 'refused', message: '' }

  // A drawing has no original name, and the server determines its size.
  const drawn: SysFileReport = {
    filePath: 'fileKey',
    id: '',
    fileType: '',
    ...report,
    oldFileName: report.newFileName,
    fileSize: '',
  }
  const ids = { incidentId, activityId, currentActivityId, cusSign: drawn.id }
  const {
    rows: [row],
    isUnknown,
    message,
  } = await saveFiles({ ...ids, sysFiles: [drawn] }, '签名保存失败，请重试')
  if (row) return { state: 'accepted', answer: row }
  return { state: isUnknown ? 'unknown' : 'refused', message }
}
