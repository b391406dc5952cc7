import { invalidMobileText, isMobile } from '@/core/values/mobile'
import { callApi } from '@/core/request'
import { upResponsibleUserMobile } from '@/data/coordination/endpoints'
import type { SysRegion } from '@/data/coordination/records'
import { toast } from '@/platform/overlays'

/** Why a text can't be a region's phone, if so. */
export function validatePhone(phone: string): string | undefined {
  if (!phone) return '请输入手机号'
  return isMobile(phone) ? undefined : invalidMobileText
}

/** Resolves to whether the server has accepted the phone. */
export async function savePhone({ id }: SysRegion, phone: string, notice: string) {
  const answer = await callApi(upResponsibleUserMobile, { responsibleUserMobile: phone, id })
  if (answer) toast(notice)
  return Boolean(answer)
}
