/*
 * Sends touches to fixed points of the screen and checks which of them the app lets through. Some
 * must be held back, such as the second half of a double tap or a tap on a question that has only
 * just opened. Others must work although they fall on the place of an earlier tap, such as swipes
 * and calm taps. Points are usually measured before the screen changes, because a locator's
 * `click` would look for its element again and wait for it. The fixed pauses are part of what is
 * tested.
 */
import type { Locator } from '@playwright/test'
import { expect, fillSignIn, openPage, sent, signIn, startAt, test } from '../support/app'
import { openOrder } from '../support/order'
import {
  addPhoto,
  asks,
  barItem,
  button,
  photo,
  pickPhoto,
  says,
  shown,
  tab,
} from '../support/screen'
import { tapAt } from '../support/touch'

/* Real touches, which come twice, or just as the screen changes. */

/** Taps several times in a row at the middle of the control, whatever lies there by then. */
async function tapQuickly(control: Locator, taps = 2) {
  const page = control.page()
  // Waits until it can be tapped. A trial click would count as a tap for the app.
  await control.hover()
  // Measured once, before the first tap, so the later taps hit the same point even if the control
  // has moved or gone.
  const { x, y, width, height } = (await control.boundingBox())!
  const start = Date.now()
  for (let tap = 0; tap < taps; tap++) {
    if (tap) await page.waitForTimeout(250)
    // The times are computed and not read from the clock: three taps carry `start`, `start + 250`
    // and `start + 500`, however slowly the test runs.
    await tapAt(page, x + width / 2, y + height / 2, start + tap * 250)
  }
}

test('a double tap acts only on what the user could see', async ({ page }) => {
  await openOrder(page, '30013')
  // The second tap falls on whatever has opened at that place. It must not close the form again.
  await tapQuickly(button(page, '挂起'))
  const remarks = page.getByPlaceholder('请输入内容')
  await expect(remarks).toBeVisible()

  await test.step('a wheel stays as it opens, and then takes quick taps', async () => {
    const selected = page.locator('.van-picker-column__item--selected')
    await tapQuickly(shown(page).getByText('计划解挂时间'))
    const now = new Date()
    // The third column holds the day in two digits, such as `05日`. It still shows today, so the
    // second tap has not turned the wheel.
    await expect(selected.nth(2)).toHaveText(`${String(now.getDate()).padStart(2, '0')}日`)
    // `+ *` finds the entry after the selected one. The three taps hit the same point while the
    // wheel turns beneath it, one year for each: 2030 would become 2033.
    await tapQuickly(selected.first().locator('+ *'), 3)
    await expect(selected.first()).toHaveText(`${now.getFullYear() + 3}年`)
    // Once the first tap has closed the wheel, the second one meets the form behind it, which has
    // to stay open.
    await tapQuickly(button(page, '确定'))
    await expect(selected.first()).toBeHidden()
    await expect(remarks).toBeVisible()
  })

  await test.step('the picture viewer opens, and stays open', async () => {
    await addPhoto(page)
    await tapQuickly(page.getByRole('button', { name: /^IMG_1/ }))
    // Gives a wrongly accepted second tap the time to close the viewer; an immediate check could
    // pass just before that.
    await page.waitForTimeout(500)
    await expect(page.locator('.van-image-preview img')).toBeVisible()
    await tapQuickly(page.locator('.van-image-preview img'), 1)
    await expect(page.locator('.van-image-preview img')).toBeHidden()
  })

  await tapQuickly(button(page, '取消'))
  await expect(remarks).toBeHidden()
  await button(page, '流程轨迹').click()
  await expect(page).toHaveTitle('流程轨迹')
  // Two taps may go back by one page only, so the title must be that of the order and not of the
  // page before it.
  await tapQuickly(button(page, '返回'))
  await expect(page).toHaveTitle('工单详细')
})

