/*
 * Seeds the form tasks, registers their calls and declares the shared list on `World`.
 */
import type { Area } from '../../api'
import { rejectionRoutes } from './routes'
import { seedFormTasks } from './seed'
import type { FormTask } from './tasks'

declare module '../../world' {
  interface World {
    formTasks: FormTask[]
  }
}

export const rejectionsArea: Area = { seed: seedFormTasks, routes: rejectionRoutes }
