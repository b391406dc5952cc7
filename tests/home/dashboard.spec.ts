/*
 * Exercises the home page of engineers and coordinators: its orders, warning counts, boards,
 * service area and map. Several tests control timing, holding answers back or delaying them to
 * show what the page does in between. Others change `server.world` while the user is on another
 * page and expect fresh data on return. The small locators at the top look inside the page that is
 * shown.
 */
import type { Page } from '@playwright/test'
import { expect, openPage, sent, signIn, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { answer, barItem, button, says, shown, tab } from '../support/screen'

const tile = (page: Page, name: string) => shown(page).getByRole('group', { name, exact: true })
const sheet = (page: Page) => shown(page).getByRole('dialog').filter({ visible: true })
const warnings = (page: Page) => shown(page).getByRole('button', { name: '预警' })

test('the orders show before the figures and keep their position; each warning count equals its list', async ({
  page,
}) => {
  // The answers behind the figures wait until the position of the first order has been measured.
  const release = await holdBack(
    page,
    /getTodayOverviewStatistics$|notReplyCount|supplementProtocol/,
  )
  await signIn(page)
  const firstOrder = shown(page).locator('article').first()
  await expect(firstOrder).toContainText('GD26')
  const place = await firstOrder.boundingBox()
  release()
  // Both late parts must be on screen before the second measurement, or it could pass simply
  // because nothing had arrived yet.
  await expect(warnings(page)).toHaveText(/\d/)
  await expect(button(page, '上海市')).toBeVisible()
  expect(await firstOrder.boundingBox()).toEqual(place)
  await expect(button(page, '看板')).toHaveCount(0)

  const total = parseInt(await warnings(page).innerText())
  await warnings(page).click()
  const counts = await shown(page).getByRole('group').locator('b').allInnerTexts()
  // The number on the warning button has to equal the sum over all groups in the panel.
  expect(counts.reduce((sum, count) => sum + Number(count), 0)).toBe(total)
  const late = tile(page, '今日 未及时接单')
  // `parseInt` reads the leading digits and ignores the label after them. The same number must
  // return in the heading of the sheet and as its count of orders.
  const count = parseInt(await late.innerText())
  await late.click()
  await expect(sheet(page).getByRole('heading').first()).toHaveText(`今日未及时接单 (${count})`)
  await expect(sheet(page).locator('article')).toHaveCount(count)
  // The blank after the number is deliberate: the search must still find the order.
  await sheet(page).getByPlaceholder('请输入工单关键字搜索').fill('GD2600004 ')
  await button(page, '搜索').click()
  await expect(sheet(page).locator('article')).toHaveText([/GD2600004/])
  await sheet(page).locator('article').click()
  await expect(page).toHaveURL(/workorder\/detail.*30004/)
})

test('returning to the tab retries a failed overview once, and only 今日待办 refreshes the badges', async ({
  page,
  server,
}) => {
  // Gives the number of requests for the overview, the task count and the badges, in that order.
  const counts = () =>
    (['getTodayOverviewStatistics', 'getMyTaskCount', 'getAppMenuCount'] as const).map(
      (key) => sent(server, key).length,
    )
  // The first overview fails once, so the retry on return can succeed.
  server.fail('getTodayOverviewStatistics', { code: 500, msg: '服务繁忙' }, 1)
  await signIn(page)
  await says(page, '服务繁忙')
  await warnings(page).click()
  // A failed figure shows a dash, as a zero would read like a real count.
  await expect(tile(page, '今日 未及时接单')).toHaveText(/^-/)
  await expect(button(page, '加载失败，重试')).toBeVisible()
  await warnings(page).click()
  await button(page, '日程').click()
  await button(page, '返回').click()
  await expect(warnings(page)).toHaveText(/\d/)
  await tab(page, '待上门').click()
  await tab(page, '明日上门').click()
  // Waiting for this list shows that the tab change has taken effect before the requests are
  // counted.
  await expect.poll(() => sent(server, 'getTomorrowIncVisitList')).toHaveLength(1)
  // Signing in and returning from the schedule make two of each. The two tab changes in between
  // added none.
  expect(counts()).toEqual([2, 2, 2])
  await tab(page, '今日待办').click()
  // The first tab adds a badge request, 2 to 3, and leaves the other two counts alone.
  await expect.poll(counts).toEqual([2, 2, 3])
})

test('on a short phone the floating handles cover no tab', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 640 })
  await signIn(page)
  await expect(button(page, '2 催单')).toBeVisible()
  await warnings(page).click()
  await expect(shown(page)).toContainText('经常不达标')
  // At a width of 360, x = 10 and x = 350 lie close to the two edges.
  for (const [name, x] of [
    ['待接单', 10],
    ['明日工单', 350],
  ] as const) {
    const { y } = (await tab(page, name).boundingBox())!
    // A tap by coordinates hits whatever lies on top. A handle over the tab would take it, open
    // its panel and leave the tab unselected.
    await page.touchscreen.tap(x, y + 10)
    await expect(tab(page, name)).toHaveAttribute('aria-selected', 'true')
    await expect(button(page, '收起')).toHaveCount(0)
  }
})

test('the urged orders reload when the tab returns', async ({ page, server }) => {
  await signIn(page)
  await shown(page)
    .getByRole('button', { name: /^\d+ 催单$/ })
    .click()
  const panel = shown(page).getByRole('region', { name: '催单' })
  const urge = panel.getByRole('button', { name: '下午四点有董事会' })
  await urge.click()
  await expect(page).toHaveURL(/cuiDanRecord\?params=.*30004/)
  // The reminder disappears while its record is open, so a list kept from before would still show
  // it.
  server.world.incidents.find('30004').reminders = []
  await button(page, '返回').click()
  await expect(urge).toHaveCount(0)
  await panel.getByRole('button', { name: 'GD2600018' }).click()
  await expect(page).toHaveURL(/workorder\/detail.*30018/)
})

