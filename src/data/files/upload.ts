import { cigApi } from '@/core/api'
import { $cache } from '@/core/cache'
import { $http, answerOf, SIGN } from '@/core/http'
import { settings } from '@/core/settings'
import { $store } from '@/core/store'
import { upload, type Upload } from '@/platform/network'
import { toast } from '@/platform/overlays'
import { dropCredential, ossCredential } from './credential'
import { extensionOf, kindOf } from './kinds'
import type { OssOrderInfo, SysFile, SysFileReport } from './records'
import { MOST_BYTES, objectName, uploadForm } from './uploadForm'

type Watch = Pick<Upload, 'onProgress' | 'signal'>

/**
 * Puts a file into the object store. Gives what there is to report, or nothing after saying why.
 */
export async function storeFile(
  file: File,
  order: OssOrderInfo,
  watch: Watch = {},
): Promise<SysFileReport | undefined> {
  const now = Date.now()
  const extension = extensionOf(file.name)
  const isVideo = kindOf(extension) === 'video'
  const report: SysFileReport = {
    newFileName: objectName(order, now) + extension,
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
  const credential = await ossCredential()
  if (!credential) return undefined
  const { bucket, endpoint, ossPath: filePath } = credential
  const { statusCode } = await upload({
    url: settings.uploadUrl || `https://${bucket}.${endpoint}`,
    fields: uploadForm(credential, report.newFileName, Date.now()),
    file,
    fileName: file.name,
    ...watch,
  })
  if (statusCode >= 200 && statusCode < 300) return { ...report, filePath }
  dropCredential(credential)
  throw new Error('服务器未接收文件，请重试')
}

/** The back end's own store, where an installation has no other. */
async function storeLocally(file: File, report: SysFileReport, type: 2 | 5, watch: Watch) {
  const { statusCode, data } = await upload({
    url: cigApi.QW_API_INC_LocaluploadFile,
    headers: { authorization: $cache.get('token') },
    fields: { moduleName: report.moduleName, type: String(type) },
    file,
    fileName: file.name,
    ...watch,
  })
  const stored = (data as { data?: Partial<SysFile> } | null)?.data
  if (statusCode !== 200 || !stored?.id) throw new Error('服务器未接收文件，请重试')
  // For a video the server wants this word in place of a folder.
  const folder = type === 5 ? { filePath: 'fileKey' } : {}
  return { ...report, ...folder, id: stored.id, fileType: stored.fileType ?? '' }
}

/**
 * Reports stored files to the back end. Without rows it has not taken them, and `answered` tells
 * a refusal, which has been shown, from a lost connection.
 */
export async function saveFiles(
  body: { incidentId?: string } & Record<string, unknown>,
  sysFiles: SysFileReport[],
): Promise<{ rows?: SysFile[]; answered: boolean }> {
  const url = $store.isOldUpload
    ? cigApi.QW_API_INC_saveFilesByLocal
    : cigApi.QW_API_INC_saveFilesByOss
  const result = await $http.postJson<{ data: SysFile[] | '' }>(url, {
    ...body,
    sign: SIGN,
    sysFiles,
  })
  const answer = await answerOf(result)
  return { rows: answer?.data || undefined, answered: Boolean(result[1]) }
}
