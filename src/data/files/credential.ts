import { $bus } from '@/core/bus'
import { callApi } from '@/core/request'
import { getStsToken } from './endpoints'
import type { OssStsToken } from './records'

const LIFE = 60 * 60 * 1000

/** Only in memory: its secret must not lie in the phone's storage. */
let held: OssStsToken | undefined
let asking: Promise<OssStsToken | undefined> | undefined

$bus.on('signedOut', () => (held = asking = undefined))

/** The credential for the object store, for an hour the same for all uploads. */
export async function ossCredential(): Promise<OssStsToken | undefined> {
  if (held && Date.now() - Number(held.createTime) < LIFE) return held
  const request = (asking ??= callApi(getStsToken))
  const credential = await request
  // After a sign-out it belongs to nobody any more.
  if (asking === request) {
    held = credential
    asking = undefined
  }
  return credential
}

/** The object store has refused it. */
export function dropCredential(credential: OssStsToken): void {
  if (held === credential) held = undefined
}
