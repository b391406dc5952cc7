import type { Page } from '@playwright/test'

/** Opens a page in the running app, with the history entry that the app's own navigation writes. */
export async function openInApp(page: Page, address: string) {
  await page.evaluate((trusted) => {
    const { run, depth, guard } = history.state as { run: string; depth: number; guard?: true }
    const state = { run, depth: depth + 1, trusted }
    history[guard ? 'replaceState' : 'pushState'](state, '', `#/${trusted}`)
    dispatchEvent(new PopStateEvent('popstate', { state }))
  }, address)
}
