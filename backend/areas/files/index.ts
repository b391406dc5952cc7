/*
 * Gives the world an empty object store and an empty file list when seeded, and joins the routes
 * that upload, serve and preview files.
 */
import type { Area } from '../../api'
import { createFiles, fileRoutes } from './files'
import { createObjectStore, objectStoreRoutes } from './objectStore'
import { previewRoute } from './preview'

declare module '../../world' {
  interface World {
    objectStore: ReturnType<typeof createObjectStore>
    files: ReturnType<typeof createFiles>
  }
}

export const filesArea: Area = {
  seed(world) {
    world.objectStore = createObjectStore()
    world.files = createFiles()
  },
  routes: [...objectStoreRoutes, ...fileRoutes, previewRoute],
}
