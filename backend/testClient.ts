import { formText, placeFields, withQuery, type Arguments } from '../src/core/encoding'
import type { Endpoint } from '../src/core/endpoint'
import type { ServerCode } from '../src/core/values'
import { paths } from './api'
import type { Backend } from './server'

type EndpointKey = keyof typeof paths
type Fields = Record<string, string | number>

/** An answer as the server sends it, with its nulls. A refusal has only `code` and `msg`. */
type Answered<Answer> = Answer & { code: ServerCode; msg: string }

/** Calls a back end as the app does, signed in as the given user; for tests. */
export function connect({ address, world }: Backend, username = 'engineer') {
  const user = world.accounts.find(username)
  if (!user) throw new Error(`no account ${username}`)
  const token = world.accounts.signIn(user).data
  const sign = world.service.issueSignKey().appkey

  async function send(key: EndpointKey, tail: string, init: RequestInit) {
    const headers = { authorization: token, ...init.headers }
    const response = await fetch(`${address}/${paths[key]}${tail}`, { ...init, headers })
    return (await response.json()) as Record<string, unknown>
  }
  const form = (fields: Fields) =>
    new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]))

  /** Sends what the app sends for a declaration. `options.sign` replaces the valid sign key. */
  async function call<Given extends object, Answer extends object>(
    endpoint: Endpoint<Given, Answer, 'get' | 'form' | 'json'>,
    ...[fields, options]: Arguments<NoInfer<Given>, { sign?: string }>
  ): Promise<Answered<Answer>> {
    const { key, encoding } = endpoint
    const { tail, data } = placeFields(endpoint, fields ?? {}, { username, sign, ...options })
    const url = `${address}/${paths[key]}${tail}`
    const headers = { authorization: token }
    const post = (type: string, body: string) =>
      fetch(url, { method: 'POST', headers: { ...headers, 'content-type': type }, body })
    const response = await {
      get: () => fetch(withQuery(url, data), { headers }),
      form: () => post('application/x-www-form-urlencoded', formText(data)),
      json: () => post('application/json', JSON.stringify(data)),
    }[encoding]()
    return (await response.json()) as Answered<Answer>
  }

  return {
    token,
    sign,
    call,
    // LEGACY: `get`, `post` and `postJson` go when every test uses `call`.
    /** `tail` is what the app appends to the path. */
    get: (key: EndpointKey, fields: Fields = {}, tail = '') =>
      send(key, `${tail}?${form(fields)}`, {}),
    post: (key: EndpointKey, fields: Fields = {}) =>
      send(key, '', { method: 'POST', body: form(fields) }),
    postJson: (key: EndpointKey, body: object) =>
      send(key, '', {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify(body),
      }),
  }
}
