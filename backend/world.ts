import { areas } from './areas'

/** All records of one server. Each area adds its own fields in its `index.ts`. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface World {}

export function createWorld(): World {
  const world = {} as World
  for (const { seed } of areas) seed?.(world)
  return world
}
