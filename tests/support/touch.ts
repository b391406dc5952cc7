import type { Page } from '@playwright/test'

/**
 * Taps a point of the screen. The touch bears the time that is meant, however late a busy machine
 * delivers it, or the second touch of a double tap would become a deliberate one.
 */
export async function tapAt(page: Page, x: number, y: number, time: number) {
  const devtools = await page.context().newCDPSession(page)
  const timestamp = time / 1000
  const touchPoints = [{ x, y }]
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp })
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
  await devtools.detach()
}
