/** Stroke geometry: a slow finger draws a wide line, a fast one a thin line. */

export interface Point {
  x: number
  y: number
}

export interface PenPoint extends Point {
  /** When the finger was there, in milliseconds. */
  time: number
}

/** How wide a pen draws: from `least` to `most`, times `size`. */
const pens = {
  0: { size: 0.1, least: 0.1, most: 0.1 },
  25: { size: 1, least: 0.5, most: 2 },
  50: { size: 1.5, least: 1, most: 3 },
  75: { size: 1.5, least: 2, most: 3.5 },
  100: { size: 3, least: 2, most: 3.5 },
  /** A constant width at any speed: 5 pixels including the outline. */
  even: { size: 1, least: 4, most: 4 },
} as const

export type Pen = keyof typeof pens
/** The pens that a slider chooses between. */
export type PenSize = Extract<Pen, number>

/** A closed shape to fill: each curve has two control points and an end point. */
export interface Outline {
  start: Point
  curves: [Point, Point, Point][]
}

/**
 * Everything drawn on a panel, with the panel's size in CSS pixels at that time. It is a class, so
 * that a draft holds it by identity, and not a copy of its first stroke.
 */
export class Drawing {
  readonly outlines: Outline[] = []

  constructor(
    readonly width: number,
    readonly height: number,
  ) {}
}

/**
 * What the newest point adds to a line, and how wide the line then is. `stroke` holds the points
 * since the finger came down, the newest first; `width` is how wide the line was before.
 */
export function extendLine(
  stroke: readonly PenPoint[],
  width: number,
  pen: Pen,
): { width: number; outlines: Outline[] } {
  const [newest, last, older] = stroke
  if (!newest || !last) return { width, outlines: [] }

  if (pen === 'even') width = pens.even.most
  const start = older ? between(older, last) : last
  const end = between(last, newest)
  const length = distance(start, end)
  const next = widthAt(recentTime(newest, stroke) / length, pen) ?? width
  if (!length) return { width: next, outlines: [] }

  const bend = older ? last : between(start, end)
  const sample = (step: number): Sample => {
    const part = step / 4
    const point = between(between(start, bend, part), between(bend, end, part), part)
    return { ...point, width: width + ((next - width) * step) / 5 }
  }
  const middle = sample(2)
  return {
    width: next,
    outlines: [outlineOf(sample(0), sample(1), middle), outlineOf(middle, sample(3), sample(4))],
  }
}

/** Undefined for two points with the same place and time, which give no speed. */
function widthAt(slowness: number, pen: Pen): number | undefined {
  const { size, least, most } = pens[pen]
  return Number.isNaN(slowness) ? undefined : Math.min(slowness / 10 + least, most) * size
}

/** How long the finger took for its last 20 pixels, or for a shorter stroke. */
function recentTime(newest: PenPoint, stroke: readonly PenPoint[]): number {
  let way = 0
  let from = newest
  for (const point of stroke) {
    way += distance(from, point)
    from = point
    if (way > 20) break
  }
  return newest.time - from.time
}

interface Sample extends Point {
  width: number
}

/** A piece of line with round ends. */
function outlineOf(start: Sample, middle: Sample, end: Sample): Outline {
  const ahead = towards(middle, start)
  const back = towards(middle, end)
  const [a, c] = [
    { x: ahead.y, y: -ahead.x },
    { x: -back.y, y: back.x },
  ]
  return {
    start: plus(start, a),
    curves: [
      [plus(middle, a), plus(middle, c), plus(end, c)],
      [minus(plus(end, c), back), minus(minus(end, c), back), minus(end, c)],
      [minus(middle, c), minus(middle, a), minus(start, a)],
      [minus(minus(start, a), ahead), minus(plus(start, a), ahead), plus(start, a)],
    ],
  }
}

/** Half the width of the line at `from`, in the direction of `to`. */
function towards(to: Point, from: Sample): Point {
  const scale = from.width / 2 / Math.hypot(to.x - from.x, to.y - from.y, 0.01)
  return { x: (to.x - from.x) * scale, y: (to.y - from.y) * scale }
}

const distance = (a: Point, b: Point): number => Math.hypot(a.x - b.x, a.y - b.y)
const plus = (a: Point, b: Point): Point => ({ x: a.x + b.x, y: a.y + b.y })
const minus = (a: Point, b: Point): Point => ({ x: a.x - b.x, y: a.y - b.y })
const between = (a: Point, b: Point, part = 0.5): Point => ({
  x: a.x + (b.x - a.x) * part,
  y: a.y + (b.y - a.y) * part,
})
