import { invalidMobileText, isMobile } from '@/core/values/mobile'
import { is, type ServerCode } from '@/core/values'
import type { SysFile } from '@/data/files/records'
import type { RealName, SpUser } from './records'

const stateNames: Partial<Record<ServerCode, string>> = { 1: '已认证', 2: '认证失败', 3: '认证中' }
export const certificationName = (spUser?: SpUser) =>
  stateNames[spUser?.isCertification ?? 0] ?? '未认证'

const hasState = (spUser: SpUser | undefined, ...states: number[]) =>
  states.some((state) => is(spUser?.isCertification, state))

/** A record that is verified or under review can't be changed. */
export const isReadOnly = (spUser?: SpUser) => hasState(spUser, 1, 3)

/** The holder of a new bank card: empty until a verification has been submitted. */
export const holderNameOf = (spUser?: SpUser) =>
  (hasState(spUser, 1, 2, 3) && spUser?.username) || ''

/** The server stores an unset file id as the text "undefined" or "null". */
export const fileIdOf = (stored = '') => (['undefined', 'null'].includes(stored) ? '' : stored)

/** One side of the ID card as an uploader's list: empty, or its one photo. */
export function idPhotoOf(storedId?: string, ossUrl = ''): SysFile[] {
  const id = fileIdOf(storedId)
  return id ? [{ id, ossUrl, fileType: '', oldFileName: '身份证照片', fileSize: '' }] : []
}

export function validateRealName(form: RealName, needsSignature: boolean): string | undefined {
  if (!form.username) return '姓名不能为空'
  if (!form.icard) return '身份证不能为空'
  if (!form.mobile) return '手机号不能为空'
  if (!isMobile(form.mobile)) return invalidMobileText
  if (!form.idCardJust) return '头像面 图片不符合,重新上传'
  if (!form.idCardBack) return '国徽面 图片不符合,重新上传'
  return needsSignature && !form.signature ? '签名不能为空' : undefined
}
