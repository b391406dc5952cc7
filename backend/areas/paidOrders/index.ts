/*
 * Adds paid orders to the world's type, seeds them and joins the area's routes.
 */
import type { Area } from '../../api'
import { catalogueRoutes } from './catalogue'
import { orderRoutes } from './orders'
import type { PaidOrder } from './records'
import { seedPaidOrders } from './seed'

declare module '../../world' {
  interface World {
    paidOrders: { list: PaidOrder[]; lastNumber: number }
  }
}

export const paidOrdersArea: Area = {
  seed(world) {
    // Must come before seeding, since adding an order uses both fields.
    world.paidOrders = { list: [], lastNumber: 0 }
    seedPaidOrders(world)
  },
  routes: [...catalogueRoutes, ...orderRoutes],
}
