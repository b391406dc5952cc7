/*
 * Puts the app on a phone that misbehaves and checks that ordinary work still succeeds. The clock
 * is replaced by Playwright's fake one, storage and position by scripts that run ahead of the
 * page's own, and the window by a change of its size. Clock, storage and position are altered
 * before the app is opened, because it may read them as soon as it starts; sleeping, setting the
 * clock back and resizing happen while it runs.
 */
import {
  expect,
  fillSignIn,
  openPage,
  sent,
  signIn,
  signInByForm,
  startAt,
  test,
} from '../support/app'
import { openOrder, pickMore } from '../support/order'
import { addPhoto, answer, asks, button, row, says, shown } from '../support/screen'
import { setVisible } from '../exams/paper'

/* A phone whose clock, storage, position or window isn't what the app expects. */

const HOUR = 3_600_000
const DAY = 24 * HOUR

test.describe('the clock', () => {
  test('with the clock a day ahead, one sign key is enough for a stored signature', async ({
    page,
    server,
  }) => {
    await page.clock.install({ time: Date.now() + DAY })
    await signInByForm(page, 'onsite')
    await openPage(page, 'pages/module/workorder/detail', { id: { id: '30150' } })
    await row(page, '客户签名').click()
    // An image that failed to load has a natural width of 0, so any other value shows that the
    // signature really arrived.
    await expect(shown(page).getByAltText('客户签名')).not.toHaveJSProperty('naturalWidth', 0)
    // The limit leaves room for two requests. An app that judged the key by the phone's clock
    // could take it for expired at each use and ask again and again.
    expect(sent(server, 'QW_API_SIGN_GET').length).toBeLessThan(3)
  })

  test('with the clock a day behind, a photo is stored', async ({ page }) => {
    await page.clock.install({ time: Date.now() - DAY })
    await openOrder(page, '30021')
    await addPhoto(page)
  })

  test('with the clock ahead, a part can be signed for today', async ({ page }) => {
    // A sixth of an hour, 600,000 ms, puts the phone ten minutes ahead.
    await page.clock.install({ time: Date.now() + HOUR / 6 })
    await startAt(page, 'orderparts', 'pages/module/workorder/partWorker/partAdd', {
      id: { incidentId: '30222', isOpenPartsSn: 0 },
    })
    await button(page, '请选择日期').click()
    await button(page, '确定').click()
    // Confirming the date must settle the time as well, so neither placeholder may be left.
    await expect(button(page, '请选择日期')).toHaveCount(0)
    await expect(button(page, '请选择时间')).toHaveCount(0)
  })

  test('a countdown goes on when the clock is set back', async ({ page }) => {
    // The fake clock has to be in place before the page loads, or the countdown would use the real
    // timers.
    await page.clock.install()
    await openPage(page, 'pages/module/sms/register')
    await page.getByPlaceholder('请输入手机号').fill('13912345678')
    await button(page, '发送验证码').click()
    await expect(button(page, '300秒')).toBeDisabled()
    // Changes what `Date` returns without firing timers. The ten seconds run afterwards must still
    // take the display from 300 to 290; a countdown to a fixed time of day would gain an hour
    // instead.
    await page.clock.setSystemTime(Date.now() - HOUR)
    await page.clock.runFor(10_000)
    await expect(button(page, '290秒')).toBeDisabled()
  })

  test('after ten hours asleep, order, board and list are loaded again, and unsent text is kept', async ({
    page,
    server,
  }) => {
    // The server's clock moves along with the phone's.
    let slept = 0
    // Passes the call on to the local back end and rewrites only the date header. `slept` is read
    // for each response, so it is 0 until the sleep and ten hours after it.
    await page.route(/\/(app|v2|kv)\//, async (route) => {
      const response = await route.fetch()
      const date = new Date(Date.now() + slept).toUTCString()
      await route.fulfill({ response, headers: { ...response.headers(), date } })
    })
    await page.clock.install()
    await signIn(page)
    const listed = shown(page).locator('article').filter({ hasText: 'GD2600001' })
    await expect(listed).toBeVisible()
    // The board and the order are opened on top of the list, and going back later uncovers them
    // one by one in reverse.
    await openPage(page, 'pages/module/monitor/area/area-board')
    const total = shown(page).getByText('未关单总量：').locator('..')
    await expect(total).toHaveText(/\d/)
    const before = await total.innerText()
    await openPage(page, 'pages/module/workorder/detail', { id: { id: '30011' } })
    await pickMore(page, '随手记')
    const note = shown(page).getByRole('textbox')
    await note.fill('门禁卡在前台')

    // Changes the data behind the app's back. What is on screen stays outdated until the app asks
    // again.
    const { list, find } = server.world.incidents
    list.splice(0, 1)
    find('30011').need = '更换滤网'
    // Hidden first, then the jump in time, then visible: the app learns of the ten hours only on
    // its return, as after a real sleep.
    await setVisible(page, false)
    slept = 10 * HOUR
    await page.clock.setSystemTime(Date.now() + slept)
    await setVisible(page, true)
    // Lets the reloading finish first, so that the next check would notice a refresh that wipes
    // the text.
    await page.waitForLoadState('networkidle')
    await expect(note).toHaveValue('门禁卡在前台')
    await page.goBack()
    await expect(shown(page)).toContainText('更换滤网')
    await page.goBack()
    // A total that is still being loaded may be blank, and a blank would pass as different from
    // the old text. Hence the wait for a digit.
    await expect(total).toHaveText(/\d/)
    await expect(total).not.toHaveText(before)
    await page.goBack()
    await expect(listed).toHaveCount(0)
  })
})

