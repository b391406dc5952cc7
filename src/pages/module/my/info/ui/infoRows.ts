/*
 * Turns a profile into rows of title, text and link, and builds two more links outside the rows.
 * Most links carry the user's current values to the page they open, so rows built from an outdated
 * profile would open editors with outdated values.
 */
import { listOf } from '@/core/values'
import { gowayOf } from '@/data/profile/editors'
import type { ProfileUser } from '@/data/profile/records'
import { link, type PageLink } from '@/platform/pages/routes'

/** The text rows of the personal data page, each with the editor that it opens. */
export function infoRows(user: ProfileUser): { title: string; value: string; opens?: PageLink }[] {
  const { itCode, userNameCn: name, mobile, email, address, jobStatusText } = user
  const goway = gowayOf(user)
  // Keeps empty levels, so the editor can tell province, city and town by position. The shown text
  // drops them: ['广东省', '东莞市', ''] becomes '广东省,东莞市'.
  const city = [user.province, user.city, user.town]
  const jobStatusList = listOf(user.jobStatusList)
  // A row without a third entry, such as 账号, ends up with `opens` undefined and has no editor.
  const rows: [string, string, PageLink?][] = [
    ['姓名', name, link('pages/module/my/info/auth', { id: { itCode, name } })],
    ['账号', itCode],
    ['电话', mobile, link('pages/module/my/info/mobile', { id: { itCode, mobile } })],
    ['邮箱', email, link('pages/module/my/info/email', { id: { itCode, email } })],
    [
      '接单状态',
      jobStatusText,
      link('pages/module/my/info/orderStatus', { id: { jobStatusList, jobStatusText } }),
    ],
    ['出行方式', goway, link('pages/module/my/info/modeTravel', { id: { goway } })],
    [
      '城市选择',
      city.filter(Boolean).join(),
      link('pages/module/my/info/selectCity', { id: { city } }),
    ],
    ['常驻地址', address, link('pages/module/my/info/address', { id: { itCode, address } })],
    ['修改密码', '', link('pages/module/my/info/changePassword')],
  ]
  return rows.map(([title, value, opens]) => ({ title, value, opens }))
}

/** Further pages of the account. No row leads to them yet. */
export const unlistedLinks = ({ itCode, userNameCn: name }: ProfileUser) => ({
  goEwm: link('pages/module/my/info/erweima', { id: { itCode, name } }),
  goShengWuPage: link('pages/module/my/info/Biounlock/Biounlock'),
})