test('the boards of a coordinator lead to the lists that they count', async ({ page, server }) => {
  // Set before signing in, this gives the coordinator exactly one closing approval to count and to
  // find in the list.
  server.world.incidents.find('30035').approver = 'coordinator'
  await signIn(page, 'coordinator')
  await answer(page, '我已知晓后续退返')
  await button(page, '看板').click()
  await expect(tile(page, '可关单')).toHaveText(/\d/)
  await tile(page, '可关单').click()
  await expect(page).toHaveTitle('可关单')
  await button(page, '返回').click()

  await button(page, '个人看板').click()
  await expect(tile(page, '待关单审批').locator('b')).toHaveText('1')
  await tile(page, '待关单审批').click()
  await expect(shown(page).locator('article')).toHaveText([/GD2600035/])
  await shown(page).locator('article').click()
  await expect(page).toHaveURL(/project-detail.*30035/)
})

test('a changed service area survives a refusal and a reload, an unconfirmed one is dropped', async ({
  page,
  server,
}) => {
  await signIn(page)
  // The chosen districts have their own group, so they can be compared apart from those on offer.
  const marked = tile(page, '已选').getByRole('button')
  const district = (name: string) => tile(page, '上海市').getByRole('button', { name })
  await button(page, '上海市').click()
  await button(page, '重置').click()
  // An empty choice is refused. Closing afterwards drops the reset, and the two saved districts
  // are back when the picker opens again.
  await button(page, '确认区域').click()
  await says(page, '选择服务区域')
  await button(page, '关闭').click()
  await button(page, '上海市').click()
  await expect(marked).toHaveText(['徐汇区', '浦东新区'])

  // Tapping a chosen district removes it. The one added next appears first in the group, although
  // it was picked last.
  await marked.first().click()
  await district('黄浦区').click()
  server.fail('modifyServerArea', { code: 1, msg: '服务繁忙' }, 1)
  await button(page, '确认区域').click()
  await says(page, '服务繁忙')
  // The refused save keeps the new choice in the picker, so it can be confirmed again without
  // picking anew.
  await expect(marked).toHaveText(['黄浦区', '浦东新区'])
  // Holding the answer keeps the save under way while two taps are tried. They are forced, since
  // the usual checks would wait for the controls to become free.
  const release = await holdBack(page, /modifyServerArea/)
  await button(page, '确认区域').click()
  await expect(page.getByText('加载中...')).toBeVisible()
  // Neither changes the marks nor closes the picker.
  for (const tapped of [district('长宁区'), button(page, '重置')]) await tapped.tap({ force: true })
  await expect(marked).toHaveText(['黄浦区', '浦东新区'])
  release()
  // The value is stored as JSON, hence the quotes inside the string.
  await expect
    .poll(() => page.evaluate(() => localStorage.getItem('baoMingAreaId')))
    .toBe('"310101,310115"')
  expect(sent(server, 'modifyServerArea').at(-1)).toEqual({ areaIds: '310101,310115' })
  // The reload empties the memory of the page, so the marks must come from what was saved.
  await page.reload()
  await button(page, '上海市').click()
  await expect(marked).toHaveText(['黄浦区', '浦东新区'])
})

test('the picker of the service area starts from a change made on another page', async ({
  page,
  server,
}) => {
  await signIn(page)
  await expect(button(page, '上海市')).toBeVisible()
  await barItem(page, '工单').click()
  // The engineer's area changes on the server while another tab is open; the home page still holds
  // the old one.
  server.world.home.districts.set('engineer', ['310115'])
  for (const key of ['QW_API_INC_supplementProtocol', 'getServerArea'] as const) {
    // Late answers let the tap on the city come before the new area is known. The picker must
    // still end up with the new district, not with the old pair.
    server.fail(key, { late: 1000 })
  }
  await barItem(page, '首页').click()
  await button(page, '上海市').click()
  await expect(tile(page, '已选').getByRole('button')).toHaveText(['浦东新区'])
})

test('the map shows the card of a found order, and the engineering list opens its orders', async ({
  page,
}) => {
  await startAt(page, 'engineer', 'pages/module/home/homeMap/homeMap')
  // Presence is enough here, as a marker on the map may lie outside the visible part.
  await expect(page.getByText('GD2600001')).toBeAttached()
  await page.getByPlaceholder('请输入查询关键字').fill('GD2600025')
  await button(page, '确定').click()
  // The search removes the other orders from the map, so the marker tapped next belongs to the one
  // found.
  await expect(page.getByText('GD2600001')).toHaveCount(0)
  await page.getByText('GD2600025').click()
  const card = shown(page).locator('article')
  await expect(card).toContainText(/等待备件.*异常挂起时间：\d{4}/)
  await card.getByText('工单编号').click()
  await expect(page).toHaveURL(/workorder\/detail.*isMapJump/)

  await openPage(page, 'pages/tabBar/home/gong-cheng-order-page/gong-cheng-order-page')
  // The row is picked by its order number, so the warning and the button belong to the same order.
  const row = shown(page).locator('article').filter({ hasText: 'GD2600028' })
  await expect(row).toContainText('超0天未填报日志，需及时处理!')
  await row.getByRole('button', { name: '进度汇报' }).click()
  await expect(page).toHaveURL(/workorder\/detail.*30028/)
})
