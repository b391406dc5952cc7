import { cigApi } from '@/core/request/api'
import type { AnswerOf } from '@/core/request/endpoint'
import type { ApiResponse, ApiResult } from '@/core/request/http'
import { addressOf } from '@/core/request'
import { outcomeOf, type Outcome } from '@/core/request/write'
import { is } from '@/core/values'
import { showPic } from '../files/endpoints'
import type { CertificateRow } from './certificates'
import type { submitPaper, uploadVideo } from './endpoints'

export type VideoUpload = ApiResult<AnswerOf<typeof uploadVideo>>

/** The outcome of a video's upload; an accepted one holds the file id. */
export function videoIdOf(result: VideoUpload): Outcome<string> {
  const outcome = outcomeOf(result, { direct: true })
  if (outcome.state !== 'accepted') return outcome
  const { file, data } = outcome.answer
  const id = (file || (data && data.file) || undefined)?.id
  return id ? { state: 'accepted', answer: String(id) } : { state: 'unknown', message: '上传失败' }
}

type HandIn = ApiResponse<AnswerOf<typeof submitPaper>>

/** An answer with a result is no refusal, whatever its code: the user has failed the exam. */
export function withResult(outcome: Outcome<HandIn>): Outcome<HandIn> {
  if (outcome.state !== 'refused') return outcome
  const answer = outcome.answer as HandIn | undefined
  return typeof answer?.isPass === 'boolean' ? { state: 'accepted', answer } : outcome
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
  return body?.msg && !body.errorCode && !is(body.code, 0) ? body.msg : undefined
}
