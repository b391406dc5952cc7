interface Size {
  width: number
  height: number
}

async function decode(url: string): Promise<HTMLImageElement> {
  const picture = new Image()
  picture.src = url
  await picture.decode()
  return picture
}

/** Whether the web view can show the file. It isn't decoded: many photos would exhaust the memory. */
export function isReadablePicture(file: Blob): Promise<boolean> {
  const picture = new Image()
  return new Promise<boolean>((resolve) => {
    picture.onload = () => resolve(true)
    picture.onerror = () => resolve(false)
    picture.src = URL.createObjectURL(file)
  }).finally(() => URL.revokeObjectURL(picture.src))
}

/** The size of a picture in pixels. Rejects if the file is no picture. */
export async function pictureSize(file: Blob): Promise<Size> {
  const url = URL.createObjectURL(file)
  try {
    const { naturalWidth: width, naturalHeight: height } = await decode(url)
    return { width, height }
  } finally {
    URL.revokeObjectURL(url)
  }
}

/** Scales a picture to the size `shown`, and exports a rectangle of the result as a PNG. */
export async function cropPicture(
  url: string,
  shown: Size,
  { left, top, width, height }: Size & { left: number; top: number },
): Promise<Blob> {
  const picture = await decode(url)
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d') as CanvasRenderingContext2D
  context.imageSmoothingQuality = 'high'
  context.drawImage(picture, -left, -top, shown.width, shown.height)
  return new Promise((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('The canvas is empty')))),
  )
}
