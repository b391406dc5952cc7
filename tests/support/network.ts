import type { Page } from '@playwright/test'

/** Holds back the requests to a path until the returned function is called. */
export async function holdBack(page: Page, path: string | RegExp): Promise<() => void> {
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  const url = typeof path === 'string' ? `**/${path}` : path
  await page.route(url, (route) => released.then(() => route.continue()))
  return release
}
