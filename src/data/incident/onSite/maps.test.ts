/*
 * Checks what the track map draws from its entries: labels, the area the view is fitted to, and
 * lines.
 */
import { expect, test } from 'vitest'
import type { MapMarker, MapPosition } from '@/data/map/records'
import { trackMapOf } from './maps'

const entry = (id: number, content = ''): MapMarker => ({
  id,
  latitude: 31 + id / 100,
  longitude: 121,
  callout: { content },
})
const ids = (points: readonly MapPosition[]) => points.map((point) => (point as MapMarker).id)

// Entry 1 is a fixed point, so its April date doesn't count towards the common day. It does keep
// its full label when the track points are shortened.
test.each([
  ['2024-05-01T11:30:00', '2024-05-01', ['2024-04-30T08:00:00', '09:00:00', '11:30:00']],
  [
    '2024-05-02T11:30:00',
    '',
    ['2024-04-30  08:00:00', '2024-05-01  09:00:00', '2024-05-02  11:30:00'],
  ],
])('the labels of a track that ends at %s', (end, date, labels) => {
  const map = trackMapOf({
    pressData: [entry(1, '2024-04-30T08:00:00'), entry(5, '2024-05-01T09:00:00'), entry(6, end)],
  })
  expect(map.date).toBe(date)
  expect(map.markers.map(({ callout }) => callout.content)).toEqual(labels)
})

// With 1, 5, 6, 2 the link runs through 5 and 2. In 5, 1, 6 the second entry is a fixed point, so
// the link is empty and the view falls back to the last entry.
test.each([
  [[1, 5, 6, 2], 1, [5, 6, 2]],
  [[1, 5, 6, 2], '2', [5, 2]],
  [[1, 5, 6, 2], 3, [2]],
  [[5, 1, 6], 2, [6]],
  [[1, 2], 1, []],
  [[], 1, []],
])('entries %j with isGoLucheng %j fit the view to %j', (entries, isGoLucheng, fit) => {
  const pressData = entries.map((id) => entry(id))
  expect(ids(trackMapOf({ pressData, isGoLucheng }).fit)).toEqual(fit)
})

// An empty latitude leaves the last entry without a point, so the link line is dropped.
test.each([
  [
    31.2,
    [
      [5, 6],
      [5, 2],
    ],
  ],
  ['', [[5, 6]]],
])('with the last latitude %j the lines run through %j', (latitude, lines) => {
  const pressData = [entry(1), entry(5), entry(6), { ...entry(2), latitude }]
  expect(trackMapOf({ pressData }).lines.map(({ points }) => ids(points))).toEqual(lines)
})
