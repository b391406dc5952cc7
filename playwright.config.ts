import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/chromium'

// The back end writes its times as the browser reads them: in the zone that both stand in.
const timezoneId = (process.env.TZ = 'Asia/Shanghai')

export default defineConfig({
  testDir: 'tests',
  globalSetup: './tests/support/build.ts',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  workers: '75%',
  // A busy machine is no failure.
  timeout: 60_000,
  expect: { timeout: 10_000 },
  use: {
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId,
    // Otherwise the first tap on every page would wait for the end of its slide.
    contextOptions: { reducedMotion: 'reduce' },
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: findChromium(),
      args: ['--disable-quic', '--disable-sync'],
    },
  },
})
