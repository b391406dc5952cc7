/*
 * Declares the requests for the object store's credential, for uploading and reporting files, and
 * for fetching and deleting them. Uploads are multipart, while the two save requests send a
 * FileReport as JSON and answer with SysFile records.
 */
import { form, get, json, loading, multipart, sign, userId } from '@/core/request/endpoint'
import type { Data, NoFields } from '@/core/request/endpoint'
import type {
  AttachmentDeletion,
  AttachmentList,
  FileReport,
  OssStsToken,
  SysFile,
} from './records'

/**
 * Call it through ossCredential, which shares one pending request and holds the answer for an
 * hour; a direct call would bypass both.
 */
export const getStsToken = get<NoFields, OssStsToken>('QW_API_INC_getStsToken')
export const saveFilesByOss = json<FileReport, Data<SysFile[]>>('QW_API_INC_saveFilesByOss', sign)
export const saveFilesByLocal = json<FileReport, Data<SysFile[]>>(
  'QW_API_INC_saveFilesByLocal',
  sign,
)

/** `type` is 2 for a picture and 5 for a video. */
export const localUploadFile = multipart<{ moduleName: string; type: 2 | 5 }, Data<SysFile>>(
  'QW_API_INC_LocaluploadFile',
)
/**
 * Answers with files at the top level, not inside Data as localUploadFile does.
 */
export const tempUploadMoreFile = multipart<{ num: number }, { files: SysFile[] }>(
  'QW_API_INC_UPLOAD_MOREIMG',
  sign,
)

export const getOssUrl = get<{ fileId: string }, Data<{ url: string }>>(
  'QW_API_INC_getOssUrl',
  userId,
)
/** These two answer with the file itself. */
export const showPic = get<{ id: string }>('QW_API_INC_SERVER_URL', { path: '/:id/:sign' })
export const downloadFile = get<{ id: string; name: string }>('QW_API_INC_downloadFile', {
  path: ':id/:sign/:name',
})

export const getAttachments = form<{ incidentId: string }, Data<AttachmentList>>(
  'QW_API_INC_GET_ATTACHMENT',
  sign,
  loading,
)
export const deleteAttachment = form<AttachmentDeletion>(
  'QW_API_INC_SERVER_FILE_DEL',
  sign,
  loading,
)
