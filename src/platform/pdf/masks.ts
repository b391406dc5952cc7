// Safari's canvas has no filters, by which the PDF library turns the brightness of a mask into its
// opacity. Without this, a soft shadow would be a black box.
/* eslint-disable project/old-browsers */
const { prototype } = CanvasRenderingContext2D
if (!Reflect.has(prototype, 'filter')) {
  const drawImage = prototype.drawImage as (...args: unknown[]) => void
  prototype.drawImage = function (image: CanvasImageSource, ...place: number[]) {
    if (!this.filter?.includes('luminosity')) return drawImage.call(this, image, ...place)
    this.filter = 'none'
    const mask = opacityOf(image as HTMLCanvasElement)
    drawImage.call(this, mask, ...place)
    mask.width = 0
  }
}

function opacityOf(mask: HTMLCanvasElement): HTMLCanvasElement {
  const pixels = mask.getContext('2d')!.getImageData(0, 0, mask.width, mask.height)
  const { data, width, height } = pixels
  for (let at = 0; at < data.length; at += 4) {
    data[at + 3] = 0.3 * data[at]! + 0.59 * data[at + 1]! + 0.11 * data[at + 2]!
  }
  const copy = Object.assign(document.createElement('canvas'), { width, height })
  copy.getContext('2d')!.putImageData(pixels, 0, 0)
  return copy
}
