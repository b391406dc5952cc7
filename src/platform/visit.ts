import { readStored, removeStored, writeStored } from './storage'

/** A query parameter of the link that opened the web app. */
export const linkValue = (name: string): string =>
  new URLSearchParams(location.search).get(name) ?? ''

/** A WeChat authorisation page and its parameters. */
export interface AuthorizationPage {
  address: string
  appid: string
  scope: 'snsapi_userinfo' | 'snsapi_base'
  agentid?: string
}

const STATE = 'authorizationState'
const SECOND = '2'

let returned: { code: string; state: string } | undefined

/**
 * Removes the authorisation result from the address. Call it before the first page opens; otherwise
 * a reload, a shared link or the next authorisation would reuse the result.
 */
export function takeAuthorization(): void {
  const address = new URL(location.href)
  const answer = takeFromQuery(address) ?? takeFromFragment(address)
  if (!answer) return
  returned = { code: answer.code?.split(';')[0] ?? '', state: answer.state ?? '' }
  history.replaceState(history.state, '', address)
}

type Answer = Partial<Record<string, string | null>>

function takeFromQuery({ searchParams }: URL): Answer | undefined {
  const [code, state] = [searchParams.get('code'), searchParams.get('state')]
  if (code === null && state === null) return undefined
  searchParams.delete('code')
  searchParams.delete('state')
  return { code, state }
}

/**
 * Some clients append the answer behind the "#", where the pages' own query lies too. It counts
 * as an answer only with a `state` of the form that `authorize` makes.
 */
function takeFromFragment(address: URL): Answer | undefined {
  const pairs = /[?&](?:code|state)=[^&#?]*/g
  const query = address.hash
    .match(pairs)
    ?.map((pair) => pair.slice(1))
    .join('&')
  const answer: Answer = Object.fromEntries(new URLSearchParams(query))
  if (!/^[12]\d{16,}$/.test(answer.state ?? '')) return undefined
  address.hash = address.hash.replace(pairs, '').replace(/^([^?&]*)&/, '$1?')
  return answer
}

/**
 * The one-time code with which the back end identifies the WeChat user. Without a code, this
 * redirects to the authorisation page, which returns here with one. A code that this browser didn't
 * request is discarded and a new one requested, but only once, so that a browser without storage
 * doesn't redirect forever. Gives `undefined` if no code can be had.
 */
export function authorize({ address, ...page }: AuthorizationPage): Promise<string | undefined> {
  const answer = returned
  const expected = readStored(STATE)
  returned = undefined
  removeStored(STATE)
  if (answer && answer.state === expected) return Promise.resolve(answer.code || undefined)
  if (answer?.state.startsWith(SECOND)) return Promise.resolve(undefined)

  const state = (answer ? SECOND : '1') + crypto.getRandomValues(new Uint32Array(4)).join('')
  writeStored(STATE, state)
  const { appid, scope, agentid } = page
  const query = new URLSearchParams({
    appid,
    redirect_uri: location.href,
    response_type: 'code',
    scope,
    state,
    ...(agentid && { agentid }),
  })
  location.replace(`${address}?${query}#wechat_redirect`)
  return new Promise(() => undefined)
}

/** Closes the window that WeChat or enterprise WeChat has opened for the page. */
export function closeWindow(): void {
  const { WeixinJSBridge } = globalThis as {
    WeixinJSBridge?: { call: (name: 'closeWindow') => void }
  }
  WeixinJSBridge?.call('closeWindow')
}
