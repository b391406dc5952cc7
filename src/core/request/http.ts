import { request, upload, type HttpAnswer, type Upload } from '@/platform/network'
import { toast, withLoading } from '@/platform/overlays'
import { $cache } from '../cache'
import { formText, withQuery } from './encoding'
import { goLoginEv, startAnew } from '../session'
import { isUserReplaced, ownerOfMemory } from '../session/user'
import { renewSignKey, SIGN } from './signKey'
import { is, type ServerCode } from '../values'

export { SIGN } from './signKey'

/** The body of every answer; most endpoints put their result under `data`. */
export type ApiResponse<Fields = object> = {
  code: ServerCode
  msg: string
  errorCode?: unknown
} & Fields

export interface HttpResponse<Fields = object> extends HttpAnswer {
  data: ApiResponse<Fields>
  /** The login of the request has ended, so `data` is empty and the caller shows nothing. */
  loginEnded?: true
}

/** What every call resolves to: the error, or the response. */
export type ApiResult<Fields = object> = [error: unknown, response?: HttpResponse<Fields>]

export interface CallOptions {
  /** Covers the page with "加载中...", or with a text of its own, until the answer. */
  loading?: boolean | string
  /** In place of the cached login token. */
  token?: string
}

export type FileOptions = CallOptions & Pick<Upload, 'onProgress' | 'signal'>

interface Call extends FileOptions {
  method: 'GET' | 'POST'
  type: 'form' | 'json'
  url: string
  data?: object
  /** Makes the form a multipart one, with this file last. */
  file?: File
}

/** The client of the back end. No call ever rejects, and no answer holds a null. */
export const $http = {
  get: <Fields extends object = object>(url: string, data?: object, options?: CallOptions) =>
    call<Fields>({ method: 'GET', type: 'form', url, data, ...options }),
  post: <Fields extends object = object>(url: string, data?: object, options?: CallOptions) =>
    call<Fields>({ method: 'POST', type: 'form', url, data, ...options }),
  postJson: <Fields extends object = object>(url: string, data?: object, options?: CallOptions) =>
    call<Fields>({ method: 'POST', type: 'json', url, data, ...options }),
  postFile: <Fields extends object>(url: string, file: File, data: object, options?: FileOptions) =>
    call<Fields>({ method: 'POST', type: 'form', url, data, file, ...options }),
}

function call<Fields extends object>(options: Call): Promise<ApiResult<Fields>> {
  return masked(options, async (): Promise<ApiResult<Fields>> => {
    try {
      return ['', nullToStr(await send<Fields>(options))]
    } catch (error) {
      return [error]
    }
  })
}

/**
 * A request that returns the response as it came, with HTTP status and nulls, or `undefined`
 * without one. Expired sign keys and logins are handled as in `$http`.
 */
export function directRequest<Fields extends object = object>(
  encoding: 'get' | 'form' | 'json',
  url: string,
  data: object,
  options: CallOptions = {},
): Promise<HttpResponse<Fields> | undefined> {
  return masked(options, async () => {
    try {
      const method = encoding === 'get' ? 'GET' : 'POST'
      const type = encoding === 'json' ? 'json' : 'form'
      return await send<Fields>({ method, type, url, data, ...options })
    } catch {
      return undefined
    }
  })
}

const masked = <Result>({ loading }: CallOptions, work: () => Promise<Result>) =>
  loading ? withLoading(loading === true ? '加载中...' : loading, work) : work()

export const EXPIRED = '登录失效，请重新登录！'

/**
 * Sends a request for the present user. When its login ends before the answer, the answer is
 * withheld: nothing of it may be stored or shown for the next user.
 */
