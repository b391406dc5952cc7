import { cigApi } from '@/core/request/api'
import type { AnswerOf } from '@/core/request/endpoint'
import { EXPIRED, type ApiResult, type HttpResponse } from '@/core/request/http'
import { addressOf } from '@/core/request'
import { is } from '@/core/values'
import { showPic } from '../files/endpoints'
import type { CertificateRow } from './certificates'
import type { uploadVideo } from './endpoints'

export const isSaved = (response: HttpResponse | undefined, successCode: 0 | 1) =>
  response?.statusCode === 200 && is(response.data?.code, successCode)

export type VideoUpload = ApiResult<AnswerOf<typeof uploadVideo>>

/** The file id of an uploaded video; `undefined` if the upload has failed. */
export function videoIdOf([, response]: VideoUpload): string | undefined {
  if (!response || !isSaved(response, 0)) return undefined
  const { file, data } = response.data
  return (file || (data && data.file) || undefined)?.id || undefined
}

export const fileDownloadUrl = (fileId: string) =>
  `${cigApi.QW_IMG_URL}file/upload/downloadFile/${encodeURIComponent(fileId)}`

export function certificatePictureOf({ source, certificatePic }: CertificateRow): string {
  if (is(source, 1) || !certificatePic) return certificatePic
  return addressOf(showPic, { id: certificatePic })
}

/** The message of a refusal; `undefined` for a success, a lost answer or an expired login. */
export function refusalOf([, response]: ApiResult): string | undefined {
  const body = response?.data
  const isRefusal = body?.msg && !body.errorCode && !is(body.code, 0) && body.msg !== EXPIRED
  return isRefusal ? body.msg : undefined
}
