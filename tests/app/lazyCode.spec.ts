/*
 * Makes the app's code files fail, stall or vanish while it runs, and checks that the user gets a
 * message and a way to go on. One helper answers matching requests with a failure and returns the
 * function that ends it; `holdBack` keeps requests waiting until they are released. The tests
 * first bring up a page that works and then break the files, or break only files with a certain
 * name, so that the failure hits just the step in question. Whether the page was reloaded is read
 * from the start time of the document or from its load event.
 */
import type { Page, Route } from '@playwright/test'
import { expect, openPage, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { openOrder } from '../support/order'
import {
  addPhoto,
  answer,
  asks,
  button,
  frontSlot,
  pickPhoto,
  says,
  shown,
  tab,
} from '../support/screen'

// These tests cause loading errors on purpose, and the fixture would otherwise fail them for it.
// The position is granted for the clock-in.
test.use({
  expectedErrors: /\/assets\/|Code failed to load/,
  permissions: ['geolocation'],
  geolocation: { latitude: 31.2306, longitude: 121.4473 },
})

const wallet = 'pages/module/mine/judge/wallets/mywallet'
const files = /\/assets\/.*\.(js|css)$/

/** Makes the app's files fail until the returned function is called. */
async function failFiles(page: Page, fail = (route: Route) => route.abort(), url = files) {
  // Collects files that were requested as modules while failing. A browser may remember a failed
  // module, and then a retry in the same document can't succeed, so the list has to stay empty.
  const imported: string[] = []
  await page.route(url, async (route) => {
    const asked = route.request()
    // Imports of modules have the type "script", while a `fetch` by the app has another one and
    // goes straight to the failure.
    if (asked.resourceType() === 'script') {
      // The code of the tabs may be arriving just now: a fetched file would come from the cache.
      // Meanwhile, `unroute` may have let it pass.
      if (await isFetched(page, asked.url())) return route.continue().catch(() => undefined)
      imported.push(asked.url())
    }
    return fail(route)
  })
  // Ends the failure first, then checks that no file had been imported without a successful fetch
  // before it.
  return async () => {
    await page.unroute(url)
    // The newest Chromium retries failed modules, but older versions don't.
    expect(imported, 'files that failed as modules').toEqual([])
  }
}

const isFetched = (page: Page, url: string) =>
  page.evaluate((url) => {
    // A file can have several entries, for example a failed fetch and a later good one. One with
    // status 200 is enough.
    const loads = performance.getEntriesByName(url) as PerformanceResourceTiming[]
    return loads.some(({ responseStatus }) => responseStatus === 200)
  }, url)

/**
 * Unlike an aborted request, this is a real answer: the server is reachable but no longer has the
 * file.
 */
const notFound = (route: Route) => route.fulfill({ status: 404 })
/**
 * Differs for each document, so an unchanged value proves that there was no reload.
 */
const startTime = (page: Page) => page.evaluate(() => performance.timeOrigin)

test('a page whose code failed to load opens at the next try, without a reload', async ({
  page,
}) => {
  await startAt(page, 'provider', 'pages/tabBar/my/my')
  await expect(page.getByText('我的钱包')).toBeVisible()
  const started = await startTime(page)
  const reconnect = await failFiles(page)
  await page.getByText('我的钱包').click()
  // The files still fail at this point, so the first retry has to end in the same message again.
  await button(page, '重试').click()
  await expect(shown(page).getByText('加载失败')).toBeVisible()
  await reconnect()
  await button(page, '重试').click()
  await expect(tab(page, '待提现')).toBeVisible()
  expect(await startTime(page)).toBe(started)
})

test('a page that is loading leaves the one before it on screen for a moment', async ({ page }) => {
  await page.clock.install()
  await startAt(page, 'provider', 'pages/tabBar/my/my')
  const before = page.locator('.page', { hasText: '我的钱包' })
  await expect(before).toBeVisible()
  const slot = page.locator(frontSlot)
  async function open() {
    await page.getByText('我的钱包').click()
    await expect(page).toHaveURL(/mywallet/)
    await expect(slot).toHaveCSS('opacity', '0')
    await expect(before).toBeVisible()
  }
  // From here on time stands still, and timers fire only when `runFor` moves the clock.
  await page.clock.pauseAt(Date.now() + 10_000)
  const arrive = await holdBack(page, files)
  await open()
  // After 200 ms the new page's slot becomes opaque even without its code, and by 400 ms the old
  // page is gone.
  await page.clock.runFor(200)
  await expect(slot).toHaveCSS('opacity', '1')
  await page.clock.runFor(200)
  await expect(before).toBeHidden()

  await page.goBack()
  await open()
  // The clock isn't moved this time, so it is the arrival of the code that shows the slot, not the
  // delay.
  arrive()
  await expect(tab(page, '待提现')).toBeVisible()
  await expect(slot).toHaveCSS('opacity', '1')
})

test('an action whose code failed to load says so, and works at the next tap', async ({ page }) => {
  await openOrder(page, '30018')
  const clockIn = page.getByText('打卡', { exact: true })
  await expect(clockIn).toBeVisible()
  const reconnect = await failFiles(page)
  await clockIn.click()
  await says(page, '加载失败')
  await reconnect()
  await clockIn.click()
  await expect(page.getByText('已打卡')).toBeVisible()
})

test.describe('while the code of the picture viewer arrives', () => {
  const viewer = (page: Page) => page.locator('.van-image-preview')

  /** Taps a photo twice. Returns what lets the code arrive. */
  async function tapPhoto(page: Page) {
    await openOrder(page, '30021')
    await addPhoto(page)
    const photo = page.getByRole('button', { name: /^IMG_1/ })
    // The taps below use window coordinates and don't scroll, so the photo must be in view before
    // it is measured.
    await photo.scrollIntoViewIfNeeded()
    const { x, y } = (await photo.boundingBox())!
    // Held back only now, because adding the photo may need code of its own.
    const arrive = await holdBack(page, files)
    for (let tap = 0; tap < 2; tap++) await page.touchscreen.tap(x + 20, y + 20)
    return arrive
  }

  test('impatient taps open it once, so that back leaves the page as ever', async ({ page }) => {
    const arrive = await tapPhoto(page)
    arrive()
    await expect(viewer(page)).toBeVisible()
    // One step back closes the viewer and the next leaves the page. A viewer opened twice would
    // need a third.
    await page.goBack()
    await expect(viewer(page)).toBeHidden()
    await page.goBack()
    await expect(page).toHaveURL(/tabBar\/home/)
  })

  test('it does not open over another page', async ({ page }) => {
    const arrive = await tapPhoto(page)
    await page.goBack()
    await expect(page).toHaveURL(/tabBar\/home/)
    arrive()
    // Something that must not appear can't be waited for, so the late code gets half a second to
    // show itself.
    await page.waitForTimeout(500)
    await expect(viewer(page)).toHaveCount(0)
  })
})

test('a sanitiser that failed to load can be retried in place', async ({ page }) => {
  // `undefined` selects the default failure, an aborted request, and the pattern limits it to a
  // single part of the code.
  const reconnect = await failFiles(page, undefined, /safeHtml/)
  await page.goto('/')
  await page.getByRole('button', { name: '服务协议' }).click()
  await expect(shown(page).getByText('加载失败')).toBeVisible()
  await reconnect()
  await button(page, '重试').click()
  await expect(page.locator('.rich-text')).toHaveText(/\S/)
})

test.describe('after a new version was deployed', () => {
  // The second answer has status 200 but holds HTML, so the status alone doesn't reveal that the
  // file is gone.
  for (const [how, fail] of [
    ['404', notFound],
    ['index.html', (route: Route) => route.fulfill({ contentType: 'text/html', body: '<p>' })],
  ] as const) {
    test(`重试 reloads a page whose file is answered with ${how}`, async ({ page }) => {
      const deploy = await failFiles(page, fail, /mywallet/)
      await startAt(page, 'provider', 'pages/tabBar/my/my')
      await page.getByText('我的钱包').click()
      await expect(button(page, '重试')).toBeVisible()
      const started = await startTime(page)
      // Only the request for the document itself makes the file available again, so the wallet
      // can't open unless the page was really reloaded.
      await page.route('/', async (route) => {
        await deploy()
        await route.continue()
      })
      await button(page, '重试').click()
      await expect(tab(page, '待提现')).toBeVisible()
      expect(await startTime(page)).not.toBe(started)
    })
  }

  test('an action offers the reload', async ({ page }) => {
    await openOrder(page, '30021')
    await failFiles(page, notFound, /\/web-/)
    await page.getByRole('button', { name: '扫码' }).click()
    await asks(page, '加载失败')
    // The wait starts together with the tap, since a load that finished before it would be missed.
    await Promise.all([page.waitForEvent('load'), answer(page, '重试')])
  })

  test('typed input is kept unless the user agrees to lose it', async ({ page }) => {
    await failFiles(page, notFound, /mywallet/)
    await startAt(page, 'provider', 'pages/module/home/homeTopList/fanKuiPage')
    const text = page.locator('textarea')
    await text.fill('还没写完')
    await openPage(page, wallet)
    await button(page, '重试').click()
    await asks(page, '将丢失')
    // After a refusal the text must survive in the page below, and the next retry must ask again.
    await answer(page, '取消')
    await expect(text).toHaveValue('还没写完')
    await button(page, '重试').click()
    await Promise.all([page.waitForEvent('load'), answer(page, '重新加载')])
  })

  test('a cancelled change is no input that a reload would lose', async ({ page }) => {
    await failFiles(page, notFound, /mywallet/)
    await startAt(page, 'engineer', 'pages/module/task/task', { id: '102' })
    const subTask = shown(page).getByRole('listitem').first()
    await subTask.getByText('更新进度').click()
    await subTask.locator('.van-slider').click()
    await button(page, '取消').click()
    await openPage(page, wallet)
    // Expects the reload right after the tap. A question would hold it up, and the wait would time
    // out.
    await Promise.all([page.waitForEvent('load'), button(page, '重试').click()])
  })

  test('重试 asks before it reloads during an upload', async ({ page }) => {
    await failFiles(page, notFound, /mywallet/)
    await openOrder(page, '30021')
    // The function that releases the request is not kept, so the upload stays under way until the
    // test ends.
    await holdBack(page, /saveFilesByOss/)
    await pickPhoto(page)
    await openPage(page, wallet)
    await button(page, '重试').click()
    await asks(page, '将丢失')
  })
})
