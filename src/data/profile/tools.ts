/*
 * Builds the tool grid anew on each call: five fixed entries, to which the signed-in user's roles
 * and `isBw` value can add one more each, at set positions.
 */
import { signedInUser } from '@/core/session/user'
import { is } from '@/core/values'
import type { BarePath } from '@/platform/pages'
import { holdsRole } from '../account/roles'

export interface Tool {
  name: string
  icon: string
  path: BarePath
}

/** The tool grid of the 我的 tab for the signed-in user. */
export function myTools(): Tool[] {
  const tools: Tool[] = [
    { name: '认证证书', icon: 'medal-o', path: 'pages/module/examBaoMing/myPageZhengShuTab' },
    { name: '电子工牌', icon: 'idcard', path: 'pages/module/mine/aboutus/gongPaiPage' },
    { name: '地址管理', icon: 'location-o', path: 'pages/module/mine/aboutus/addressList' },
    { name: '关于我们', icon: 'info-o', path: 'pages/module/mine/aboutus/aboutus' },
    { name: '隐私政策', icon: 'shield-o', path: 'pages/module/mine/aboutus/privacy' },
  ]
  if (holdsRole('R1') || holdsRole('R2')) {
    const path = 'pages/module/monitor/project-board'
    tools.unshift({ name: '项目看板', icon: 'chart-trending-o', path })
  }
  if (is(signedInUser().isBw, 1)) {
    const path = 'pages/module/warrantyOrder/orderList'
    // Index 1 is counted after the `unshift` above, so the order of the two blocks matters. With
    // R2 and isBw 1 the grid begins 项目看板, 保外订单, 认证证书; without either role this entry follows 认证证书.
    tools.splice(1, 0, { name: '保外订单', icon: 'balance-list-o', path })
  }
  return tools
}
