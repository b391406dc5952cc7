import { addWaterMark } from '@/platform/media/watermark'
import { watermarkText } from './watermarkText'

/** Tiles the user's name over a picture as a watermark. */
export function markPicture(file: File): Promise<File> {
  return addWaterMark(file, {
    watermark: [
      {
        type: 'text',
        content: watermarkText(),
        font: '6px',
        fillStyle: '#fafafa',
        shadowOffsetX: 2,
        shadowOffsetY: 2,
        rotate: 25,
        // Starts outside the picture, so that the rotated lines cover the corners too.
        x: -500,
        y: -500,
        isRepeat: true,
        repeatWidth: 1500,
        repeatHeight: 2000,
      },
    ],
  })
}