async function send<Fields extends object>(call: Call): Promise<HttpResponse<Fields>> {
  const owner = ownerOfMemory()
  const token = call.token ?? $cache.get('token')
  let answer: HttpAnswer | undefined
  try {
    answer = await exchange(call, token)
  } catch (error) {
    if (ownerOfMemory() === owner) throw error
  }
  const isExpired = call.token !== '' && (answer?.data as ApiResponse | null)?.msg === EXPIRED
  if (isExpired && goLoginEv(token)) toast(EXPIRED, 3000)
  if (answer && !isExpired && ownerOfMemory() === owner) return answer as HttpResponse<Fields>
  const data = { code: '', msg: '' } as ApiResponse<Fields>
  return { statusCode: 200, header: {}, data, loginEnded: true }
}

async function exchange(call: Call, token: string): Promise<HttpAnswer> {
  const headers: Record<string, string> = {
    'content-type': call.type === 'json' ? 'application/json' : 'application/x-www-form-urlencoded',
    'cache-control': 'no-cache',
  }
  if (token) headers.Authorization = token

  const signed = call.url.includes(SIGN) || Object.values(call.data ?? {}).includes(SIGN)
  // Waits only for a new key, so that a page's requests leave in the order of its calls.
  let key = signed ? $cache.get('state_openid') || (await renewSignKey()) : ''
  let answer = await transmit(call, headers, key)
  if (signed && is((answer.data as ApiResponse | null)?.code, 70001)) {
    key = await renewSignKey(key)
    answer = await transmit(call, headers, key)
  }
  return answer
}

async function transmit(call: Call, headers: Record<string, string>, key: string) {
  if (isUserReplaced()) return startAnew()
  const answer = await post(call, headers, key)
  return isUserReplaced() ? startAnew() : answer
}

function post(call: Call, headers: Record<string, string>, key: string): Promise<HttpAnswer> {
  const { method, file, onProgress, signal } = call
  const { url, body } = written(call, key)
  if (!file) return request({ method, headers, url, body })
  const fields = Object.fromEntries(new URLSearchParams(body))
  // The browser writes the content type itself, with the boundary of the parts.
  const login = headers.Authorization ? { authorization: headers.Authorization } : undefined
  return upload({ url, headers: login, fields, file, fileName: file.name, onProgress, signal })
}

function written({ method, type, url, data = {} }: Call, key: string) {
  const address = url.replaceAll(SIGN, encodeURIComponent(key))
  const given: [string, unknown][] = Object.entries(data)
  const fields = given.map(([name, value]) => [name, value === SIGN ? key : value] as const)
  if (type === 'json') {
    const record: unknown = Array.isArray(data) ? data : Object.fromEntries(fields)
    return { url: address, body: JSON.stringify(record) }
  }

  const form = Object.fromEntries(fields)
  if (method === 'POST') return { url: address, body: formText(form) }
  return { url: withQuery(address, form) }
}

/**
 * Shows any error. Returns true if the server accepted, the response if it refused with a `code`
 * that the caller may handle, and false otherwise.
 */
export function errCheck(error: unknown, response?: HttpResponse): boolean | HttpResponse {
  if (error) {
    toast('加载失败')
    return false
  }
  if (!response) return false
  const body: unknown = response.data
  if (typeof body !== 'object' || body === null) {
    toast('网络错误')
    return false
  }
  if (response.loginEnded) return false
  const { code, msg, errorCode } = response.data
  if (errorCode || !is(code, 0)) toast(msg || '加载失败')
  if (errorCode) return false
  return is(code, 0) || response
}

/**
 * Returns the answer if the server accepted, or refused with a code that the caller handles. Any
 * other failure is shown and gives `undefined`.
 */
export async function answerOf<Fields extends object>(
  result: Promise<ApiResult<Fields>> | ApiResult<Fields>,
  ...codes: number[]
): Promise<ApiResponse<Fields> | undefined> {
  const [error, response] = await result
  const body = response?.data
  if (body && !body.errorCode && codes.some((code) => is(body.code, code))) return body
  return errCheck(error, response) === true ? body : undefined
}

/** Replaces every null with "", at any depth. */
export function nullToStr<Value>(value: Value): Value {
  if (value === null) return '' as Value
  if (typeof value === 'object') {
    const record = value as Record<string, unknown>
    for (const key in record) record[key] = nullToStr(record[key])
  }
  return value
}
