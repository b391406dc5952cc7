import type { Page } from '@playwright/test'

/** Opens a page in the running app, with the history entry that the app's own navigation writes. */
export async function openInApp(page: Page, address: string) {
  await page.evaluate((trusted) => {
    type Entry = { run: string; depth: number; paths: string[]; guard?: true }
    const { run, depth, paths, guard } = history.state as Entry
    const path = trusted.split('?')[0]
    const state = { run, depth: depth + 1, trusted, paths: [...paths, path] }
    history[guard ? 'replaceState' : 'pushState'](state, '', `#/${trusted}`)
    dispatchEvent(new PopStateEvent('popstate', { state }))
  }, address)
}
