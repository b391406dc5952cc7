/*
 * Checks the width and the outlines that `extendLine` gives for short strokes. The expected widths
 * follow from time over distance, and the outlines are reduced to their end points, which must
 * meet from one call to the next.
 */
import { expect, test } from 'vitest'
import { extendLine, type PenPoint, type PenSize, type Point } from './strokes'

/** A finger that moves to the right, one point every 16 ms; the newest point comes first. */
const line = (...xs: number[]): PenPoint[] =>
  xs.map((x, index) => ({ x, y: 10, time: 16 * index })).reverse()

test.each<[string, PenPoint[], PenSize, number]>([
  ['a slow finger draws as wide as the pen can', line(0, 1, 2), 50, 4.5],
  ['a fast one nearly as thin', line(0, 100, 200), 50, 1.524],
  ['speed is measured over the last 20 pixels', line(0, 1, 2, 22, 42), 50, 1.74],
  ['the finest pen knows one width', line(0, 1, 2), 0, 0.01],
  ['a finger at rest draws wide', line(5, 5), 100, 10.5],
])('line width: %s', (_, stroke, pen, width) => {
  expect(extendLine(stroke, 1, pen).width).toBeCloseTo(width)
})

test('two events with the same place and time draw nothing', () => {
  const point = { x: 5, y: 5, time: 7 }
  expect(extendLine([point, point], 2, 50)).toEqual({ width: 2, outlines: [] })
})

test('each piece begins where the last one ended', () => {
  // The outline runs along both edges of the line, so the centre is halfway between two opposite
  // points.
  const middle = (a?: Point, b?: Point) => [(a!.x + b!.x) / 2, (a!.y + b!.y) / 2]
  const ends = (stroke: PenPoint[]) => {
    const [first, second] = extendLine(stroke, 2, 50).outlines
    return {
      start: middle(first?.start, first?.curves[2]?.[2]),
      end: middle(second?.curves[0]?.[2], second?.curves[1]?.[2]),
    }
  }
  expect(ends(line(0, 10))).toEqual({ start: [0, 10], end: [5, 10] })
  expect(ends(line(0, 10, 30))).toEqual({ start: [5, 10], end: [20, 10] })
})
