/*
 * Measures what opening an order and going back costs the main thread, and whether that grows with
 * the list's length or the page stack's depth. `prepare` sets up one phone per case and returns
 * its `visit`; `interleave` then runs these visits in turn, and the reports compare their medians.
 */
import type { Browser } from '@playwright/test'
import { formatAddress } from '../../src/platform/pages/address'
import { openPhone, watchFor } from './phone'
import { interleave, median, report, reportRatio } from './report'
import type { Site } from './site'

export const orderId = '30013'
const order = (copy: number) =>
  formatAddress('pages/module/workorder/detail', { id: JSON.stringify({ id: orderId, copy }) })

/** Main-thread time to open an order and to go back, over long lists and deep stacks. */
export async function measureOrders(browser: Browser, app: Site, earlier?: Site): Promise<void> {
  const opened: { close: () => Promise<void> }[] = []

  /**
   * Shows the order list with `depth` orders above it. The returned function measures one visit
   * from there.
   */
  async function prepare(site: Site, rows: number, depth = 0) {
    const phone = await openPhone(browser, site, 'engineer')
    opened.push(phone.page)
    site.rows = rows
    await phone.page.goto('/#/pages/tabBar/workorder/workorderlist')
    await phone.page
      .locator('.scroller__row')
      .nth(rows - 1)
      .waitFor({ state: 'attached' })
    await phone.settle()
    for (let copy = 1; copy <= depth; copy++) {
      await phone.open(order(copy))
      await phone.settle()
    }

    async function visit() {
      // Cases on the same build share one `Site`, so each visit sets its own row count again.
      site.rows = rows
      let painted = NaN
      const open = await phone.cost(async () => {
        // The list is the first child and `depth` orders follow, so the new page is child 2 at
        // depth 0 and child 22 at depth 20. The watcher starts before the address changes, lest it
        // miss the paint.
        const foot = watchFor(`#app > :nth-child(${depth + 2}) .order__foot`, 'performance.now()')
        painted = await phone.page.evaluate(`${foot}; location.hash = "#/${order(0)}"; ready`)
      })
      return { painted, open, both: open + (await phone.cost(() => phone.backTo(depth))) }
    }
    // The first visit also loads and compiles the screen's code.
    await visit()
    return visit
  }

  const runs = await interleave(7, {
    short: await prepare(app, 10),
    earlier: earlier && (await prepare(earlier, 10)),
    long: await prepare(app, 1000),
    shallow: await prepare(app, 10, 1),
    deep: await prepare(app, 10, 20),
  })
  for (const page of opened) await page.close()
  app.rows = 0

  const times = (name: keyof typeof runs, figure: 'painted' | 'open' | 'both' = 'both') =>
    runs[name].map((run) => run[figure])
  reportRatio('order and back: 1,000 rows / 10 rows', times('long'), times('short'), 1.2)
  reportRatio('order and back: 20 pages deep / 1 page', times('deep'), times('shallow'), 1.2)
  for (const [figure, name] of [
    ['open', 'main-thread time to open an order'],
    ['painted', 'time until its first cards are painted'],
  ] as const) {
    report(name, median(times('short', figure)), { unit: 'ms' })
    // Without an earlier build its case never ran, and `runs.earlier` is undefined.
    if (!earlier) continue
    reportRatio('  this build / earlier build', times('short', figure), times('earlier', figure))
  }
}
