import type { Browser } from '@playwright/test'
import { existsSync, readFileSync } from 'node:fs'
import { pages } from '../../src/pages'
import { formatAddress } from '../../src/platform/pages/address'
import { orderId } from './orders'
import { openPhone } from './phone'
import { report } from './report'
import type { Site } from './site'

/** The page's address with a made-up route record, without which it would show only a notice. */
function addressOf(path: string): string {
  const call = /useRouteRecord\(\s*[^,]+,\s*'(\w+)'(?:,\s*\[([^\]]*))?/
  const [, key, required = ''] = call.exec(readFileSync(`src/${path}.vue`, 'utf8')) ?? []
  const record = Object.fromEntries((required.match(/\w+/g) ?? []).map((name) => [name, orderId]))
  return formatAddress(path, key ? { [key]: JSON.stringify(record) } : {})
}

/**
 * Opens and leaves every page twice. The first round loads code and styles, which stay in memory.
 */
export async function measureMemory(browser: Browser, app: Site): Promise<void> {
  // Tabs are kept alive, and the entry and sign-in pages restart the app.
  const addresses = Object.entries(pages)
    .filter(([path, window]) => !('quit' in window) && existsSync(`src/${path}.vue`))
    .map(([path]) => addressOf(path))

  const phone = await openPhone(browser, app, 'engineer')
  // Some pages lead back to this tab, which stays from then on.
  await phone.page.goto('/#/pages/tabBar/my/my')
  await phone.page.getByRole('button', { name: '首页' }).click()
  await phone.page.waitForSelector('.scroller__row article')

  async function measure() {
    await phone.settle()
    const memory = await phone.memory()
    // The links to the pages' code and styles.
    return { ...memory, nodes: memory.nodes - (await phone.page.locator('head link').count()) }
  }
  async function visitAll() {
    for (const address of addresses) {
      await phone.open(address)
      await phone.settle()
      await phone.page.evaluate(() =>
        document.querySelector<HTMLElement>('[role=alertdialog] button')?.click(),
      )
      await phone.backTo(0)
    }
    return measure()
  }

  const start = await measure()
  const first = await visitAll()
  const second = await visitAll()
  await phone.page.close()

  console.log(`after opening and leaving ${addresses.length} pages twice`)
  for (const name of ['nodes', 'listeners'] as const) {
    const detail = [start, first, second].map((memory) => memory[name]).join(' → ')
    report(`  ${name} / at the start`, second[name] / start[name], { target: 1.2, detail })
  }
  const detail = [start, first, second].map(({ heap }) => (heap / 1e6).toFixed(1)).join(' → ')
  report('  heap / with all code loaded', second.heap / first.heap, {
    target: 1.2,
    detail: `${detail} MB`,
  })
}
