import { apiPaths } from '../src/core/request/apiPaths'
import { formText, placeFields, withQuery, type Arguments } from '../src/core/request/encoding'
import type { Endpoint } from '../src/core/request/endpoint'
import type { ServerCode } from '../src/core/values'
import type { Backend } from './server'

/** An answer as the server sends it, with its nulls. A refusal has only `code` and `msg`. */
type Answered<Answer> = Answer & { code: ServerCode; msg: string }

/** Calls a back end as the app does, signed in as the given user; for tests. */
export function connect({ address, world }: Backend, username = 'engineer') {
  const user = world.accounts.find(username)
  if (!user) throw new Error(`no account ${username}`)
  const token = world.accounts.signIn(user).data
  const sign = world.service.issueSignKey().appkey

  /** Sends what the app sends for a declaration. `options.sign` replaces the valid sign key. */
  async function call<Given extends object, Answer extends object>(
    endpoint: Endpoint<Given, Answer, 'get' | 'form' | 'json'>,
    ...[fields, options]: Arguments<NoInfer<Given>, { sign?: string }>
  ): Promise<Answered<Answer>> {
    const { key, encoding } = endpoint
    const { tail, data } = placeFields(endpoint, fields ?? {}, { username, sign, ...options })
    const url = `${address}/${apiPaths[key]}${tail}`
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

  return { token, sign, call }
}
