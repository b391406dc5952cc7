/*
 * Measures how long pages of the app take to show a chosen element on a throttled phone, as a
 * multiple of the time for an empty page. Each run opens a phone of its own, loads one address and
 * returns the time with the bytes and requests counted on the site object. The runs are collected
 * by name, and the reports at the end take their times and the medians of their transfers from
 * there.
 */
import type { Browser } from '@playwright/test'
import { openPhone, watchFor } from './phone'
import { interleave, median, report, reportRatio } from './report'
import type { Site } from './site'

const chartReport = '/#/pages/qiWeixinH5/duoXiangMuTotal/duoXiangMuTotal?date=2025-05-18'

/** Cold starts on a slow processor and network, against an empty Vue page. */
export async function measureStart(browser: Browser, app: Site, floor: Site): Promise<void> {
  async function start(site: Site, selector: string, username?: string, address = '/') {
    const phone = await openPhone(browser, site, username)
    // Must come before `goto`, because an init script runs only in documents that load after it
    // was added.
    await phone.page.addInitScript(watchFor(selector))
    await phone.slowNetwork()
    await phone.slowProcessor()
    // The counters belong to the site, which several runs share, so they restart just before each
    // navigation.
    site.bytes = site.requests = 0
    await phone.page.goto(address, { waitUntil: 'commit' })
    const time = await phone.page.evaluate<number>('ready')
    // The time is already taken here; waiting lets the counters include what loads after the
    // element has appeared.
    await phone.settle()
    await phone.page.close()
    return { time, bytes: site.bytes, requests: site.requests }
  }

  const runs = await interleave(5, {
    floor: () => start(floor, 'button'),
    signIn: () => start(app, 'input[type=password]'),
    home: () => start(app, '.scroller__row article', 'engineer'),
    report: () => start(app, 'article figure', undefined, chartReport),
    chart: () => start(app, 'article figure text', undefined, chartReport),
  })
  const times = (name: keyof typeof runs) => runs[name].map(({ time }) => time)
  function reportTransfer(name: keyof typeof runs, target?: number) {
    // A median of 120,000 bytes becomes 120 kB, the unit of `target`.
    const kilobytes = median(runs[name].map(({ bytes }) => bytes)) / 1000
    const detail = `${median(runs[name].map(({ requests }) => requests))} requests`
    report('  transferred, with what follows the paint', kilobytes, { unit: 'kB', target, detail })
  }
  reportRatio('sign-in page ready / empty page', times('signIn'), times('floor'), 2)
  reportTransfer('signIn', 120)
  reportRatio('home tab with its rows / empty page', times('home'), times('floor'), 3)
  reportTransfer('home')
  reportRatio('report with its data / empty page', times('report'), times('floor'), 3.5)
  reportRatio('  its first chart drawn / empty page', times('chart'), times('floor'))
}
