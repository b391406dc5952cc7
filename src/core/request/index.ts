import { toast } from '@/platform/overlays'
import { cigApi } from './api'
import { $cache } from '../cache'
import { placeFields, withQuery, type Arguments } from './encoding'
import type { Endpoint } from './endpoint'
import {
  $http,
  answerOf,
  directRequest,
  EXPIRED,
  nullToStr,
  SIGN,
  type ApiResponse,
  type ApiResult,
  type CallOptions,
  type FileOptions,
  type HttpResponse,
} from './http'
import { outcomeOf } from './outcome'
import type { Received } from '../values'
import { copyOf } from '../values/plain'

export interface ReadOptions extends CallOptions {
  /** Non-zero codes that the caller handles itself: their answer is returned, and not shown. */
  codes?: readonly number[]
  /**
   * For what the page can do without: a refusal is shown too, but its answer is returned, mostly
   * without content.
   */
  optional?: true
}

/**
 * Calls an endpoint and returns its answer if the server accepted. Any failure or refusal is shown
 * as a toast and returns `undefined`. This is what screens use.
 */
export async function callApi<Fields extends object, Answer extends object>(
  endpoint: Endpoint<Fields, Answer>,
  ...[fields, { codes = [], optional, ...options } = {}]: Arguments<NoInfer<Fields>, ReadOptions>
): Promise<ApiResponse<Received<Answer>> | undefined> {
  const result = await dispatch<Received<Answer>>(endpoint, fields, options)
  if (!optional) return answerOf(result, ...codes)
  const outcome = outcomeOf(result)
  if (outcome.state !== 'accepted' && outcome.message) toast(outcome.message)
  return outcome.state === 'unknown'
    ? undefined
    : (outcome.answer as ApiResponse<Received<Answer>> | undefined)
}

/**
 * Calls an endpoint and shows nothing: for background requests, and for callers that must tell a
 * lost answer from a refusal. `answerOf` reads the result.
 */
export function send<Fields extends object, Answer extends object>(
  endpoint: Endpoint<Fields, Answer>,
  ...[fields, options]: Arguments<NoInfer<Fields>, CallOptions>
): Promise<ApiResult<Received<Answer>>> {
  return dispatch(endpoint, fields, options)
}

/**
 * Calls an endpoint and returns the raw response, with its HTTP status and its nulls, or
 * `undefined` when none came. `directFailure` reads it.
 */
export function sendDirect<Fields extends object, Answer extends object>(
  endpoint: Endpoint<Fields, Answer, 'get' | 'form' | 'json'>,
  ...[fields, options]: Arguments<NoInfer<Fields>, CallOptions>
): Promise<HttpResponse<Answer> | undefined> {
  const { url, data } = prepare(endpoint, fields)
  return directRequest(endpoint.encoding, url, data, callOptions(endpoint, options))
}

/**
 * A direct request that fails silently: the answer if the server accepted, with "" for null.
 * Where the user must read why it failed, use `sendDirect` with `directAnswerOf`.
 */
export async function readDirect<Fields extends object, Answer extends object>(
  endpoint: Endpoint<Fields, Answer, 'get' | 'form'>,
  ...rest: Arguments<NoInfer<Fields>, CallOptions>
): Promise<Received<Answer> | undefined> {
  const response = await sendDirect(endpoint, ...rest)
  return directFailure(response) ? undefined : (nullToStr(response?.data) as Received<Answer>)
}

/** Posts a file, as the part "file", with the endpoint's fields. `answerOf` reads the result. */
export function sendFile<Fields extends object, Answer extends object>(
  endpoint: Endpoint<Fields, Answer, 'multipart'>,
  file: File,
  ...[fields, options]: Arguments<NoInfer<Fields>, FileOptions>
): Promise<ApiResult<Received<Answer>>> {
  const { url, data } = prepare(endpoint, fields)
  return $http.postFile(url, file, data, callOptions(endpoint, options))
}

/** Why a direct read has failed, as a text for the user; `undefined` if it was accepted. */
export function directFailure(
  response: HttpResponse | undefined,
  fallback = '加载失败',
): string | undefined {
  const outcome = outcomeOf(['', response], { direct: true, texts: { refused: fallback } })
  return outcome.state === 'accepted' ? undefined : outcome.message || EXPIRED
}

/** `answerOf` for `sendDirect`: the answer with its nulls, or a toast and `undefined`. */
export function directAnswerOf<Answer extends object>(
  response: HttpResponse<Answer> | undefined,
  fallback?: string,
): ApiResponse<Answer> | undefined {
  if (response?.loginEnded) return undefined
  const failure = directFailure(response, fallback)
  return failure ? void toast(failure) : response?.data
}

/** The address of an endpoint, for what the browser fetches itself. */
export function addressOf<Fields extends object>(
  endpoint: Endpoint<Fields>,
  ...[fields]: Arguments<NoInfer<Fields>, never>
): string {
  const { url, data } = prepare(endpoint, fields)
  const address = endpoint.encoding === 'get' ? withQuery(url, data) : url
  return address.replace(/~sign~|%7Esign%7E/g, encodeURIComponent($cache.get('state_openid')))
}

function dispatch<Answer extends object>(endpoint: Endpoint, fields?: object, given?: CallOptions) {
  const { url, data } = prepare(endpoint, fields)
  const options = callOptions(endpoint, given)
  switch (endpoint.encoding) {
    case 'get':
      return $http.get<Answer>(url, data, options)
    case 'form':
      return $http.post<Answer>(url, data, options)
    case 'json':
      return $http.postJson<Answer>(url, data, options)
    case 'multipart':
      throw new Error(`${endpoint.key} takes a file: use sendFile()`)
  }
}

const callOptions = <Options extends CallOptions>(
  { loading, token }: Endpoint,
  given?: Options,
) => ({ loading, token, ...given })

function prepare(endpoint: Endpoint, fields: object = {}): { url: string; data: object } {
  const caller = { username: $cache.get('username'), sign: SIGN }
  // Copied, because the request may have to wait for a sign key, or be sent a second time.
  const { tail, data } = placeFields(endpoint, copyOf(fields), caller)
  return { url: cigApi[endpoint.key] + tail, data }
}
