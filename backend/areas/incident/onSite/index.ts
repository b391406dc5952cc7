/*
 * Joins the on-site routes into one area and adds two lists to the shared world, which the seed
 * step creates and the routes then read and extend.
 */
import type { FaultRepairRequest } from '@/data/incident/onSite/faultRepair'
import type { Area } from '../../../api'
import { equipmentRoutes } from './equipment'
import { faultRepairRoute } from './faultRepair'
import { orderInfoRoutes } from './orderInfo'
import { progressRoutes, type Report } from './progress'
import { seedOnSite } from './seed'
import { trajectoryRoutes } from './trajectory'

declare module '../../../world' {
  interface World {
    /** The daily progress reports, oldest first. */
    progressReports: Report[]
    faultRepairs: Omit<FaultRepairRequest, 'sign'>[]
  }
}

export const onSiteArea: Area = {
  seed(world) {
    world.progressReports = []
    world.faultRepairs = []
    // Runs after both lists exist, because it pushes reports into progressReports.
    seedOnSite(world)
  },
  routes: [
    ...equipmentRoutes,
    ...orderInfoRoutes,
    ...progressRoutes,
    ...trajectoryRoutes,
    faultRepairRoute,
  ],
}
