/*
 * Checks how the tool grid begins by putting role ids and user info into the cache and then
 * comparing the names of the first three entries from `myTools`.
 */
import { expect, test } from 'vitest'
import { $cache } from '@/core/cache'
import { localRoleIds as roles } from '@/core/session/localRoleIds'
import { myTools } from './tools'

// The second row gives isBw as the string '1' and the third joins two role ids with a comma.
test.each([
  [roles.R3, '', 0, '认证证书 电子工牌 地址管理'],
  ['', '', '1', '认证证书 保外订单 电子工牌'],
  [`${roles.R4},${roles.R1}`, '', 0, '项目看板 认证证书 电子工牌'],
  ['', roles.R2, 1, '项目看板 保外订单 认证证书'],
])(
  'roles %j, project roles %j and isBw %j begin the tools with %s',
  (roleid, project, isBw, names) => {
    $cache.put('roleid', roleid)
    $cache.put('projectRoleid', project)
    $cache.put('userinfo', { itCode: 'engineer', userNameCn: '陈志远', isBw })
    expect(
      myTools()
        .slice(0, 3)
        .map(({ name }) => name),
    ).toEqual(names.split(' '))
  },
)
