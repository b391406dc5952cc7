import { hmac } from '@noble/hashes/hmac.js'
import { md5, sha1 } from '@noble/hashes/legacy.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { OssOrderInfo, OssStsToken } from './records'

export const MOST_BYTES = 150 * 1024 * 1024

/** The upload policy: up to 150 MB, valid for five hours. */
export function policyOf(now: number): string {
  const expiration = new Date(now + 5 * 60 * 60 * 1000).toISOString()
  const conditions = [['content-length-range', 0, MOST_BYTES]]
  return btoa(JSON.stringify({ expiration, conditions }))
}

function signatureOf(secret: string, policy: string): string {
  const signature = hmac(sha1, utf8ToBytes(secret), utf8ToBytes(policy))
  return btoa(String.fromCharCode(...signature))
}

/** A new name for an object, still without its extension. */
export function objectName({ incidentCode, moduleName }: OssOrderInfo, now: number): string {
  const stamp = now + Math.random() * 10_000
  const digest = md5(utf8ToBytes(String(stamp + Math.random() * 10_000)))
  return `${incidentCode}_${moduleName}_${stamp}_${bytesToHex(digest)}`
}

/** The fields that go before the file, in the order that the object store reads them. */
export function uploadForm(credential: OssStsToken, name: string, now: number) {
  const policy = policyOf(now)
  return {
    key: credential.ossPath + name,
    policy,
    OSSAccessKeyId: credential.accessKeyId,
    'x-oss-security-token': credential.securityToken,
    success_action_status: '200',
    signature: signatureOf(credential.accessKeySecret, policy),
  }
}
