import { $cache } from '@/core/cache'
import type { CallOptions } from '@/core/request/http'
import { write, type Reading } from '@/core/request/write'
import { signedInUser } from '@/core/session/user'
import { listOf, type ServerCode } from '@/core/values'
import { modify } from './endpoints'
import type { ProfileChange, ProfileOption, ProfileUser } from './records'

/* The rules of the pages that edit one profile field each. */

export interface TextEditorRule {
  label: string
  input: 'text' | 'tel' | 'email' | 'textarea'
  /** The message for an unchanged value; except in a text area also for an empty one. */
  unchanged: string
  format?: { pattern: RegExp; message: string }
  question?: string
  field: 'userNameCn' | 'mobile' | 'email' | 'address'
  /** Sent along with the field. */
  alsoSends?: ProfileChange
  /** Shown for a refusal that has no message of its own. */
  refusal?: string
  /** Starts with an empty input, and stays open after a save. */
  staysOpen?: true
}

const name = {
  input: 'text',
  unchanged: '请填写新的名称',
  format: { pattern: /^[\u4e00-\u9fa5]+$/, message: '只能填写中文' },
  field: 'userNameCn',
} as const

export const textEditors = {
  auth: { ...name, label: '姓名', question: '您确定要修改名字吗?' },
  nickname: { ...name, label: '昵称', staysOpen: true },
  mobile: {
    label: '手机',
    input: 'tel',
    unchanged: '请填写新的手机号',
    format: { pattern: /^.{11}$/, message: '手机号格式不正确' },
    question: '您确定要修改手机号吗?',
    field: 'mobile',
  },
  email: {
    label: '邮箱',
    input: 'email',
    unchanged: '请填写新的邮箱地址',
    format: {
      pattern: /^[\w.-]+@[a-z\d-]+(\.[a-z\d-]+)*\.[a-z\d]{2,6}$/i,
      message: '请输入正确的邮箱格式',
    },
    question: '您确定要修改邮箱吗?',
    field: 'email',
  },
  address: {
    label: '地址',
    input: 'textarea',
    unchanged: '请填写新的名称',
    question: '您确定要修改地址吗?',
    field: 'address',
    alsoSends: { longitude: '', latitude: '' },
    refusal: '请输入正确的地址',
  },
} satisfies Record<string, TextEditorRule>

export function validateText(rule: TextEditorRule, text: string, old: string): string | undefined {
  if (text === old || (!text && rule.input !== 'textarea')) return rule.unchanged
  return rule.format && !rule.format.pattern.test(text) ? rule.format.message : undefined
}

/** An entry of a picker editor: an option of a list, or a node of the area tree. */
export interface PickerEntry {
  text: string
  id: ServerCode
}

export interface PickerEditorRule {
  label: string
  unchanged: string
  question: string
  /** Takes the ids of the chosen entries, from the top level down. */
  change: (ids: string[]) => ProfileChange
  /** The names of the stored entries, in the same order. */
  stored: (user: ProfileUser) => string[]
}

export const pickerEditors = {
  jobStatus: {
    label: '接单状态',
    unchanged: '请选择新的状态',
    question: '您确定要修改接单状态吗?',
    change: ([jobStatus]) => ({ jobStatus }),
    stored: (user) => [user.jobStatusText],
  },
  tripWay: {
    label: '出行方式',
    unchanged: '请选择新的出行方式',
    question: '您确定要修改出行方式吗?',
    change: ([tripWay]) => ({ tripWay }),
    stored: (user) => [gowayOf(user)],
  },
  city: {
    label: '城市',
    unchanged: '请选择新地址',
    question: '您确定要修改城市吗?',
    change: ([province, city = '', town = '']) => ({ province, city, town }),
    stored: (user) => [user.province, user.city, user.town],
  },
} satisfies Record<string, PickerEditorRule>

export const entriesOf = (options: ProfileOption[] | ''): PickerEntry[] =>
  listOf(options).map(({ name, value }) => ({ text: name, id: value }))

/** The name of the user's means of travel; "" when `tripWay` is outside the list. */
export const gowayOf = ({ tripWay, tripWayList }: ProfileUser): string =>
  listOf(tripWayList)[Number(tripWay) - 1]?.name ?? ''

/** Sends a change of the profile; by default for the signed-in user. */
export const saveProfile = (
  change: ProfileChange,
  { id, ...options }: { id?: string } & Reading & CallOptions = {},
) => write(modify, { id: id || signedInUser().itCode, ...change }, options)

/** Watermarks and upload names take the user's name from the cache. */
export function cacheUserName(userNameCn: string): void {
  const cached = $cache.get('userinfo')
  if (cached) $cache.put('userinfo', { ...cached, userNameCn })
}
