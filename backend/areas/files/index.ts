import { legacy, type Area } from '../../api'
import { createFiles, files } from './files'
import { createObjectStore, objectStore } from './objectStore'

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
  routes: [...legacy(objectStore), ...legacy(files)],
}
