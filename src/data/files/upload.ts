import { answerOf } from '@/core/request/http'
import { sendFile } from '@/core/request'
import { write } from '@/core/request/write'
import { ownerOfMemory } from '@/core/session/user'
import { settings } from '@/core/settings'
import { $store } from '@/core/store'
import { is, listOf } from '@/core/values'
import { serverNow } from '@/platform/clock'
import { upload, type Upload } from '@/platform/network'
import { toast } from '@/platform/overlays'
import { dropCredential, ossCredential } from './credential'
import { localUploadFile, saveFilesByLocal, saveFilesByOss } from './endpoints'
import { extensionOf } from './kinds'
import type { FileReport, FileRow, OssOrderInfo, SysFile, SysFileReport } from './records'
import { MOST_BYTES, objectName, uploadForm } from './uploadForm'

type Watch = Pick<Upload, 'onProgress' | 'signal'>

/** Uploads a file and returns its report row. On failure it shows why and returns `undefined`. */
export async function storeFile(
  file: File,
  order: OssOrderInfo,
  { isVideo = false, ...watch }: Watch & { isVideo?: boolean } = {},
): Promise<SysFileReport | undefined> {
  const now = Date.now()
  const report: SysFileReport = {
    newFileName: objectName(order, now) + (extensionOf(file.name) || (isVideo ? '.mp4' : '')),
    moduleName: order.moduleName,
    oldFileName: isVideo ? `${now}.mp4` : file.name,
    fileSize: file.size,
  }
  try {
    if (file.size > MOST_BYTES) throw new Error('文件不能超过150M')
    return $store.isOldUpload
      ? await storeLocally(file, report, isVideo ? 5 : 2, watch)
      : await storeRemotely(file, report, watch)
  } catch (error) {
    if (!watch.signal?.aborted) toast(`${file.name} 上传失败：${(error as Error).message}`, 3000)
    return undefined
  }
}

async function storeRemotely(file: File, report: SysFileReport, watch: Watch) {
  const owner = ownerOfMemory()
  const credential = await ossCredential()
  if (!credential) return undefined
  const { bucket, endpoint, ossPath: filePath } = credential
  const { statusCode } = await upload({
    url: settings.uploadUrl || `https://${bucket}.${endpoint}`,
    fields: uploadForm(credential, report.newFileName, serverNow()),
    file,
    fileName: file.name,
    ...watch,
  })
  // The caller would report the file in the name of whoever has signed in meanwhile.
  if (ownerOfMemory() !== owner) return undefined
  if (statusCode >= 200 && statusCode < 300) return { ...report, filePath }
  dropCredential(credential)
  throw new Error('服务器未接收文件，请重试')
}

/** Uploads to the back end itself, for installations without an object store. */
async function storeLocally(file: File, report: SysFileReport, type: 2 | 5, watch: Watch) {
  const fields = { moduleName: report.moduleName, type }
  const [error, response] = await sendFile(localUploadFile, file, fields, watch)
  if (error instanceof Error) throw error
  const answer = await answerOf([error, response])
  if (!answer) return undefined
  const stored = answer.data
  if (!stored || !stored.id) throw new Error('服务器未接收文件，请重试')
  // For a video the server wants this word in place of a folder.
  const folder = type === 5 ? { filePath: 'fileKey' } : {}
  return { ...report, ...folder, id: stored.id, fileType: stored.fileType }
}

/** Whether a stored row is that of the reported file. */
export const isRowOf = (row: FileRow, { id, newFileName }: SysFileReport): boolean =>
  id
    ? is(row.fileId ?? row.id, id)
    : // The random end of the name is the part that an address doesn't encode.
      Boolean(row.ossUrl?.includes(newFileName.replace(/.*_/, '')))

/** The stored row of each reported file. Rows that name none of the files are taken in order. */
function rowsOf(files: SysFileReport[], answered: SysFile[]): (SysFile | undefined)[] {
  const unnamed = answered.filter((row) => !files.some((file) => isRowOf(row, file)))
  return files.map((file) => answered.find((row) => isRowOf(row, file)) ?? unnamed.shift())
}

/**
 * Reports stored files to the back end, and gives the row of each. If the server has not taken one,
 * it has no row, and `message` says why; `isUnknown` means that the answer was lost.
 */
export async function saveFiles(
  report: FileReport,
  noRowText = '文件保存失败，请重试',
): Promise<{ rows: (SysFile | undefined)[]; isUnknown: boolean; message: string }> {
  const outcome = await write($store.isOldUpload ? saveFilesByLocal : saveFilesByOss, report)
  const isAccepted = outcome.state === 'accepted'
  const rows = rowsOf(report.sysFiles, isAccepted ? listOf(outcome.answer.data) : [])
  const message = isAccepted ? noRowText : outcome.message
  return { rows, isUnknown: outcome.state === 'unknown', message }
}
