/*
 * Joins the task routes into one area, adds `tasks` to the `World` type and fills it with the seed
 * data. `seed` has to run before any route is called, since the routes read `world.tasks` without
 * checking that it exists.
 */
import { getMyTaskCount } from '../../../src/data/home/endpoints'
import { wkStatus } from '../../../src/data/tasks/endpoints'
import { handle, type Area } from '../../api'
import { assignedRoutes, assignedTo } from './assigned'
import { boardRoutes } from './boards'
import { tasksOf, worksOn, type TaskWorld } from './records'
import { createTasks } from './seed'
import { taskRoutes } from './tasks'
import { teamRoutes } from './teams'

declare module '../../world' {
  interface World {
    tasks: TaskWorld
  }
}

const countRoute = handle(getMyTaskCount, (call) => {
  // The counts below may overlap: a task that the user both reported and works on is in `myCount`
  // and in `fbCount`. Sub-tasks aren't looked at.
  const tasks = tasksOf(call).filter(({ archived }) => !archived)
  return {
    data: {
      myCount: tasks.filter((task) => worksOn(call, task)).length,
      myWkCount: assignedTo(call).filter(({ status }) => status !== wkStatus.archived).length,
      fbCount: tasks.filter(({ reportPerson }) => reportPerson === call.user.username).length,
    },
  }
})

export const tasksArea: Area = {
  seed(world) {
    world.tasks = createTasks(world)
  },
  routes: [countRoute, ...boardRoutes, ...teamRoutes, ...taskRoutes, ...assignedRoutes],
}
