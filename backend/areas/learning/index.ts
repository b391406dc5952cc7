/*
 * Joins the learning routes into one area and adds the `learning` part to the world.
 */
import type { Area } from '../../api'
import { commentRoutes } from './comments'
import { courseRoutes, type Course } from './courses'
import { liveRoutes } from './live'
import { createCourses, createTrainings } from './seed'
import { toDoRoutes } from './toDo'
import { trainingRoutes, type Training } from './trainings'

declare module '../../world' {
  interface World {
    learning: {
      courses: Course[]
      trainings: Training[]
      /** Reward credits, by user name. */
      credits: Map<string, number>
    }
  }
}

/**
 * The routes rely on `world.learning`, so the seed must run before the first call. Credits start
 * empty because `creditsOf` supplies the initial amount for users without an entry.
 */
export const learningArea: Area = {
  seed(world) {
    world.learning = {
      courses: createCourses(world),
      trainings: createTrainings(),
      credits: new Map(),
    }
  },
  routes: [...courseRoutes, ...commentRoutes, ...trainingRoutes, ...toDoRoutes, ...liveRoutes],
}
