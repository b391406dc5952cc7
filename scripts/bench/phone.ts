import type { Browser } from '@playwright/test'
import { openInApp } from '../../tests/support/history'
import { identityOf } from '../../tests/support/identity'
import type { Site } from './site'

export type Phone = Awaited<ReturnType<typeof openPhone>>

/** A script for the page: `ready` resolves to the time until the element is first painted. */
export const watchFor = (
  selector: string,
  since = '0',
) => `void (window.ready = new Promise((resolve) => {
  const start = ${since}
  new MutationObserver((_, observer) => {
    if (!document.querySelector(${JSON.stringify(selector)})) return
    observer.disconnect()
    requestAnimationFrame(() => {
      const { port1, port2 } = new MessageChannel()
      port1.onmessage = () => resolve(performance.now() - start)
      port2.postMessage('painted')
    })
  }).observe(document, { childList: true, subtree: true })
}))`

/** A browser of phone size with an empty cache. */
export async function openPhone(browser: Browser, site: Site, username?: string) {
  const page = await browser.newPage({
    baseURL: site.address,
    viewport: { width: 390, height: 844 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
  })
  if (username) {
    await page.addInitScript(
      (identity) => {
        if (window !== top) return
        for (const [key, value] of Object.entries(identity)) {
          localStorage.setItem(key, JSON.stringify(value))
        }
      },
      await identityOf(site.backend, username),
    )
  }
  const devTools = await page.context().newCDPSession(page)
  // Thread time is far less disturbed by other programs than wall time.
  await devTools.send('Performance.enable', { timeDomain: 'threadTicks' })

  const pending = new Set<unknown>()
  page.on('request', (request) => pending.add(request))
  page.on('requestfinished', (request) => pending.delete(request))
  page.on('requestfailed', (request) => pending.delete(request))

  async function readMetrics() {
    const { metrics } = await devTools.send('Performance.getMetrics')
    return (name: string) => metrics.find((entry) => entry.name === name)?.value ?? NaN
  }

  /** Seconds that the main thread has worked, without the commands of the benchmark itself. */
  async function busyTime() {
    const metric = await readMetrics()
    return metric('TaskDuration') - metric('DevToolsCommandDuration')
  }

  const slowProcessor = (rate = 4) => devTools.send('Emulation.setCPUThrottlingRate', { rate })

  /** Waits until no request is running and the main thread is idle, twice in a row. */
  async function settle(): Promise<void> {
    const deadline = Date.now() + 5000
    for (let quiet = 0; quiet < 2 && Date.now() < deadline;) {
      await page.evaluate(
        'new Promise((idle) => requestAnimationFrame(() => requestIdleCallback(idle, { timeout: 500 })))',
      )
      quiet = pending.size ? 0 : quiet + 1
    }
  }

  return {
    page,
    settle,
    slowProcessor,

    async slowNetwork() {
      await devTools.send('Network.enable')
      await devTools.send('Network.emulateNetworkConditions', {
        offline: false,
        latency: 150,
        downloadThroughput: 1_600_000 / 8,
        uploadThroughput: 750_000 / 8,
      })
    },

    /** Milliseconds of main-thread time that an action causes on the slowed processor. */
    async cost(action: () => Promise<unknown>): Promise<number> {
      await slowProcessor()
      const before = await busyTime()
      await action()
      await settle()
      const after = await busyTime()
      await slowProcessor(1)
      return (after - before) * 1000
    },

    /** What is left after garbage collection. */
    async memory() {
      for (let run = 0; run < 3; run++) await devTools.send('HeapProfiler.collectGarbage')
      const metric = await readMetrics()
      return {
        heap: metric('JSHeapUsedSize'),
        nodes: metric('Nodes'),
        listeners: metric('JSEventListeners'),
      }
    },

    /** Opens a page above the present one. */
    open: (address: string) => openInApp(page, address),

    /**
     * Goes back to the page at this depth of the stack. An open pop-up takes a step of its own. A page
     * with an arrow is left by that, since some ignore the browser's "back".
     */
    async backTo(depth: number): Promise<void> {
      const arrow = '.page-slot:not([aria-hidden]) [aria-label=返回]'
      const isAbove = (depth: number) => (history.state as { depth: number }).depth > depth
      while (await page.evaluate(isAbove, depth)) {
        await page.evaluate((arrow) => {
          const button = document.querySelector<HTMLElement>(arrow)
          if (button) button.click()
          else history.back()
        }, arrow)
        await settle()
      }
    },
  }
}
