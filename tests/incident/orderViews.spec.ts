/*
 * Opens single work orders in the browser and checks what they show, which buttons work and where
 * these lead. The tests go through the app's screens, then compare the result with the `server`
 * fixture: its `world` holds the orders, its `requests` what the app has sent, and `fail` makes a
 * named endpoint misbehave. Links are checked through the address, because the target page gets
 * its record as JSON in the query. Orders are picked by fixed ids, so the expected texts depend on
 * the seeded data.
 */
import type { Locator, Page } from '@playwright/test'
import { MINUTE } from '../../backend/time'
import { expect, openPage, signIn, test } from '../support/app'
import { openOrder } from '../support/order'
import { shown } from '../support/screen'

/**
 * Goes into `openPage` as a route and into a `RegExp` unescaped, so it must stay free of
 * characters with a meaning in patterns.
 */
const folder = 'pages/module/workorder'
/** A button by its text, which may have icons around it. */
const button = (place: Page | Locator, text: string) =>
  place.getByRole('button', { name: new RegExp(`^\\P{L}*${text}\\P{L}*$`, 'u') })

/** The path of the current page, with its route record. */
function opened(page: Page) {
  // The route stands behind `#/`, so `URL.searchParams` would not see its query.
  // `#/pages/a?x=%7B%22id%22%3A%221%22%7D` gives the path `pages/a` and the record `{ id: '1' }`.
  const [path = '', query = ''] = page.url().split('#/')[1]?.split('?') ?? []
  // Takes the first value whatever its key is, already percent-decoded. Without a query the text
  // is empty and `JSON.parse` throws, so a page opened without a record fails the test.
  const text = [...new URLSearchParams(query).values()][0] ?? ''
  return { path, record: JSON.parse(text) as Record<string, unknown> }
}

test('the read-only view shows the whole order and offers no action', async ({ page, server }) => {
  const listed = shown(page).getByText('GD2600001')
  const lists = () => server.requests.filter(({ key }) => key === 'getTodayIncList').length
  await signIn(page)
  await expect(listed).toBeVisible()
  // Taken after the list is visible, so its first load is already counted. The same number at the
  // end shows that returning from the read-only view did not fetch the list again.
  const before = lists()
  await openPage(page, `${folder}/project-detail`, { id: { id: '30018' } })
  await expect(shown(page).getByText('待到达')).toBeVisible()
  await expect(shown(page).getByText('上海市静安区南京西路 1266 号')).toBeVisible()
  for (const name of ['联系协调', '保密详情', '导航', '联系', '服务方案', '流程轨迹', '设备详情']) {
    await expect(button(page, name)).toBeDisabled()
  }
  for (const name of ['更多', '到达现场', '打卡', '回复']) {
    await expect(button(page, name)).toHaveCount(0)
  }
  await page.getByRole('button', { name: '备件信息' }).click()
  // The read-only order leads to a parts page of its own; the working screen leads to
  // `partDetail/partDetail`.
  await expect(page).toHaveURL(/partDetail\/chaKanPartDetail/)

  await page.goBack()
  await button(page, '返回').click()
  await expect(listed).toBeVisible()
  expect(lists(), 'only looked at').toBe(before)
})

test('links open the other order of an upgrade, and the order of a party-A number', async ({
  page,
}) => {
  await openOrder(page, '30032')
  // A locator is looked up anew on each use, so `order` follows whichever order is on the screen
  // after each link and each step back.
  const order = shown(page)
  await expect(order.getByText('子工单：GD2600031')).toBeVisible()
  await button(page, '查看详情').click()
  await expect(order.getByText('母工单：CI2600032')).toBeVisible()
  await expect(button(order, '查看详情')).toHaveCount(0)
  const handler = order.locator('.card', { hasText: '处理人信息' })
  await expect(handler).toContainText('陈志远(engineer)')
  await expect(button(handler, '联系')).toBeDisabled()

  await button(order, 'CI2600032').click()
  await expect(page).toHaveURL(/project-detail/)
  await expect(order.getByText('YH-88213')).toBeVisible()
  // The first step back leaves the read-only view, the second leaves the lower order GD2600031,
  // which ends on the order opened first.
  await page.goBack()
  await page.goBack()
  // The working screen still opens the editable parts after a read-only order was opened above it.
  await button(order, '备件信息').click()
  await expect(page).toHaveURL(/partDetail\/partDetail/)
})

