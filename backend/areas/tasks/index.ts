import { getMyTaskCount } from '../../../src/data/tasks/endpoints'
import { handle, type Area } from '../../api'

export const tasksArea: Area = {
  // Nobody has a task yet.
  routes: [handle(getMyTaskCount, () => ({ data: { myCount: 0, myWkCount: 0, fbCount: 0 } }))],
}
