/*
 * Registers the routes for fees, reviews and bookings, and seeds their demo data. The world gains
 * a `bookings` list, which exists once `seedBookings` has run.
 */
import type { Area } from '../../api'
import { applicationRoutes } from './applications'
import { bookingReviewRoutes } from './bookingReviews'
import type { Booking } from './bookings'
import { reviewRoutes } from './reviews'
import { seedBookings, seedFees } from './seed'

declare module '../../world' {
  interface World {
    bookings: Booking[]
  }
}

export const feesArea: Area = {
  seed(world) {
    seedFees(world)
    seedBookings(world)
  },
  routes: [...applicationRoutes, ...reviewRoutes, ...bookingReviewRoutes],
}
