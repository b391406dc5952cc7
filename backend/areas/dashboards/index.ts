import { localRoleIds } from '@/core/session/localRoleIds'
import type { Area } from '../../api'
import { account } from '../account/accounts'
import { areaRoutes, hubRoutes, projectRoutes } from './boards'
import { salesRoutes } from './sales'
import { visitRoutes } from './visits'

const { R1, R2, R3, R4, R5 } = localRoleIds

/**
 * One account for each board role. Only R1 and R2 open the dashboard hub, so the other accounts get
 * R2 too.
 */
const boardUsers = [
  { username: 'projectlead', name: '周立群', job: '项目经理', projectRoles: [R1] },
  { username: 'arealead', name: '顾明远', job: '区域主管', roles: [R2] },
  { username: 'nationallead', name: '韩雪', job: '全国协调', roles: [R2, R3] },
  { username: 'customerlead', name: '沈佳', job: '客户经理', roles: [R2], projectRoles: [R4] },
  { username: 'grablead', name: '陆晨', job: '派单运营', roles: [R2, R5] },
]

export const dashboardsArea: Area = {
  seed(world) {
    world.accounts.list.push(
      ...boardUsers.map((user, index) => account({ ...user, mobile: String(13800012301 + index) })),
    )
  },
  routes: [...hubRoutes, ...projectRoutes, ...areaRoutes, ...salesRoutes, ...visitRoutes],
}
