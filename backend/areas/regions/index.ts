/*
 * Registers the region calls as an area without seed data.
 */
import type { Area } from '../../api'
import { regionRoutes } from './regions'

export const regionsArea: Area = { routes: regionRoutes }
