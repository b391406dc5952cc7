import { paths } from './api'
import type { Backend } from './server'

type EndpointKey = keyof typeof paths
type Fields = Record<string, string | number>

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

  return {
    token,
    sign,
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