test.describe('the storage', () => {
  // Script sources for the page. With "full", reading works and each write throws; with "blocked",
  // merely touching `localStorage` throws.
  const refusals = {
    full: "Storage.prototype.setItem = () => { throw new DOMException('', 'QuotaExceededError') }",
    blocked: `Object.defineProperty(window, 'localStorage', {
      get() { throw new DOMException('', 'SecurityError') },
    })`,
  }
  for (const [title, refuse] of Object.entries(refusals)) {
    test(`a sign-in lasts although the storage is ${title}`, async ({ page }) => {
      await page.addInitScript(refuse)
      await signInByForm(page)
      await openPage(page, 'pages/module/workorder/detail', { id: { id: '30001' } })
      await expect(button(page, '接单')).toBeVisible()
    })
  }
})

test.describe('the position', () => {
  // These functions are pasted into the page as source text, so they can't use variables of this
  // module.
  const permissions = {
    'has not been decided': () => Promise.resolve({ state: 'prompt' } as PermissionStatus),
    'is unknown to the browser': () => Promise.reject(new TypeError()),
  }
  for (const [title, query] of Object.entries(permissions)) {
    test(`a step can be tried again when the permission ${title} and no answer comes`, async ({
      page,
      server,
    }) => {
      // The position request calls neither of its callbacks, so only a time limit of the app
      // itself can end the wait.
      await page.addInitScript(`
        navigator.permissions.query = ${String(query)}
        navigator.geolocation.getCurrentPosition = () => undefined`)
      await page.clock.install()
      server.world.incidents.find('30014').partLines = []
      for (const [order, step] of [
        ['30014', '上门出发'],
        ['30018', '打卡'],
      ] as const) {
        await openOrder(page, order)
        // The second round shows that a request without an answer doesn't block the next one.
        for (let attempt = 0; attempt < 2; attempt++) {
          await row(page, step).click()
          await says(page, '正在定位...')
          // The request for the position may only begin after the first 15 seconds have passed.
          const waitAndCount = async () => {
            await page.clock.runFor(15_000)
            return page.getByRole('alertdialog').count()
          }
          // Each poll advances the clock by another 15 seconds, so two polls make 30. Exactly one
          // dialog is accepted, which also rules out a second on top.
          await expect.poll(waitAndCount).toBe(1)
          await asks(page, '未获取到您的GPS定位信息')
          await answer(page, '取消')
        }
      }
    })
  }
})

test.describe('the window', () => {
  test('a dragged handle stays inside when the window becomes smaller', async ({ page }) => {
    await signIn(page)
    // Playwright's touchscreen can only tap, so the drag is sent as raw touch events through the
    // DevTools protocol.
    const devtools = await page.context().newCDPSession(page)
    for (const name of ['个人看板', '2 催单']) {
      const handle = button(page, name)
      const { x, y: start } = (await handle.boundingBox())!
      // Called without heights, it sends an empty list of touch points, which is what the end of a
      // touch requires.
      const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...ys: number[]) =>
        devtools.send('Input.dispatchTouchEvent', {
          type,
          touchPoints: ys.map((y) => ({ x: x + 10, y })),
        })
      await touch('touchStart', start + 10)
      // Five moves, from 20 to 60 pixels below the handle's old top. The finger went down at 10,
      // so it travels 50.
      for (let y = start + 20; y <= start + 60; y += 10) await touch('touchMove', y)
      await touch('touchEnd')
      await page.setViewportSize({ width: 390, height: 420 })
      await expect(handle).toBeInViewport({ ratio: 1 })
      // Restores the height, so that the second handle starts from the same window.
      await page.setViewportSize({ width: 390, height: 844 })
    }
  })

  test('a sign-in page that opens above the keyboard fills the window when that closes', async ({
    page,
  }) => {
    await page.setViewportSize({ width: 390, height: 420 })
    await page.goto('/')
    // The small layout must be on screen before the window grows, or the page would simply be laid
    // out at full height from the start.
    await expect(page.getByPlaceholder('请输入用户名')).toBeVisible()
    await page.setViewportSize({ width: 390, height: 844 })
    const ground = page.locator('.sign-in')
    await expect.poll(async () => (await ground.boundingBox())?.height).toBe(844)
    await fillSignIn(page)
  })
})
