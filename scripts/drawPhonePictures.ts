// Draws the icon and the start picture of the iOS project anew, when the logo has changed:
// npx tsx scripts/drawPhonePictures.ts
// Android's hold the same shape as a drawing of their own, in android/app/src/main/res/drawable/.
import { readFileSync } from 'node:fs'
import { chromium } from '@playwright/test'
import { findChromium } from './chromium'

const assets = 'ios/App/App/Assets.xcassets'
const pictures = [
  { file: 'AppIcon.appiconset/AppIcon-512@2x.png', size: 1024, logo: 1024, ground: '#369d71' },
  ...['', '-1', '-2'].map((copy) => ({
    file: `Splash.imageset/splash-2732x2732${copy}.png`,
    size: 2732,
    logo: 400,
    ground: '#f8f8f8',
  })),
]

const svg = readFileSync('src/assets/logo.svg', 'utf8')
const browser = await chromium.launch({ executablePath: findChromium() })
for (const { file, size, logo, ground } of pictures) {
  const page = await browser.newPage({ viewport: { width: size, height: size } })
  await page.setContent(
    `<body style="display: grid; height: 100vh; margin: 0; place-items: center; background: ${ground}">` +
      `<div style="width: ${logo}px; height: ${logo}px">${svg}</div>`,
  )
  await page.screenshot({ path: `${assets}/${file}` })
  await page.close()
}
await browser.close()
