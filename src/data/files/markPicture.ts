import { addWaterMark } from '@/platform/media/watermark'
import { watermarkText } from './watermarkText'

/** Writes who has taken a picture all over it. */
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
        // Begins outside, so that the turned lines cover the corners too.
        x: -500,
        y: -500,
        isRepeat: true,
        repeatWidth: 1500,
        repeatHeight: 2000,
      },
    ],
  })
}
