import type { Locator, Page } from '@playwright/test'
import { tapAt } from './touch'

declare global {
  interface Window {
    /** Where and when the last click was, if something else lies there by now. */
    changedPoint?: () => { x: number; y: number; clickedAt: number } | undefined
  }
}

/**
 * Lets a second touch follow each click of a test 250 ms later, at the same point, if something else
 * lies there by then. The returned function ends that.
 */
export function startNervousFinger(page: Page): () => void {
  const locators = Object.getPrototypeOf(page.locator('html')) as Locator
  const { click } = locators
  locators.click = async function (this: Locator, options) {
    const clicked = this.page()
    await clicked.evaluate(rememberClicks)
    await click.call(this, options)
    await clicked.waitForTimeout(250)
    // The click may have loaded another document.
    const point = await clicked.evaluate(() => window.changedPoint?.()).catch(() => undefined)
    if (point) await tapAt(clicked, point.x, point.y, point.clickedAt + 250)
  }
  return () => void (locators.click = click)
}

/** Runs in the page. */
function rememberClicks(): void {
  if (window.changedPoint) return
  const contentAt = (x: number, y: number) => {
    const control = document.elementFromPoint(x, y)?.closest('button, a, label, [role], article')
    return [control, control?.getAttribute('aria-label') ?? control?.textContent]
  }
  const remember = ({ clientX: x, clientY: y, timeStamp }: MouseEvent) => {
    const [control, label] = contentAt(x, y)
    const clickedAt = performance.timeOrigin + timeStamp
    window.changedPoint = () => {
      const now = contentAt(x, y)
      return now[0] === control && now[1] === label ? undefined : { x, y, clickedAt }
    }
  }
  window.changedPoint = () => undefined
  addEventListener('mousedown', remember, true)
}
