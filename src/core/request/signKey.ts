import { request } from '@/platform/network'
import { cigApi } from './api'
import { $cache } from '../cache'
import { placeFields, withQuery } from './encoding'
import type { AnswerOf } from './endpoint'
import { settings } from '../settings'
import { issueSignKey } from './signKeyEndpoint'

/**
 * Placeholder for the API sign key in a body field or path segment. The request layer substitutes
 * the current key when it sends, so no screen can send an expired one.
 */
export const SIGN = '~sign~'

const caller = {
  projectId: 'qwapp',
  companyCode: 'qingwu_qw_app',
  tokenKey: 'app',
  tokenVal: settings.appToken,
}

let renewal: Promise<string> | undefined

/** The cached key, or a new one; rejects when the signing service gives none. */
export async function signKey(): Promise<string> {
  return $cache.get('state_openid') || renewSignKey()
}

/** Fetches a new key, unless the stale one has been replaced already. */
export function renewSignKey(stale?: string): Promise<string> {
  const cached = $cache.get('state_openid')
  if (cached && cached !== stale) return Promise.resolve(cached)
  return (renewal ??= fetchKey().finally(() => (renewal = undefined)))
}

async function fetchKey(): Promise<string> {
  const { tail } = placeFields(issueSignKey, caller, { username: '', sign: '' })
  const url = withQuery(cigApi[issueSignKey.key] + tail, caller)
  const { statusCode, data } = await request({ method: 'GET', url })
  const key = data as Partial<AnswerOf<typeof issueSignKey>> & { code?: number }
  if (statusCode !== 200 || key.code !== 0 || !key.appkey) throw new SignKeyRefused()
  $cache.putDate('state_openid', key.appkey, key.failureTime)
  // A new key can't have expired. If it seems so, the phone's clock is wrong and the server's isn't
  // known; the back end then refuses the key when its time has come.
  if (!$cache.get('state_openid')) $cache.put('state_openid', key.appkey)
  return key.appkey
}

/** The signing service answered, but gave no key. */
export class SignKeyRefused extends Error {}
