import { apiPaths } from '../src/core/apiPaths'
import type { ServerCode } from '../src/core/values'
import type { Account } from './areas/account/accounts'
import type { World } from './world'

/** The paths of the API, and those that the app reaches by other addresses than the API's. */
export const paths = {
  ...apiPaths,
  update: 'app/update.jsp',
  oss: 'oss/',
  ossObject: 'oss/*',
  preview: 'onlinePreview',
  authorize: 'connect/oauth2/authorize',
} as const

export type EndpointKey = keyof typeof paths

/**
 * The endpoints of one business area. Each is a function of the call, or a record around it that
 * says what is special. What the function returns is sent beside `code` 0; what it has to refuse,
 * it throws as a `Refusal`.
 */
export type Area = Partial<Record<EndpointKey, Endpoint | Endpoint['answer']>>

export interface Endpoint {
  /** Needs no login. */
  open?: boolean
  /** Names the segments that the app appends to the endpoint's path, as in ":id/:sign". */
  path?: string
  answer: (call: Call) => object | void | Promise<object | void>
}

export interface Call {
  world: World
  /** The signed-in user. Without one, an open endpoint that asks for it refuses the call. */
  readonly user: Account
  /** A plain field, wherever it stands: in the path, the body or the query. Missing, it is "". */
  text: (name: string) => string
  /** The whole body, for what is more than plain fields. */
  body: unknown
  files: UploadedFile[]
  /** The address that the app reached this server by, to build others on. */
  origin: string
  /** Shows a line to the person at the console. */
  print: (line: string) => void
}

export interface UploadedFile {
  field: string
  name: string
  type: string
  bytes: Buffer
}

export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: ServerCode = 500,
  ) {
    super(message)
  }
}

/** An answer that is no JSON record: a picture, a page, another status. */
export class Reply {
  constructor(
    readonly body: string | Buffer,
    readonly type: string,
    readonly status = 200,
  ) {}
}

/** A record of the app as the server sends it: anything may be null, which the app reads as "". */
export type Sent<T> = T extends object ? { [K in keyof T]: Sent<T[K]> | null } : T

/** The page of a list that `pageNo` and `pageSize` ask for. */
export function page<T>({ text }: Call, list: readonly T[]): { total: number; rows: T[] } {
  const size = Number(text('pageSize')) || 10
  const start = ((Number(text('pageNo')) || 1) - 1) * size
  return { total: list.length, rows: list.slice(start, start + size) }
}
