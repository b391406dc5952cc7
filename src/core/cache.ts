import { serverNow } from '@/platform/clock'
import { readStored, removeStored, writeStored } from '@/platform/storage'
import { $bus } from './bus'
import { readMoment } from './values/readDates'

/** The persisted values, by key. An area adds its keys in `data/<area>/store.ts`. */
export interface Cached {
  token: string
  /** The API sign key, sent as `sign`. */
  state_openid: string
  username: string
  userinfo: UserInfo
  SOCKETTOKEN: string
}

export interface UserInfo {
  /** The engineer's account code. */
  itCode: string
  userNameCn: string
  isBw?: number | string
  newQyxt?: number | string
  ssl?: number | string
}

/**
 * The owner of each key; the type forces an entry for every new key. The user's keys are removed at
 * a sign-out and when another user signs in.
 */
const owners: Record<keyof Cached, 'user' | 'device'> = {
  state_openid: 'device',
  username: 'device',
  phoneModel: 'device',
  clientId: 'device',
  clientInfo: 'device',
  weiOpenid: 'device',
  token: 'user',
  userinfo: 'user',
  SOCKETTOKEN: 'user',
  roleid: 'user',
  projectRoleid: 'user',
  stationId: 'user',
  isSpUser: 'user',
  baoMingAreaId: 'user',
  cachePartInfo: 'user',
  courseId: 'user',
  documentFinish: 'user',
  productLine: 'user',
}

const expiryOf = (key: string) => `${key}:expires`

/**
 * The persistent key-value cache. Keys are used unchanged in the device's storage, and an expiry is
 * stored under a separate key, so the values can also be read from the storage directly.
 */
export const $cache = {
  /** The value as it was stored, or "" when there is none or it has expired. */
  get<Key extends keyof Cached>(key: Key): Cached[Key] | '' {
    const text = readStored(key)
    if (!text) return ''
    const expires = Number(readStored(expiryOf(key)))
    if (expires && expires <= serverNow()) return ''
    try {
      return JSON.parse(text) as Cached[Key]
    } catch {
      return ''
    }
  },
  put<Key extends keyof Cached>(key: Key, value: Cached[Key]): void {
    removeStored(expiryOf(key))
    writeStored(key, JSON.stringify(value))
  },
  /** Stores a value with an expiry time, given in milliseconds, in seconds or as a date text. */
  putDate<Key extends keyof Cached>(key: Key, value: Cached[Key], until: unknown): void {
    $cache.put(key, value)
    const moment = readMoment(until)
    if (moment) writeStored(expiryOf(key), String(moment))
  },
  remove(key: keyof Cached): void {
    removeStored(key)
    removeStored(expiryOf(key))
  },
}

$bus.on('userGone', () => {
  for (const key of Object.keys(owners) as (keyof Cached)[]) {
    if (owners[key] === 'user') $cache.remove(key)
  }
})
