/* eslint-disable project/old-browsers -- without OffscreenCanvas, `scaleOnPage` takes over */
/** Maximum width and height of an uploaded photo, in pixels. */
export const LONGEST = 1920
const QUALITY = 0.8

/** Draws a picture scaled down to the size limit. Transparent areas become white. */
function draw<Canvas extends HTMLCanvasElement | OffscreenCanvas>(
  picture: ImageBitmap | HTMLImageElement,
  make: (width: number, height: number) => Canvas,
): Canvas {
  const ratio = Math.min(1, LONGEST / Math.max(picture.width, picture.height))
  const canvas = make(Math.round(picture.width * ratio), Math.round(picture.height * ratio))
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return canvas
}

/**
 * Runs in a worker. Rejects if the browser has no offscreen canvas or can't apply a photo's
 * orientation.
 */
export async function scaleOffscreen(file: Blob): Promise<Blob> {
  const bitmap = await createImageBitmap(file, { imageOrientation: 'from-image' })
  const canvas = draw(bitmap, (width, height) => new OffscreenCanvas(width, height))
  bitmap.close()
  return canvas.convertToBlob({ type: 'image/jpeg', quality: QUALITY })
}

/** The fallback that works in every browser. It blocks the page briefly. */
export async function scaleOnPage(file: Blob): Promise<Blob | undefined> {
  const picture = new Image()
  picture.src = URL.createObjectURL(file)
  try {
    await picture.decode()
    const canvas = draw(picture, (width, height) =>
      Object.assign(document.createElement('canvas'), { width, height }),
    )
    return await jpegOf(canvas)
  } catch {
    return undefined
  } finally {
    URL.revokeObjectURL(picture.src)
  }
}

export const jpegOf = (canvas: HTMLCanvasElement) =>
  new Promise<Blob>((resolve, reject) =>
    canvas.toBlob(
      (blob) => (blob ? resolve(blob) : reject(new Error('no picture'))),
      'image/jpeg',
      QUALITY,
    ),
  )
