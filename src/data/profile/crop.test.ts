/*
 * Pins the crop box geometry for a 360-pixel area. Boxes are stored as margins, so a larger
 * `right` or `bottom` means a smaller box.
 */
import { expect, test } from 'vitest'
import { layOut, moveBox, resizeBox, sizeOf } from './crop'

// The panorama is 360 / 4 = 90 high, less than two margins of 50, so its box takes the full
// height.
test.each([
  ['square', 1000, 1000, [360, 360], [260, 260]],
  ['wide', 1000, 500, [360, 180], [260, 80]],
  ['tall', 500, 1000, [180, 360], [180, 100]],
  ['panorama', 4000, 1000, [360, 90], [260, 90]],
])('a %s picture gets its frame and first box', (_, width, height, frameSize, boxSize) => {
  const { frame, box } = layOut({ width, height }, 360)
  expect(Object.values(frame)).toEqual(frameSize)
  expect(Object.values(sizeOf(box, frame))).toEqual(boxSize)
})

const frame = { width: 360, height: 360 }
const box = { left: 50, top: 50, right: 50, bottom: 50 }

test('a moved box stops at the corner of the frame and keeps its size', () => {
  // The shift is cut to -50 and 50, the room left on each side.
  expect(moveBox(box, -80, 500)).toEqual({ left: 0, right: 100, top: 100, bottom: 0 })
})

test('a dragged edge stops at the frame and at the opposite edge', () => {
  // The right margin would be 550, but stops at 360 - 50 = 310, where the width is 0. `dy` has no
  // effect on this edge.
  expect(resizeBox(box, frame, ['right'], -500, 30)).toEqual({ ...box, right: 310 })
  expect(resizeBox(box, frame, ['top'], 30, -500)).toEqual({ ...box, top: 0 })
  expect(resizeBox(box, frame, ['right', 'bottom'], 10, -20)).toEqual({
    ...box,
    right: 40,
    bottom: 70,
  })
})
