/*
 * Checks the size arithmetic and the points of repeated marks, without drawing anything.
 */
import { expect, it } from 'vitest'
import { markedSize, placesOf } from './watermark'

it.each([
  [{ width: 4000, height: 3000 }, 1000, { width: 1000, height: 750 }],
  [{ width: 3000, height: 4000 }, 1000, { width: 750, height: 1000 }],
  [{ width: 800, height: 600 }, 1000, { width: 800, height: 600 }],
  [{ width: 4000, height: 3000 }, undefined, { width: 4000, height: 3000 }],
])('a watermarked picture of %o is at most %s pixels long', (picture, maxSize, size) => {
  expect(markedSize(picture, maxSize)).toEqual(size)
})

it('repeats a mark from its first point on, below the given extent', () => {
  // Steps of 60 from -500 to 1500 give 34 columns, the last at 1480. Steps of 50 from -500 to 2000
  // give 50 rows, the last at 1950, since the end is excluded.
  const mark = { x: -500, y: -500, isRepeat: true, repeatWidth: 1500, repeatHeight: 2000 }
  const places = placesOf(mark, { width: 10, height: 10 })
  expect(places).toHaveLength(34 * 50)
  expect(places.at(-1)).toEqual([1480, 1950])
  expect(placesOf({ x: 5 }, { width: 100, height: 100 })).toEqual([[5, 0]])
})