test('a tap that meets a late question leaves it open', async ({ page, server }) => {
  await startAt(page, 'platform', 'pages/module/mine/judge/wallets/mywallet', { param: 1 })
  await shown(page).getByRole('checkbox').first().click()
  await button(page, '去提现(1)').click()
  await asks(page, '发现您的银行卡信息已变更')
  // The late answer puts the next question well after the tap that led to it, so the gap between
  // the two taps does not make them a double tap.
  server.fail('gxSpBank', { late: 1000 })
  const confirm = page.getByRole('alertdialog').getByRole('button', { name: '确定' })
  // The button of the next question covers this point too, so one pair of coordinates serves all
  // three taps.
  const { x, y } = (await confirm.boundingBox())!
  const tap = () => page.touchscreen.tap(x + 20, y + 20)
  await tap()
  // Looks from inside the page at every animation frame, so the tap follows the text at once. The
  // growing intervals of an `expect` could miss the short time in which taps are held back.
  await page.waitForFunction(() => document.body.innerText.includes('确认提现吗'))
  await tap()
  await asks(page, '总计65元,确认提现吗')
  expect(sent(server, 'toWithdrawal')).toEqual([])
  // After this rest the question has been readable for a while, and the same tap counts as the
  // answer.
  await page.waitForTimeout(400)
  await tap()
  await expect.poll(() => sent(server, 'toWithdrawal')).toHaveLength(1)
})

test('a calm tap, or a swipe, works at the place of the last tap', async ({ page }) => {
  await openOrder(page, '30021')

  await test.step('half a second after a sheet has closed over a button', async () => {
    // Taken before the sheet covers the button, since the last tap of this step is meant for it.
    const next = await button(page, '离开现场').boundingBox()
    await button(page, '添加照片').click()
    await tapQuickly(page.getByRole('menu').getByRole('button', { name: '取消' }), 1)
    await page.waitForTimeout(470)
    await page.touchscreen.tap(next!.x + 90, next!.y + 20)
    await says(page, '请先点击确认')
  })

  await test.step('swipes in a row turn the pictures of the viewer', async () => {
    for (let photos = 1; photos <= 3; photos++) {
      await pickPhoto(page)
      await expect(page.getByRole('button', { name: /^IMG_1/ })).toHaveCount(photos)
    }
    const tile = page.getByRole('button', { name: /^IMG_1/ }).first()
    await tapQuickly(tile, 1)
    const { x, y } = (await tile.boundingBox())!
    await page.waitForTimeout(1000)
    const devtools = await page.context().newCDPSession(page)
    // Each number is the x of one finger. Without numbers the list is empty, which is what
    // `touchEnd` requires.
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...left: number[]) =>
      devtools.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: left.map((left) => ({ x: left, y: y + 40 })),
      })
    // Each round moves the finger 60 px to the left from the same start, so picture 1 gives way to
    // `2 / 3` and then to `3 / 3`.
    for (const number of [2, 3]) {
      // At once: the viewer takes a short movement for a swipe only if it is quick.
      await Promise.all([
        touch('touchStart', x + 60),
        ...[40, 20, 0].map((left) => touch('touchMove', x + left)),
        touch('touchEnd'),
      ])
      await expect(page.locator('.van-image-preview__index')).toHaveText(`${number} / 3`)
      await page.waitForTimeout(450)
    }
  })
})

