/*
 * Keeps the hand-written table of shared screen tests in step with the folders on disk.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { knownAreas, sharedScreenTests } from './areas'

test.each(Object.entries(sharedScreenTests))(
  'the shared test path %s exists, and so do its areas',
  (path, areas) => {
    expect(existsSync(path)).toBe(true)
    expect(knownAreas).toEqual(expect.arrayContaining(areas))
  },
)
