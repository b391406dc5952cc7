/*
 * Simulates an object store in memory: it issues upload credentials, accepts signed multipart
 * forms and serves the stored bytes. The app first asks for a credential, which is remembered by
 * its access key id, then posts a form signed with its secret. `validateUpload` compares the form
 * with that remembered credential, and nothing is stored unless it passes. Objects are then read
 * by the same key under `oss/`.
 */
import { createHmac, randomUUID } from 'node:crypto'
import { extname } from 'node:path'
import { getStsToken } from '../../../src/data/files/endpoints'
import type { OssStsToken } from '../../../src/data/files/records'
import { handle, outsideRoute, Reply, type Call } from '../../api'

/** The app goes on using a credential for an hour. */
const credentialLife = 2 * 60 * 60 * 1000

/** Simulates the object-store bucket that the app uploads to. */
export function createObjectStore() {
  return {
    /** The issued credentials, by `accessKeyId`. */
    credentials: new Map<string, OssStsToken>(),
    objects: new Map<string, Buffer>(),
  }
}

type FormField =
  | 'key'
  | 'policy'
  | 'OSSAccessKeyId'
  | 'x-oss-security-token'
  | 'success_action_status'
  | 'signature'

export const objectStoreRoutes = [
  handle(getStsToken, ({ world, user }) => {
    // Each request issues a new credential and leaves earlier ones valid until they expire.
    // `ossPath` confines its uploads to the user's own folder.
    const credential = {
      accessKeyId: `STS.${randomUUID()}`,
      accessKeySecret: randomUUID(),
      securityToken: randomUUID(),
      bucket: 'qingwu-yunxiu',
      endpoint: 'oss.example.com',
      ossPath: `app/${user.username}/`,
      createTime: Date.now(),
    }
    world.objectStore.credentials.set(credential.accessKeyId, credential)
    return credential
  }),

  outsideRoute<FormField>('oss', 'multipart', 'oss/', (call) => {
    const validationError = validateUpload(call)
    if (validationError)
      return new Reply(`<Error><Code>${validationError}</Code></Error>`, 'application/xml', 403)
    const { world, fields, files } = call
    // Validation lets exactly one file through, so this stores one object. An existing object with
    // the same key is replaced.
    for (const { bytes } of files) world.objectStore.objects.set(fields.key, bytes)
    // The form must ask for status 200; otherwise success is answered with 204.
    return new Reply('', 'text/plain', fields.success_action_status === '200' ? 200 : 204)
  }),

  outsideRoute<'*'>('ossObject', 'get', 'oss/*', ({ world, fields: { '*': key } }) => {
    // The wildcard holds the rest of the path, slashes included, which makes it the full object
    // key.
    const bytes = world.objectStore.objects.get(key)
    return bytes ? fileReply(bytes, key) : new Reply('', 'text/plain', 404)
  }),
]

/** Why the bucket refuses an upload form. */
function validateUpload({
  world,
  fields,
  files: [file, ...others],
}: Call<Record<FormField, string>>): string | undefined {
  // The credential comes first because the later checks need its token, age, secret and folder.
  const credential = world.objectStore.credentials.get(fields.OSSAccessKeyId)
  if (!credential) return 'InvalidAccessKeyId'
  if (fields['x-oss-security-token'] !== credential.securityToken) return 'InvalidSecurityToken'
  // A credential is refused from exactly two hours after its creation.
  if (Number(credential.createTime) + credentialLife <= Date.now()) return 'SecurityTokenExpired'

  const { policy } = fields
  // The signature covers the base64 text as sent, so it's checked before the policy is decoded.
  const signature = createHmac('sha1', credential.accessKeySecret).update(policy).digest('base64')
  if (fields.signature !== signature) return 'SignatureDoesNotMatch'
  const document = readPolicy(policy)
  if (!document) return 'InvalidPolicyDocument'
  // Written as a negation so that an unreadable date, which parses to NaN, counts as expired too.
  if (!(Date.parse(document.expiration) > Date.now())) return 'PolicyExpired'

  if (!file || others.length) return 'IncorrectNumberOfFilesInPOSTRequest'
  // Both limits are inclusive: with `most` at 8, eight bytes pass and nine give `EntityTooLarge`.
  // Any other kind of condition rejects the policy.
  for (const [condition, least, most] of document.conditions) {
    if (condition !== 'content-length-range') return 'InvalidPolicyDocument'
    if (file.bytes.length < least) return 'EntityTooSmall'
    if (file.bytes.length > most) return 'EntityTooLarge'
  }
  // The path ends with a slash, so a folder whose name merely begins with the username doesn't
  // match: `app/ann/` doesn't cover `app/anna/x.jpg`.
  return fields.key.startsWith(credential.ossPath) ? undefined : 'AccessDenied'
}

interface Policy {
  expiration: string
  conditions: [condition: string, least: number, most: number][]
}

function readPolicy(base64: string): Policy | undefined {
  try {
    // Decoding base64 doesn't throw on stray characters; it's `JSON.parse` that fails on broken
    // text. A policy of `null` fails in the destructuring, and the catch turns both into
    // undefined.
    const policy = JSON.parse(Buffer.from(base64, 'base64').toString()) as Partial<Policy>
    const { expiration, conditions } = policy
    return expiration && Array.isArray(conditions) ? { expiration, conditions } : undefined
  } catch {
    return undefined
  }
}

const types: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.jfif': 'image/jpeg',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.mp4': 'video/mp4',
  '.mov': 'video/quicktime',
  '.webm': 'video/webm',
  '.pdf': 'application/pdf',
  '.txt': 'text/plain; charset=utf-8',
}

/** Sends a file with headers that keep it from running scripts on the app's origin. */
export function fileReply(bytes: Buffer, name: string): Reply {
  // Keys in `types` are lower case, so `A.JPG` is still sent as image/jpeg. An unlisted extension
  // is sent as plain bytes.
  return new Reply(bytes, types[extname(name).toLowerCase()] ?? 'application/octet-stream')
}
