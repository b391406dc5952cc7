import { apiPaths } from '../src/core/request/apiPaths'
import type { Encoding, Endpoint, PageFields } from '../src/core/request/endpoint'
import type { ServerCode } from '../src/core/values'
import type { Account } from './areas/account/accounts'
import type { World } from './world'

/** The routes that stand in for outside services. */
type OutsideKey =
  | 'authorize'
  | 'examFile'
  | 'liveRoom'
  | 'mapAddress'
  | 'mapTile'
  | 'oss'
  | 'ossObject'
  | 'preview'
  | 'update'

export type EndpointKey = keyof typeof apiPaths | OutsideKey

/** A business area: its records and the routes that serve them. */
export interface Area {
  /** Adds the area's records to the world. Areas listed earlier have added theirs. */
  seed?: (world: World) => void
  routes: Route[]
}

export interface Route {
  key: EndpointKey
  encoding: Encoding
  /** With `:name` for each path field. */
  url: string
  /** The request must carry a `sign`. */
  signed?: boolean
  /** The one `sign` that this route accepts, in place of a sign key. */
  fixedSign?: string
  /** Needs no login. */
  open?: boolean
  answer: (call: Call<never>) => unknown
}

export interface Call<Fields = object> {
  world: World
  /** The signed-in user. Reading it without a login refuses the call. */
  readonly user: Account
  /** The fields of path, query and body. Except in JSON they are texts, and "" when missing. */
  fields: Fields
  files: UploadedFile[]
  /** The origin of the request, for building absolute addresses. */
  origin: string
  /** Prints a line to the console. */
  print: (line: string) => void
}

/** Form fields as they arrive. */
export type AsText<Fields> = { [Name in keyof Fields]-?: string }

/** The handler's result is merged into an answer with `code` 0; it may set another `code`. */
type Answered<Answer> =
  | Reply
  | (Sent<Answer> & { code?: ServerCode; msg?: string })
  | (object extends Answer ? void : never)

type Handler<Fields, Answer, How> = (
  call: Call<How extends 'json' ? Fields : AsText<Fields>>,
) => Answered<Answer> | Promise<Answered<Answer>>

/** Serves a declared endpoint to signed-in users. To refuse, the handler throws a `Refusal`. */
export function handle<Fields extends object, Answer extends object, How extends Encoding>(
  { key, encoding, path = '', sign }: Endpoint<Fields, Answer, How>,
  answer: NoInfer<Handler<Fields, Answer, How>>,
): Route {
  return { key, encoding, url: apiPaths[key] + path, signed: sign, answer }
}

/** The same for an endpoint that needs no login. */
export const handleOpen: typeof handle = (endpoint, answer) => ({
  ...handle(endpoint, answer),
  open: true,
})

/** Stands in for an outside service, such as the object store, at an address of its own. */
export const outsideRoute = <Names extends string>(
  key: OutsideKey,
  encoding: Encoding,
  url: string,
  answer: (call: Call<Record<Names, string>>) => unknown,
): Route => ({ key, encoding, url, open: true, answer })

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

/** Refuses the call when a look-up finds nothing: `orders.get(id) ?? notFound('工单不存在')`. */
export function notFound(message: string): never {
  throw new Refusal(message)
}

/** A non-JSON answer: a picture, a page, or another HTTP status. */
export class Reply {
  constructor(
    readonly body: string | Buffer,
    readonly type: string,
    readonly status = 200,
  ) {}
}

/** A record as the server sends it: any field may be null, which the app reads as "". */
export type Sent<T> = T extends readonly (infer Item)[]
  ? readonly Sent<Item>[]
  : T extends object
    ? { [K in keyof T]: Sent<T[K]> | null }
    : T

/** The page of a list that `pageNo` and `pageSize` ask for. */
export function page<T>(
  { fields }: Call<Partial<Record<keyof PageFields, ServerCode>>>,
  list: readonly T[],
): { total: number; rows: T[] } {
  const size = Number(fields.pageSize) || 10
  const start = ((Number(fields.pageNo) || 1) - 1) * size
  return { total: list.length, rows: list.slice(start, start + size) }
}
