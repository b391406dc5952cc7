/*
 * Checks how pages respond to a finger: pressed states, the animation of a page that comes to the
 * front, the space at the home indicator, and pulling a list down. Styles and boxes are read
 * inside the browser. Where a reload leaves nothing to see, the tests count requests with `sent`
 * instead.
 */
import type { Page } from '@playwright/test'
import { expect, openPage, sent, signIn, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { barItem, button, pullDown, row, shown } from '../support/screen'

/* Touch feedback, page transitions and the bottom edge of a page. */

const orderPage = ['pages/module/workorder/detail', { id: { id: '30013' } }] as const

/** The elements with a click handler that no `:active` rule of the style sheets matches. */
const withoutPressedState = (page: Page) =>
  shown(page).evaluate((frame) => {
    const pressed = [...document.styleSheets]
      .flatMap((sheet) => [...sheet.cssRules])
      .filter((rule) => rule instanceof CSSStyleRule)
      .filter((rule) => rule.selectorText.includes(':active') && rule.style.opacity)
      .map((rule) => rule.selectorText.replaceAll(':active', ''))
      .join()
    // Vue keeps an element's handlers under a symbol.
    const takesClicks = (element: Element) =>
      Object.getOwnPropertySymbols(element).some(
        (key) => key.description === '_vei' && 'onClick' in Reflect.get(element, key),
      )
    // Each remaining control is returned as its class and text, cut to 60 characters, so a failing
    // check names it.
    return [...frame.querySelectorAll('*')]
      .filter((element) => takesClicks(element) && !element.closest(pressed))
      .filter((element) => !element.matches(':disabled, [class^=van-], .rich-text'))
      .map((element) => `${element.className} ${element.textContent}`.slice(0, 60))
  })

test('every control of the main screens has a pressed state', async ({ page }) => {
  await signIn(page)
  await barItem(page, '工单').hover()
  // Held down for the check, because `:active` applies only until the button is released.
  await page.mouse.down()
  await expect(barItem(page, '工单')).toHaveCSS('opacity', '0.6')
  await page.mouse.up()

  for (const name of ['首页', '工单', '备件', '我的']) {
    await barItem(page, name).click()
    await expect(shown(page).locator('article, .van-cell').first()).toBeVisible()
    expect(await withoutPressedState(page), name).toEqual([])
  }
  await openPage(page, ...orderPage)
  await expect(row(page, '更多')).toBeVisible()
  expect(await withoutPressedState(page)).toEqual([])
})

test('only the page that comes to the front is animated', async ({ page }) => {
  const played: string[] = []
  // The function and the script must be in place before the first document loads, since the script
  // runs at the start of each document and calls the function.
  await page.exposeFunction('played', (name: string) => played.push(name))
  await page.addInitScript(`addEventListener('animationstart', ({ animationName }) => {
    if (animationName.startsWith('page-')) played(animationName)
  })`)
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await signIn(page)
  await barItem(page, '工单').click()
  await openPage(page, ...orderPage)
  await button(page, '返回').click()
  // Switching by the tab bar adds no entry; only opening the order and returning from it do.
  await expect.poll(() => played).toEqual(['page-forward', 'page-back'])

  // Waiting for the tab bar gives `history.back()` time to bring the list to the front before the
  // style is read.
  const animation = async () => {
    await expect(barItem(page, '工单')).toBeVisible()
    return shown(page).evaluate((frame) => getComputedStyle(frame).animationName)
  }
  await page.emulateMedia({ reducedMotion: 'reduce' })
  expect(await animation()).toBe('none')

  // The browser has animated its own back gesture.
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await openPage(page, ...orderPage)
  await expect(row(page, '更多')).toBeVisible()
  await page.evaluate(() => {
    // Set on the prototype, so the coming `popstate` event reports a transition that the browser
    // has already shown.
    Object.defineProperty(PopStateEvent.prototype, 'hasUAVisualTransition', { value: true })
    history.back()
  })
  expect(await animation()).toBe('none')
})

test('a page ends above the home indicator, and a bottom bar reaches below it', async ({
  page,
}) => {
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Emulation.setSafeAreaInsetsOverride', { insets: { bottom: 34 } })
  const bottomOf = (selector: string) =>
    shown(page)
      .locator(selector)
      .evaluate((element) => element.getBoundingClientRect().bottom)

  await startAt(page, 'engineer', 'pages/module/home/homeTopList/fanKuiPage')
  // With an inset of 34 px the bar still reaches the full height of 844, while the scroller below
  // ends at 810.
  expect(await bottomOf('.action-bar')).toBe(844)
  await openPage(page, 'pages/module/home/homeTopList/notice')
  expect(await bottomOf('.scroller')).toBe(844 - 34)
})

test('the home list can be pulled down below its last row', async ({ page, server }) => {
  server.world.incidents.list.splice(0)
  await signIn(page)
  const notice = await shown(page).getByText('暂无数据').last().boundingBox()
  // Signing in may already have loaded this list, so only a request beyond this count comes from
  // the pull.
  const asked = sent(server, 'getTodayIncList').length
  await pullDown(page, (notice?.y ?? 0) + 100)
  await expect.poll(() => sent(server, 'getTodayIncList').length).toBeGreaterThan(asked)
})

test('a pull works although new rows replace the touched one', async ({ page, server }) => {
  await signIn(page)
  const touched = shown(page).getByRole('article').first()
  await barItem(page, '工单').click()
  await expect(touched).toBeVisible()
  await barItem(page, '首页').click()
  // The second visit gets no answer yet, so the pull begins on a row of the first visit, which is
  // replaced only after `release`.
  const release = await holdBack(page, /incAndParts\/getIncList/)
  await barItem(page, '工单').click()
  // The handle stays with this one element, while the locator would find its replacement.
  const before = await touched.elementHandle()
  await pullDown(page, 300, async () => {
    release()
    await page.waitForFunction((row) => !row?.isConnected, before)
  })
  // Both visits have asked for three lists, and the pull for one.
  await expect.poll(() => sent(server, 'v2getIncList').length).toBe(7)
})
