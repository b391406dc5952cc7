/*
 * Replaces the camera with a film of a QR code, so that scanning is tested from the video picture
 * to the filled-in field. The film is written while this module loads, as the browser needs its
 * path at launch, and both tests see the same picture.
 */
import { writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { encode } from 'uqr'
import { findChromium } from '../../scripts/chromium'
import { expect, openPage, signIn, test } from '../support/app'

/** A still video of a QR code, used as the browser's fake camera. */
function filmOf(text: string): string {
  // With its border the serial number takes 29 dots, or 348 pixels. Up to 40 dots fit into the
  // height of 480.
  const [width, height, dot] = [640, 480, 12]
  const { data, size } = encode(text, { border: 4 })
  // Video levels run from 16 for black to 235 for white.
  const light = Buffer.alloc(width * height, 235)
  for (let y = 0; y < size * dot; y++) {
    for (let x = 0; x < size * dot; x++) {
      if (data[Math.floor(y / dot)]?.[Math.floor(x / dot)]) light[y * width + x] = 16
    }
  }
  // In 4:2:0 format the two colour planes have a quarter of the pixels each, together half. The
  // value 128 means no colour.
  const grey = Buffer.alloc((width * height) / 2, 128)
  const head = Buffer.from(`YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420\nFRAME\n`)
  const file = join(tmpdir(), 'yunxiu-camera.y4m')
  writeFileSync(file, Buffer.concat([head, light, grey]))
  return file
}

test.use({
  launchOptions: {
    executablePath: findChromium(),
    args: [
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      `--use-file-for-fake-video-capture=${filmOf('PF2XK7M9')}`,
    ],
  },
})

test('the camera reads a serial number into the form', async ({ page }) => {
  await signIn(page)
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30021' } })
  await page.getByRole('button', { name: '扫码' }).click()
  await expect(page.getByLabel('设备序列号')).toHaveValue('PF2XK7M9')
  // The dialog must close by itself after a successful reading.
  await expect(page.getByRole('dialog', { name: '扫码' })).toHaveCount(0)
})

test('the face page shows the front camera and claims no verification', async ({ page }) => {
  await openPage(page, 'pages/module/my/info/Biounlock/faceVerificationPage')
  await expect(page.getByText('识别中，请稍后...')).toBeVisible()
  await expect(page.getByText('人脸验证暂未开放')).toBeVisible()
})