test('links lead to their pages with the record of the order', async ({ page, server }) => {
  await openOrder(page, '30021')
  // The newest record is the step the order is in now. Its generated id is read from the server,
  // while the step id `bx-5` is fixed.
  const step = server.world.incidents.find('30021').records.at(-1)
  const ids = { incidentId: '30021', currentActivityId: 'bx-5', activityId: step?.id }
  const links: [string, string, Record<string, unknown>][] = [
    ['流程轨迹', 'sDetailParams/zhiXingJInDu/zhiXingJInDu', { activityRecordId: step?.id }],
    ['备件信息', 'partDetail/partDetail', { ...ids, status: '1', stationId: 'ZD0101' }],
    ['附件信息', 'attachment/attachment', { ...ids, stateName: '服务中' }],
    ['客户签名', 'sDetailParams/historyPage/qianMIn', { id: '30021' }],
  ]
  for (const [name, path, record] of links) {
    await button(page, name).click()
    await expect(page).toHaveURL(new RegExp(`${folder}/${path}`))
    expect(opened(page).record).toMatchObject(record)
    await page.goBack()
    // Waits for the detail page before the next round, which would otherwise look for its button
    // while the old page is still leaving.
    await expect(page).toHaveURL(/workorder\/detail/)
  }
})

test('"more" offers what the step allows, and asks before it goes back', async ({
  page,
  server,
}) => {
  // Another project's server sends more button types; the last one is unknown to this version.
  await page.route('**/v2/inc/detail', async (route) => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: { incButtonInfoList: object[] } }
    // One type is a string and one a number, and the menu must understand both. Type 99 has no
    // caption, so it is expected below as an empty, disabled button.
    answer.data.incButtonInfoList.push({ buttonType: '4' }, { buttonType: 10 }, { buttonType: 99 })
    await route.fulfill({ response, json: answer })
  })
  await openOrder(page, '30011')
  const menu = page.getByRole('dialog', { name: '更多' })
  const open = () => page.getByRole('button', { name: '更多' }).click()
  const tap = (name: string) => button(menu, name).click()
  const answer = (name: string) =>
    page.getByRole('alertdialog').getByRole('button', { name, exact: true }).click()

  await open()
  // An array compares the number and the order of the buttons as well as their texts.
  await expect(menu.locator('.actions button')).toHaveText([
    ...['撤单', '退回上一步', '随手记', '退回至CC', '技术升级', ''],
  ])
  await expect(menu.locator('.actions button:disabled')).toHaveText([''])

  await tap('随手记')
  await expect(page).toHaveURL(/sDetailPop\/serviceLog/)
  expect(opened(page).record).toMatchObject({ incidentId: '30011', type: 7, projectId: '2101' })
  await page.goBack()
  await expect(menu).toBeHidden()

  await open()
  await tap('退回上一步')
  await answer('取消')
  await expect(page).toHaveURL(/workorder\/detail/)
  // No `open()` is needed here, since cancelling the question leaves the menu open.
  await tap('退回上一步')
  await answer('确定')
  await expect(page).toHaveURL(/sDetailPop\/prev/)
  await page.goBack()

  // The last argument limits the failure to one request, so the second attempt below gets through.
  server.fail('QW_API_INC_RETURN_TO_SOC', { code: 1, msg: '当前环节不能退回' }, 1)
  await open()
  await tap('退回至CC')
  await answer('确定')
  await expect(page.getByText('当前环节不能退回')).toBeVisible()
  await open()
  await tap('退回至CC')
  await answer('确定')
  // The first answer confirms the question, the second closes the dialog that follows the
  // successful return.
  await answer('确定')
  await expect(page).toHaveURL(/pages\/tabBar/)
  expect(server.world.incidents.find('30011').state).toBe('pool')
})

