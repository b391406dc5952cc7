import type { Browser } from '@playwright/test'
import { formatAddress } from '../../src/platform/pages/address'
import { openPhone } from './phone'
import { interleave, median, report, reportRatio } from './report'
import type { Site } from './site'

export const orderId = '30013'
const order = (copy: number) =>
  formatAddress('pages/module/workorder/detail', { id: JSON.stringify({ id: orderId, copy }) })

/** Main-thread time to open an order and to go back, over long lists and deep stacks. */
export async function measureOrders(browser: Browser, app: Site, earlier?: Site): Promise<void> {
  const opened: { close: () => Promise<void> }[] = []

  /** Shows the order list with `depth` orders above it; the result measures one visit from there. */
  async function prepare(site: Site, rows: number, depth = 0) {
    const phone = await openPhone(browser, site, 'engineer')
    opened.push(phone.page)
    site.rows = rows
    await phone.page.goto('/#/pages/tabBar/workorder/workorderlist')
    await phone.page.waitForSelector(`.scroller__row:nth-child(${rows})`, { state: 'attached' })
    await phone.settle()
    for (let copy = 1; copy <= depth; copy++) {
      await phone.open(order(copy))
      await phone.settle()
    }

    async function visit() {
      site.rows = rows
      const open = await phone.cost(() => phone.open(order(0)))
      if (!(await phone.page.locator('.page:visible .order__foot').count())) {
        throw new Error('The order did not open')
      }
      return { open, both: open + (await phone.cost(() => phone.backTo(depth))) }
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

  const both = (name: keyof typeof runs) => runs[name].map((run) => run.both)
  const open = (name: keyof typeof runs) => runs[name].map((run) => run.open)
  reportRatio('order and back: 1,000 rows / 10 rows', both('long'), both('short'), 1.2)
  reportRatio('order and back: 20 pages deep / 1 page', both('deep'), both('shallow'), 1.2)
  report('main-thread time to open an order', median(open('short')), { unit: 'ms', target: 300 })
  if (earlier) reportRatio('  this build / earlier build', open('short'), open('earlier'), 0.5)
}
