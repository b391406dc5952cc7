/*
 * Joins the daily and the statistics routes into one area without a seed.
 */
import type { Area } from '../../api'
import { dailyRoutes } from './daily'
import { statisticsRoutes } from './statistics'

export const reportsArea: Area = { routes: [...dailyRoutes, ...statisticsRoutes] }