test('the customer can be called and navigated to, and the order number copied', async ({
  page,
  context,
}) => {
  // Set on the context because the map opens in a new tab, which a route on `page` would not
  // cover. The empty body keeps the test off the network.
  await context.route('https://uri.amap.com/**', (route) => route.fulfill({ body: '' }))
  await context.grantPermissions(['clipboard-read', 'clipboard-write'])
  const devtools = await context.newCDPSession(page)
  await devtools.send('Page.enable')
  await openOrder(page, '30013')

  // A `tel:` link does not change the page's address, so the navigation request is caught through
  // the DevTools protocol, which ties this test to Chromium. The listener must exist before the
  // click.
  const asked = new Promise<string>((resolve) =>
    devtools.on('Page.frameRequestedNavigation', ({ url }) => resolve(url)),
  )
  await button(page, '联系').click()
  expect(await asked).toBe('tel:13661870435')

  const map = context.waitForEvent('page')
  await page.getByRole('button', { name: '导航' }).click()
  const { searchParams } = new URL((await map).url())
  // Longitude comes first, then latitude.
  expect(searchParams.get('position')).toBe('121.32087,31.19412')

  // The map tab is in front now, and the browser lets only a focused document use the clipboard.
  await page.bringToFront()
  await page.getByRole('button', { name: '复制工单编号' }).click()
  await expect(page.getByText('复制成功')).toBeVisible()
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('GD2600013')
})

test('the upgrade’s creator is called through the back end, once', async ({ page, server }) => {
  await openOrder(page, '30031')
  const call = page.locator('section.card', { hasText: '升级人信息' }).getByRole('button')
  await call.click()
  await expect(page.getByText('正在拨打,请稍后')).toBeVisible()
  await call.click()
  // A request that should not come cannot be awaited, so a second one gets a moment to show up
  // before the count.
  await page.waitForTimeout(300)
  expect(server.requests.filter(({ key }) => key === 'midNumBind')).toHaveLength(1)
})

test('the manual of an order opens its articles, and can be reloaded', async ({ page, server }) => {
  // Without a count the failure lasts until `heal`, so automatic repeats would fail too and the
  // retry button has to do the work.
  server.fail('knowledgeSearch', 'drop')
  await openOrder(page, '30001')
  await page.getByRole('tab', { name: '技术手册' }).click()
  await expect(shown(page).getByText('加载失败')).toBeVisible()
  server.heal('knowledgeSearch')
  await page.getByRole('button', { name: '重试' }).click()
  await page.getByRole('button', { name: '台式机蓝屏排查顺序' }).click()
  await expect(page.getByRole('heading', { name: '台式机蓝屏排查顺序' })).toBeVisible()
  await expect(shown(page).getByText('更换部件前请与客户确认数据已备份。')).toBeVisible()
})

test('a service level that runs out while the order is open says so', async ({ page, server }) => {
  const order = server.world.incidents.find('30001')
  // With a limit of 30 minutes this leaves 50 seconds, and the jump of 52 seconds below passes the
  // end by two. It must be set before the order is opened.
  order.created = new Date(Date.now() - 30 * MINUTE + 50_000)
  await page.clock.install()
  await openOrder(page, '30001')
  const level = page.getByRole('listitem').filter({ hasText: '响应时限' })
  await expect(level.getByRole('timer')).toContainText('还剩')
  // After a longer jump, the next answer would set the app's clock back to the server's.
  await page.clock.fastForward(52_000)
  await expect(level).toContainText('已超期')
  await expect(level.getByRole('timer')).toHaveCount(0)
})
