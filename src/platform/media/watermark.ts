/*
 * Draws marks over a picture and exports the result as a JPEG file. `addWaterMark` fits the
 * picture to `maxSize`, then turns each mark into a `Pen` and calls it at the points from
 * `placesOf`. The pens share one context, so its state is saved and restored around each mark.
 */
import { jpegOf } from './scale'

/** Lengths are in display pixels. */
interface Placed {
  x?: number
  y?: number
  /** Degrees, anticlockwise. */
  rotate?: number
  /** Repeats the mark across the picture, up to `repeatWidth` and `repeatHeight`. */
  isRepeat?: boolean
  repeatWidth?: number
  repeatHeight?: number
  distanceX?: number
  distanceY?: number
}

export interface TextMark extends Placed {
  type: 'text'
  content: string
  font?: string
  fillStyle?: string
  shadowColor?: string
  shadowOffsetX?: number
  shadowOffsetY?: number
}

export interface ImageMark extends Placed {
  type: 'image'
  path: string
  width?: number
  height?: number
}

export interface Watermark {
  /** Longest side of the result in image pixels. If omitted, the picture keeps its size. */
  maxSize?: number
  watermark: (TextMark | ImageMark)[]
}

interface Size {
  width: number
  height: number
}

export function markedSize({ width, height }: Size, maxSize = Infinity): Size {
  // The cap of 1 keeps small pictures from being enlarged.
  const ratio = Math.min(1, maxSize / Math.max(width, height))
  return { width: Math.round(width * ratio), height: Math.round(height * ratio) }
}

/** The points at which a mark is drawn. */
export function placesOf(mark: Placed, canvas: Size): [x: number, y: number][] {
  const { x = 0, y = 0, distanceX = 60, distanceY = 50 } = mark
  if (!mark.isRepeat) return [[x, y]]
  const { repeatWidth = canvas.width, repeatHeight = canvas.height } = mark
  const places: [number, number][] = []
  // The extents are end coordinates, not lengths: from 0 to 150 by 60 gives 0, 60 and 120.
  // Distances must be positive, or the loops would not end.
  for (let left = x; left < repeatWidth; left += distanceX)
    for (let top = y; top < repeatHeight; top += distanceY) places.push([left, top])
  return places
}

/** Draws texts, and then small pictures, over a picture. */
export async function addWaterMark(file: File, options: Watermark): Promise<File> {
  const url = URL.createObjectURL(file)
  const picture = await load(url).finally(() => URL.revokeObjectURL(url))
  const canvas = document.createElement('canvas')
  // Setting the size resets a canvas and its context, so it comes before any drawing.
  const { width, height } = Object.assign(canvas, markedSize(picture, options.maxSize))
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  context.drawImage(picture, 0, 0, width, height)

  const ratio = devicePixelRatio
  // The picture was drawn in image pixels; from here on a unit is a display pixel. At a ratio of
  // 3, a canvas 1200 wide spans 400 units.
  context.scale(ratio, ratio)
  context.textBaseline = 'top'
  const isText = ({ type }: TextMark | ImageMark) => type === 'text'
  // Sorts a copy, so the caller's list keeps its order. Marks of the same type stay in sequence.
  const marks = [...options.watermark].sort((a, b) => Number(isText(b)) - Number(isText(a)))
  for (const mark of marks) {
    const draw = mark.type === 'text' ? textPen(context, mark) : await imagePen(context, mark)
    context.save()
    // Canvas angles are clockwise radians, hence the minus sign. The axes turn about the top left
    // corner, so the points of a mark turn with them.
    context.rotate((-(mark.rotate ?? 0) * Math.PI) / 180)
    for (const [x, y] of placesOf(mark, { width: width / ratio, height: height / ratio })) {
      draw(x, y)
    }
    context.restore()
  }
  return new File([await jpegOf(canvas)], file.name.replace(/(\.\w+)?$/, '.jpg'), {
    type: 'image/jpeg',
  })
}

type Pen = (x: number, y: number) => void

function textPen(context: CanvasRenderingContext2D, { content, font, ...style }: TextMark): Pen {
  const { fillStyle = '#fff', shadowColor = '#000', shadowOffsetX = 0, shadowOffsetY = 0 } = style
  return (x, y) => {
    Object.assign(context, { fillStyle, shadowColor, shadowOffsetX, shadowOffsetY })
    context.font = `${font ?? '16px'} Arial`
    context.fillText(content, x, y)
  }
}

async function imagePen(context: CanvasRenderingContext2D, mark: ImageMark): Promise<Pen> {
  const image = await load(mark.path)
  // By default an image pixel fills one canvas pixel: at a ratio of 3, 300 pixels become 100
  // units.
  const { width = image.width / devicePixelRatio, height = image.height / devicePixelRatio } = mark
  return (x, y) => context.drawImage(image, x, y, width, height)
}

async function load(url: string): Promise<HTMLImageElement> {
  const image = new Image()
  // Must be set before `src`. Without it, an image from another origin would block the export of
  // the canvas.
  image.crossOrigin = 'anonymous'
  image.src = url
  await image.decode()
  return image
}
