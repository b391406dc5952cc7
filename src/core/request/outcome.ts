import { is } from '../values'
import type { ApiResponse, ApiResult } from './http'

/**
 * The outcome of a write. `message` is for the user; it is empty if nothing more needs to be shown.
 */
export type Outcome<Answer = unknown> =
  | { state: 'accepted'; answer: Answer }
  /** The server has not done it. `answer` is there for callers that tell refusals apart. */
  | { state: 'refused'; message: string; answer?: ApiResponse }
  /** No answer, or not the server's own (a gateway's error page): it may have been done. */
  | { state: 'unknown'; message: string }

/** How an endpoint's answers are read. */
export interface Reading {
  /** The codes that mean success; by default 0. */
  codes?: readonly number[]
  /** A direct post: it needs HTTP status 200, ignores `errorCode`, and has its own texts. */
  direct?: true
  /** Replace the default texts. `refused` is shown for a refusal without a message. */
  texts?: Partial<FailureTexts>
}

interface FailureTexts {
  /** No response has come. */
  unanswered: string
  /** The response is not an answer of the server. */
  unreadable: string
  refused: string
}

const usualTexts = { unanswered: '加载失败', unreadable: '网络错误', refused: '加载失败' }
const directTexts = {
  unanswered: '数据异常',
  unreadable: '网络请求失败',
  refused: '保存失败，请联系管理员',
}

/** The one place that decides whether a request was accepted, refused or is unknown. */
export function outcomeOf<Answer extends object>(
  [, response]: ApiResult<Answer>,
  { codes = [0], direct, texts: own }: Reading = {},
): Outcome<ApiResponse<Answer>> {
  const texts = { ...(direct ? directTexts : usualTexts), ...own }
  if (!response) return { state: 'unknown', message: texts.unanswered }
  if (response.loginEnded) return { state: 'refused', message: '' }

  const answer = response.data
  const isRecord = typeof answer === 'object' && answer !== null
  if (direct ? response.statusCode !== 200 : !isRecord) {
    return { state: 'unknown', message: texts.unreadable }
  }
  const message = (isRecord && answer.msg) || texts.refused
  const hasCode = isRecord && (answer.code ?? '') !== ''
  if (!isRecord || !(hasCode || answer.errorCode)) return { state: 'unknown', message }
  const isAccepted = codes.some((code) => is(answer.code, code)) && (direct || !answer.errorCode)
  return isAccepted ? { state: 'accepted', answer } : { state: 'refused', message, answer }
}
