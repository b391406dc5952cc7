import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/chromium'

// The back end writes its times as the browser reads them: in the zone that both stand in.
const timezoneId = (process.env.TZ = 'Asia/Shanghai')

export default defineConfig<{ slowLine: boolean }>({
  testDir: 'tests',
  globalSetup: './tests/support/build.ts',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  // Each has a browser and a back end, and many tests are about quick fingers.
  workers: '65%',
  // A busy machine is no failure.
  timeout: 90_000,
  expect: { timeout: 20_000 },
  projects: [
    // First, because these tests take the longest, though they mostly wait.
    {
      name: 'slow line',
      testMatch: 'roads/**',
      use: { slowLine: true },
      timeout: 120_000,
      // What a tap shows may take several requests in a row.
      expect: { timeout: 30_000 },
    },
    { name: 'all' },
  ],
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
