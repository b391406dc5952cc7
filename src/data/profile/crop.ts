/* The geometry of the avatar's crop box, in CSS pixels. */

export interface Size {
  width: number
  height: number
}

/** The crop box, as its distances from the four edges of the displayed picture. */
export type Margins = Record<Edge, number>
export type Edge = 'left' | 'top' | 'right' | 'bottom'

const INITIAL = 100

/** The size at which a picture fills a square crop area, and the box that it starts with. */
export function layOut(picture: Size, side: number): { frame: Size; box: Margins } {
  const ratio = picture.width / picture.height
  const initial = Math.min(INITIAL, side)
  if (ratio < 1) {
    const top = Math.ceil((side - initial) / 2)
    return {
      frame: { width: side * ratio, height: side },
      box: { left: 0, right: 0, top, bottom: top },
    }
  }
  const height = side / ratio
  const left = Math.ceil(initial / 2)
  // A panorama has no room for the margins above and below.
  const top = height > 2 * left ? left : 0
  return { frame: { width: side, height }, box: { left, right: left, top, bottom: top } }
}

const clamp = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

/** Moves the box, with its size kept, as far as the frame allows. */
export function moveBox({ left, top, right, bottom }: Margins, dx: number, dy: number): Margins {
  const x = clamp(dx, -left, right)
  const y = clamp(dy, -top, bottom)
  return { left: left + x, right: right - x, top: top + y, bottom: bottom - y }
}

/** Drags the given edges. An edge can neither leave the frame nor pass the opposite one. */
export function resizeBox(
  box: Margins,
  frame: Size,
  edges: Edge[],
  dx: number,
  dy: number,
): Margins {
  const dragged: Margins = {
    left: clamp(box.left + dx, 0, frame.width - box.right),
    right: clamp(box.right - dx, 0, frame.width - box.left),
    top: clamp(box.top + dy, 0, frame.height - box.bottom),
    bottom: clamp(box.bottom - dy, 0, frame.height - box.top),
  }
  return { ...box, ...Object.fromEntries(edges.map((edge) => [edge, dragged[edge]])) }
}

export const sizeOf = (box: Margins, frame: Size): Size => ({
  width: frame.width - box.left - box.right,
  height: frame.height - box.top - box.bottom,
})
