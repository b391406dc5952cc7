/*
 * Drives the home tab in a browser against a server whose data and answers the tests can change,
 * and compares what the user sees with state they read or set there. The tests start from a
 * sign-in and look up cards, tabs and badges through locators, which are resolved anew at every
 * use, so one constant can serve before and after a navigation. Some expected values are computed
 * from server.world, others rest on its starting data, such as the seven orders under 待接单.
 * Failures and delays have to be registered before the action whose request they should hit.
 */
import type { Page } from '@playwright/test'
import { expect, signIn, test } from '../support/app'
import { answer, barItem, shown, tab } from '../support/screen'

/** The home tab: the day's orders, their counts and the reminders. */

const cards = (page: Page) => shown(page).locator('article')
/**
 * Serves as a click target as well: a click on the span reaches the bar item around it.
 */
const badge = (page: Page, name: string) => barItem(page, name).locator('span')

test('each list holds as many orders as its count says', async ({ page, server }) => {
  await signIn(page)
  // The expected number comes from the server's own orders rather than from the page, so the badge
  // is checked against an independent figure.
  const mine = server.world.incidents.list.filter(
    ({ state, handler }) => state === 'live' && handler === 'engineer',
  )
  await expect(badge(page, '工单')).toHaveText(String(mine.length))

  let today = 0
  for (const name of ['待接单', '待上门', '待到达', '服务中', '异常', '明日工单']) {
    await tab(page, name).click()
    // Wait for a non-zero count before reading it. innerText takes the text as it is at that
    // moment, and a text without digits would make exec return null, which Number turns into 0.
    await expect(tab(page, name)).toHaveText(/\([1-9]/)
    const count = Number(/\d+/.exec(await tab(page, name).innerText()))
    // A list starts with at most ten cards: a count of 4 expects 4 cards, a count of 13 expects
    // 10.
    await expect(cards(page)).toHaveCount(Math.min(count, 10))
    // Tomorrow's orders have a list here but don't belong to today's total, so the sum covers the
    // other five lists.
    if (name !== '明日工单') today += count
  }
  await expect(tab(page, '今日待办')).toHaveText(`今日待办${today}`)

  await tab(page, '明日上门').click()
  await expect(tab(page, '明日上门')).toHaveText('明日上门2')
  await expect(cards(page)).toHaveCount(2)
  await shown(page).getByRole('button', { name: '更多' }).click()
  await page.getByRole('menuitem', { name: '后日上门' }).click()
  // An array asks for exactly these cards in this order; a third card would fail the check.
  await expect(cards(page)).toHaveText([/视频会议终端升级固件/, /工位网线端口不通/])
})

test('an order that was accepted has moved on when the user returns', async ({ page, server }) => {
  // The fake clock has to be in place before the app loads, so that the later jump in time applies
  // to the Date the page uses.
  await page.clock.install()
  await signIn(page)
  // Counts the list requests the server has received so far. Comparing two readings tells whether
  // the page asked again in between.
  const lists = () => server.requests.filter(({ key }) => key === 'getTodayIncList').length
  const first = cards(page).filter({ hasText: 'GD2600001' })
  await first.click()
  await expect(page).toHaveURL(/workorder\/detail/)
  await expect(shown(page).getByText('激光打印机卡纸').first()).toBeVisible()
  const before = lists()
  await page.getByRole('button', { name: '返回' }).click()
  // The card has to be back before the requests are counted, since the comparison below is made
  // once and doesn't wait.
  await expect(first).toBeVisible()
  expect(lists(), 'only looked at').toBe(before)

  await first.click()
  await expect(shown(page).getByText('激光打印机卡纸').first()).toBeVisible()
  // Moves the page's time six minutes ahead without really waiting. After a stay of that length
  // the lists are requested again, unlike after the short look above.
  await page.clock.setSystemTime(Date.now() + 6 * 60_000)
  await page.goBack()
  // Polled because the request may go out some time after goBack has finished.
  await expect.poll(lists, 'looked at for six minutes').toBeGreaterThan(before)

  await first.click()
  await shown(page).getByRole('button', { name: '接单', exact: true }).click()
  await page.getByRole('button', { name: '确定' }).click()
  // Wait until the server has recorded the step; leaving earlier would test a different case, the
  // one in the next test.
  await expect
    .poll(() => server.world.incidents.find('30001').records.length, 'accepted')
    .toBeGreaterThan(1)
  await page.getByRole('alertdialog').getByRole('button').last().click()
  await page.getByRole('button', { name: '返回' }).click()
  // Seven orders were waiting and one was accepted, which leaves 6. The accepted one must turn up
  // under 待上门 instead of vanishing.
  await expect(tab(page, '待接单')).toHaveText('待接单(6)')
  await expect(first).toHaveCount(0)
  await tab(page, '待上门').click()
  await expect(first).toBeVisible()
})

test('the lists update when a step is accepted after the user has returned', async ({
  page,
  server,
}) => {
  await signIn(page)
  const first = cards(page).filter({ hasText: 'GD2600001' })
  await first.click()
  await shown(page).getByRole('button', { name: '接单', exact: true }).click()
  // Holds the answer back for two seconds, so that the user is on the home tab again before the
  // step is confirmed.
  server.fail('QW_API_INC_NEXT_STEP', { late: 2000 })
  // Listening starts together with the click that confirms, so the request can't be missed, and
  // the page is not left before the request is on its way.
  await Promise.all([page.waitForRequest(/inc\/nextStep$/), answer(page)])
  await page.goBack()
  // The order of these two checks matters: the old row is seen first, then it has to go without
  // any further action by the user.
  await expect(first).toBeVisible()
  await expect(first).toHaveCount(0)
  await expect(tab(page, '待接单')).toHaveText('待接单(6)')
})

test('returning to the tab reloads the selected list', async ({ page, server }) => {
  await signIn(page)
  await tab(page, '待到达').click()
  await expect(cards(page)).toHaveText([/GD2600020/, /GD2600018/, /GD2600019/])
  await badge(page, '工单').click()
  await expect(page).toHaveURL(/workorderlist/)
  // Changed on the server while another tab is open, so the page can learn of it just by asking
  // again. The order then leaves the engineer's list, and the other two keep their order.
  server.world.incidents.find('30018').handler = 'coordinator'
  await shown(page).getByRole('navigation').getByRole('button', { name: '首页' }).click()
  await expect(cards(page)).toHaveText([/GD2600020/, /GD2600019/])
  await tab(page, '待接单').click()
  await expect(cards(page)).toHaveCount(7)
})

test('the pre-dispatch filter can be switched on and off', async ({ page }) => {
  await signIn(page)
  await shown(page).getByRole('button', { name: '预派单' }).click()
  await expect(cards(page)).toHaveText([/GD2600006/, /GD2600007/])
  // Choosing a list ends the filter without a second press on 预派单: 3 and 7 are the full lists,
  // against the two filtered cards above.
  await tab(page, '待到达').click()
  await expect(cards(page)).toHaveCount(3)
  await tab(page, '待接单').click()
  await expect(cards(page)).toHaveCount(7)
})

test('an exception opens its correction page or is acknowledged', async ({ page, server }) => {
  await signIn(page)
  await tab(page, '异常').click()
  const exception = cards(page).filter({ hasText: 'GD2600033' })
  await exception.getByRole('button', { name: '去处理' }).click()
  await expect(page).toHaveURL(/fu-jian-bo-hui\/boHiuChuLIPage\?param=/)
  await page.goBack()

  // Fails a single time, so the first press shows the message and the second succeeds. The card
  // must survive the failure, or there would be no button left to press.
  server.fail('zhiXiaoKnown', { code: 1, msg: '服务繁忙' }, 1)
  const notice = exception.getByRole('button', { name: '我知道了' })
  await notice.click()
  await expect(page.getByText('服务繁忙')).toBeVisible()
  await notice.click()
  await expect(exception).toHaveCount(0)
  await expect(tab(page, '异常')).toHaveText('异常(1)')
  // The card's absence alone could be a matter of display; this confirms that the server has
  // dropped the exception.
  expect(server.world.incidents.find('30033').exceptions).toEqual([])
})

test('a list that fails offers to try again, and a failed reload keeps the rows', async ({
  page,
  server,
}) => {
  // Set before signing in so that the very first load fails. Without a number of times the failure
  // lasts until heal is called.
  server.fail('getTodayIncList', 'drop')
  await signIn(page)
  const again = shown(page).getByRole('button', { name: '重试' })
  await expect(again).toBeVisible()
  server.heal('getTodayIncList')
  await again.click()
  await expect(cards(page)).toHaveCount(7)
  server.fail('getTodayIncList', 'drop')
  await tab(page, '待接单').click()
  // Wait for the message first: the seven cards were there before the reload, so counting them
  // earlier would prove nothing about the failure.
  await expect(page.getByText('加载失败')).toBeVisible()
  await expect(cards(page)).toHaveCount(7)
})

test('the password-expiry and parts-return prompts appear once', async ({ page }) => {
  await signIn(page, 'expiring')
  const prompt = page.getByRole('alertdialog')
  await expect(prompt).toContainText('您的密码将于 4 天后到期')
  await prompt.getByRole('button', { name: '去修改' }).click()
  await expect(page).toHaveURL(/info\/changePassword/)
  await page.goBack()
  // Once the tab is visible, the missing prompt means something; on a page still loading the count
  // would be 0 anyway.
  await expect(tab(page, '今日待办')).toBeVisible()
  await expect(prompt).toHaveCount(0)

  // Storage belongs to the app's origin, so it is cleared before leaving for the blank page. The
  // second sign-in then starts without the first user's token.
  await page.evaluate(() => localStorage.clear())
  await page.goto('about:blank')
  await signIn(page, 'coordinator')
  await expect(prompt).toContainText('1 件已完成工单的旧件待退返')
  await prompt.getByRole('button', { name: '去退返' }).click()
  await expect(page).toHaveURL(/parts\/parts\?subscriptIndex=1/)
})

test('the password warning shows without waiting for other requests, and the parts prompt survives 去修改', async ({
  page,
  server,
}) => {
  // Gives this account a finished order with parts to return, so that both prompts are due for the
  // same user.
  server.world.incidents.find('30045').engineer = 'expiring'
  // The promise runs its callback at once, so the real resolver has replaced this empty function
  // before anything can call it.
  let answerStatistics = () => undefined as void
  const held = new Promise<void>((resolve) => (answerStatistics = resolve))
  await page.route('**/homeStatistics*', (route) => held.then(() => route.continue()))
  await signIn(page, 'expiring')
  const prompt = page.getByRole('alertdialog')
  await expect(prompt).toContainText('您的密码将于 4 天后到期')

  // Start listening before the answer is released, then wait for its whole body. The statistics
  // thus arrive while the password prompt is still open, which is the case where the second prompt
  // could get lost.
  const answered = page.waitForResponse('**/homeStatistics*')
  answerStatistics()
  await (await answered).finished()
  await prompt.getByRole('button', { name: '去修改' }).click()
  await expect(page).toHaveURL(/info\/changePassword/)
  // The parts prompt must not appear over the password page; it waits until the user is back.
  await expect(prompt).toHaveCount(0)
  await page.goBack()
  await expect(prompt).toContainText('旧件待退返')
})

test('a list whose orders could not be counted shows no zero', async ({ page, server }) => {
  server.fail('getIncTabListCount', { code: 1, msg: '统计超时' }, 1)
  await signIn(page)
  await expect(cards(page)).toHaveCount(7)
  // Orders and counts are loaded separately. With seven cards below it, a 0 would be false, so a
  // dash stands for the unknown count.
  await expect(tab(page, '待接单')).toHaveText('待接单(-)')
})

test('an expired login opens the sign-in page once, despite later answers', async ({
  page,
  server,
}) => {
  // Registered before signing in, because the response may come before the cards are checked.
  // Waiting for it keeps the sign-in's own requests out of the expiry below.
  const lastRequest = page.waitForResponse('**/homeStatistics*')
  await signIn(page)
  await expect(cards(page)).toHaveCount(7)
  await lastRequest
  server.world.accounts.sessions.clear()
  // With the sessions gone, the count is answered a second after the other requests, when the
  // sign-in page is already open and being filled in.
  server.fail('getIncTabListCount', { late: 1000 })
  await tab(page, '待上门').click()
  const username = page.getByPlaceholder('请输入用户名')
  await username.fill('supervisor')
  // Outlasts the delay of 1000 ms. A fixed wait is needed because the point is that nothing
  // happens: a second sign-in page would raise the page count or empty the field.
  await page.waitForTimeout(1200)
  await expect(page.locator('.page')).toHaveCount(1)
  await expect(username).toHaveValue('supervisor')
})
