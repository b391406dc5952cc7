/*
 * Bundles the module that marks photos, runs it inside a real page and inspects the pixels it
 * returns. The build has to finish before the page can load the script, and the user has to be in
 * the storage before `markPicture` is called.
 */
import { build, type Rolldown } from 'vite'
import { expect, test } from '../support/app'

declare global {
  interface Window {
    photo: typeof import('../../src/data/files/markPicture')
  }
}

/** No screen offers watermarked photos yet, so the test loads the module directly. */
async function markPictureScript() {
  // An `iife` bundle puts its exports on a global called `photo`, the name declared on `Window`
  // above.
  const lib = { entry: 'src/data/files/markPicture.ts', formats: ['iife' as const], name: 'photo' }
  // `write: false` keeps the bundle in memory, and its code is taken from the first output.
  const options = { envDir: false, logLevel: 'warn', build: { write: false, lib } } as const
  const [{ output }] = (await build(options)) as [Rolldown.RolldownOutput]
  return output[0].code
}

test('a photo is marked from corner to corner with the name of its user', async ({ page }) => {
  await page.goto('/')
  await page.addScriptTag({ content: await markPictureScript() })
  const marked = await page.evaluate(async () => {
    localStorage.setItem('userinfo', '{"userNameCn":"陈志远","itCode":"engineer"}')
    const canvas = new OffscreenCanvas(1200, 900)
    const context = canvas.getContext('2d')!
    context.fillStyle = '#808080'
    context.fillRect(0, 0, 1200, 900)
    const photo = new File([await canvas.convertToBlob()], 'IMG_1.png')

    const file = await window.photo.markPicture(photo)
    // The result covers the plain grey, whose channels are 128. A red value above 200 in a corner
    // square of 150 pixels thus comes from the mark; `index % 4 === 0` picks the red bytes. The
    // far squares start at 1200 − 150 = 1050 and 900 − 150 = 750.
    context.drawImage(await createImageBitmap(file), 0, 0)
    const isMarked = (x: number, y: number) =>
      context
        .getImageData(x, y, 150, 150)
        .data.some((value, index) => index % 4 === 0 && value > 200)
    return {
      name: file.name,
      corners: [isMarked(0, 0), isMarked(1050, 0), isMarked(0, 750), isMarked(1050, 750)],
    }
  })
  expect(marked).toEqual({ name: 'IMG_1.jpg', corners: [true, true, true, true] })
})