test('a finger is not held back by what it has moved itself', async ({ page }) => {
  const devtools = await page.context().newCDPSession(page)
  // Each argument is one finger as x and y, and its position in the list becomes its id. A finger
  // that is down must keep its position when another one joins.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: number[][]) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: points.map(([x = 0, y = 0], id) => ({ x, y, id })),
    })

  await test.step('a password is shown, hidden and shown', async () => {
    await page.goto('/')
    // An odd number of taps ends with the password shown. If one of the three were held back, the
    // type would be `password` again.
    await tapQuickly(button(page, '显示密码'), 3)
    await expect(page.getByPlaceholder('请输入密码')).toHaveAttribute('type', 'text')
  })

  await test.step('the palm touches the lists during a swipe', async () => {
    await fillSignIn(page)
    await barItem(page, '工单').click()
    await expect(shown(page).getByRole('article').first()).toBeVisible()
    // This tap leaves a mark at the point where the palm comes down later.
    await page.touchscreen.tap(5, 400)
    await touch('touchStart', [350, 500])
    for (let x = 340; x > 240; x -= 20) await touch('touchMove', [x, 500])
    // The swiping finger stays first in the list, and the palm joins it as the second. The finger
    // goes on from 240 to 120 while the palm rests, and the swipe must still change the tab.
    await touch('touchStart', [240, 500], [5, 400])
    for (let x = 220; x > 100; x -= 20) await touch('touchMove', [x, 500], [5, 400])
    await touch('touchEnd')
    await expect(tab(page, '服务中')).toHaveAttribute('aria-selected', 'true')
  })

  await test.step('a slider is tapped and then dragged', async () => {
    await openPage(page, 'pages/module/workorder/detail', { id: { id: '30021' } })
    await shown(page).getByText('签名', { exact: true }).click()
    const slider = page.locator('.van-slider')
    const { x, y, width } = (await slider.boundingBox())!
    await page.touchscreen.tap(x + width * 0.75, y)
    await expect(slider).toHaveText('75')
    // The knob slides there.
    await slider.getByRole('slider').tap({ trial: true })
    await touch('touchStart', [x + width * 0.75, y])
    for (const part of [0.6, 0.4, 0.25]) await touch('touchMove', [x + width * part, y])
    await touch('touchEnd')
    await expect(slider).toHaveText('25')
  })

  await test.step('half a second after a page has come back, its arrow leads on', async () => {
    // The step waits for the `page-back` animation, which is not played under reduced motion.
    await page.emulateMedia({ reducedMotion: 'no-preference' })
    // Starts to listen before the arrow is tapped, since the animation may begin before that call
    // returns. Adding `timeOrigin` turns the event's time into one since the epoch, comparable
    // with `Date.now()`.
    const arrival = page.evaluate(
      () =>
        new Promise<number>((resolve) =>
          addEventListener('animationstart', ({ animationName, timeStamp }) => {
            if (animationName === 'page-back') resolve(performance.timeOrigin + timeStamp)
          }),
        ),
    )
    await tapQuickly(button(page, '返回'), 1)
    // The tap is stamped exactly 500 ms after the animation began, even if the pause itself takes
    // longer.
    const time = (await arrival) + 500
    await page.waitForTimeout(500)
    await tapAt(page, 22, 22, time)
    await expect(page).toHaveTitle('我的工单')
  })
})

test('a picture that moved the page a while ago holds no tap back', async ({ page }) => {
  await signIn(page)
  // The route waits for this promise, so the picture arrives exactly when the test calls `arrive`.
  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => (arrive = resolve))
  await page.route('**/late.png', async (route) => {
    await arrival
    await route.fulfill({ contentType: 'image/png', body: photo.buffer })
  })
  // The rows lie below a picture that has not loaded yet, and move down once it has. Each row
  // appends its number to the title, so `#` and one digit means one accepted tap, and two digits
  // mean two.
  await page.evaluate(() => {
    const box = document.createElement('div')
    box.style.cssText = 'position: fixed; inset: 0; z-index: 9999; background: white'
    const rows = [1, 2, 3, 4, 5, 6, 7, 8].map((number) => `<button>${number}</button><br>`)
    box.innerHTML = `<img src="late.png" style="width: 150px">${rows.join('')}`
    for (const row of box.querySelectorAll('button')) {
      row.style.cssText = 'width: 100%; height: 60px; margin: 0'
      row.onclick = () => (document.title += row.textContent)
    }
    document.title = '#'
    document.body.append(box)
  })
  const tap = () => page.touchscreen.tap(200, 330)
  await tap()
  await expect(page).toHaveTitle(/^#\d$/)
  arrive()
  await page.waitForFunction(
    () => document.querySelector<HTMLImageElement>('[src="late.png"]')!.height > 100,
  )
  // The same point is touched again, but the page last moved more than half a second ago, so the
  // tap has to count.
  await page.waitForTimeout(600)
  await tap()
  await expect(page).toHaveTitle(/^#\d\d$/)
})
