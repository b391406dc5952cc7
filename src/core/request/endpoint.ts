import type { ApiPathKey } from './apiPaths'
import type { Received } from '../values'

/*
 * Endpoint declarations. A declaration is plain data, shared by the app (`callApi`) and the local
 * back end (`handle`), so a wrong field or answer fails the type check on either side.
 */

/** `get`: fields in the query. `form`, `json`, `multipart`: a POST with that body. */
export type Encoding = 'get' | 'form' | 'json' | 'multipart'

export interface EndpointOptions {
  /** Appended to the API path. Each `:name` is filled with that field, as in "/:id/:sign". */
  path?: string
  /** The fields of `path` are repeated in the query or body. */
  repeatPathFields?: true
  /** Adds the field `sign`. Not needed where only `path` has it. */
  sign?: true
  /** Adds the signed-in user's name under this field name. */
  user?: string
  /** Covers the screen until the answer, with "加载中..." or the given text. */
  loading?: true | string
  /** Sends no login token. */
  token?: ''
}

declare const types: unique symbol

export interface Endpoint<
  Fields extends object = object,
  Answer extends object = object,
  How extends Encoding = Encoding,
> extends EndpointOptions {
  key: ApiPathKey
  encoding: How
  readonly [types]?: { fields: Fields; answer: Answer }
}

export type NoFields = Record<never, never>

/** The usual answer: a value under `data`. */
export interface Data<Value> {
  data: Value
}

/** One page of a list. */
export interface Rows<Row> {
  total: number | string
  rows: Row[]
}

export interface PageFields {
  pageNo: number
  pageSize: number
}

/** The answer of an endpoint as the app receives it: `AnswerOf<typeof workDetail>`. */
export type AnswerOf<E> = E extends Endpoint<object, infer Answer> ? Received<Answer> : never
export type FieldsOf<E> = E extends Endpoint<infer Fields> ? Fields : never

const declaring =
  <How extends Encoding>(encoding: How) =>
  <Fields extends object = NoFields, Answer extends object = object>(
    key: ApiPathKey,
    ...options: EndpointOptions[]
  ): Endpoint<Fields, Answer, How> =>
    Object.assign({ key, encoding }, ...options) as Endpoint<Fields, Answer, How>

export const get = declaring('get')
export const form = declaring('form')
export const json = declaring('json')
export const multipart = declaring('multipart')

export const sign: EndpointOptions = { sign: true }
export const userId: EndpointOptions = { user: 'userId' }
export const loading: EndpointOptions = { loading: true }
/** For the pages before the sign-in, where the cached token may have expired. */
export const noLogin: EndpointOptions = { token: '' }

export const pathFieldPattern = /:(\w+)/g
