import { $bus } from '@/core/bus'
import { callApi } from '@/core/request'
import { serverNow } from '@/platform/clock'
import { getStsToken } from './endpoints'
import type { OssStsToken } from './records'

const LIFE = 60 * 60 * 1000

/** Kept in memory only, because its secret must not be stored on the phone. */
let held: OssStsToken | undefined
let asking: Promise<OssStsToken | undefined> | undefined

$bus.on('signedOut', () => (held = asking = undefined))

/** The credential for the object store. All uploads share it for an hour. */
export async function ossCredential(): Promise<OssStsToken | undefined> {
  if (held && serverNow() - Number(held.createTime) < LIFE) return held
  const request = (asking ??= callApi(getStsToken))
  const credential = await request
  // A credential that arrives after a sign-out is not kept.
  if (asking === request) {
    held = credential
    asking = undefined
  }
  return credential
}

/** Discards a credential that the object store has refused. */
export function dropCredential(credential: OssStsToken): void {
  if (held === credential) held = undefined
}
