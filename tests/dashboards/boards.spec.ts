/*
 * Follows the project board hub to the boards behind it and checks who may open them, whether
 * counts agree with the orders listed, and what the charts do with late, failed or empty answers.
 * The helpers carry numbers across pages: follow returns a row's text before the click leaves the
 * page, and expectTabs compares that text with the tabs of the order list. Failures are set with
 * server.fail and lifted with server.heal, so that one test can see both the error and the
 * recovery. The last tests cover a change of day and pages opened by address.
 */
import type { Locator, Page, Route } from '@playwright/test'
import { card, countButton, expectOrders, monitor, openCount, tap } from '../coordination/boards'
import { setVisible } from '../exams/paper'
import { expect, sent, startAt, test } from '../support/app'
import { button, row, says, shown } from '../support/screen'

const hub = `${monitor}/project-board`
/**
 * Each tile with the end of the address that it leads to; the test matches it up to the end of the
 * URL.
 */
const tiles = {
  项目看板: 'monitor/monitor',
  区域看板: 'area-board',
  全国协调看板: 'nationalCoordination',
  客户看板: 'Customer',
  未关单统计: 'weiDuanDanTotal',
  每日抢单看板: 'qiangDanCount',
  客户未关单: 'weiGuanDanKanBan',
}

// One test is made for each user. The tiles listed must open, and the others must answer that the
// function is not available.
for (const [user, open] of Object.entries({
  projectlead: ['项目看板'],
  arealead: ['区域看板'],
  nationallead: ['区域看板', '全国协调看板', '未关单统计'],
  customerlead: ['区域看板', '客户看板', '客户未关单'],
  grablead: ['区域看板', '每日抢单看板'],
})) {
  test(`${user} opens the tiles of their roles only`, async ({ page }) => {
    await startAt(page, user, 'pages/tabBar/my/my')
    await shown(page).getByText('项目看板').click()
    await expect(button(page, '区域看板')).toBeVisible()
    await expect(card(page, '总工单概况')).toHaveCount(user === 'projectlead' ? 1 : 0)
    for (const [name, path] of Object.entries(tiles)) {
      await button(page, name).click()
      if (open.includes(name)) {
        await expect(page).toHaveURL(new RegExp(`${path}$`))
        await page.goBack()
      } else await says(page, '此功能暂未开通')
      // Holds in both cases: going back has returned to the hub, and a refused tile must not have
      // left it.
      await expect(page).toHaveURL(/project-board/)
    }
  })
}

/** Expects each tab of the order list to have the count that the row showed. */
async function expectTabs(page: Page, rowText: string) {
  // The row says 处理中 where the tab says 服务中, so the two lists are matched by position. A count
  // missing from the row becomes NaN, which no tab shows, so the check fails instead of passing
  // unnoticed.
  const counts = ['待接单', '处理中', '已完成'].map((label) =>
    Number(new RegExp(`${label}：\\s*(\\d+)`).exec(rowText)?.[1]),
  )
  await expect(shown(page).getByRole('tab')).toHaveText(
    ['待接单', '服务中', '已完成'].map(
      (title, index) => new RegExp(`${title}\\s*${counts[index]}$`),
    ),
  )
  await expectOrders(shown(page).getByRole('tabpanel').first(), counts[0] ?? NaN)
}

async function follow(row: Locator): Promise<string> {
  // Read before the click, because the row may be gone once the next page opens.
  const text = await row.innerText()
  await row.click()
  return text
}
/** Scrolls to a chart, or to the first one in a card, and waits until it is drawn. */
async function drawn(place: Locator) {
  await place.scrollIntoViewIfNeeded()
  const drawing = place.locator('svg').first()
  await expect(drawing).toBeVisible()
  return drawing
}
const firstOrder = (page: Page) =>
  shown(page).locator('article').first().getByRole('button').first()

test('the hub leads to a project, its orders and one order, and finds an order', async ({
  page,
  server,
}) => {
  await startAt(page, 'projectlead', hub)
  await row(page, /办公终端/).click()
  const counts = await follow(row(page, /仁和医院/))
  const figures = shown(page).locator('figure')
  await expect(figures).toHaveCount(6)
  // all() does not wait, so the count of six above has to be settled before this loop.
  for (const figure of await figures.all()) await drawn(figure)
  const months = await drawn(card(page, '近十二个月单量趋势'))
  await months.click()
  await expect(months).toContainText(/开单量:\d+.*关单量:\d+.*超期率\(%\):\d/)
  await button(page, '进入工单明细').click()
  await expectTabs(page, counts)
  await button(page, '上门时间').click()
  // The request may go out after the click has returned, so the log is polled until the sorted one
  // is the latest.
  await expect
    .poll(() => sent(server, 'v2getIncList').at(-1))
    .toMatchObject({ projectId: '2103', noUser: '1', type: '1', sort: 'smsjdx' })
  await firstOrder(page).click()
  await expect(page).toHaveURL(/project-detail/)

  await startAt(page, 'projectlead', hub)
  await page.getByRole('tab', { name: '工单列表' }).click()
  const search = page.getByPlaceholder('请输入工单关键字搜索')
  await search.fill(server.world.incidents.list[0]?.code ?? '')
  await search.press('Enter')
  await expect(shown(page).locator('article')).toHaveCount(1)
  await search.clear()
  // The search had left a single row, so a sixth one exists only after clearing has restored the
  // list.
  await shown(page).locator('article').nth(5).click()
  await expect(page).toHaveURL(/project-detail/)
})

test('each count of the area board equals the length of the list that it opens', async ({
  page,
  server,
}) => {
  // Without a number of times, the failure lasts until heal is called, so the retry can succeed
  // only after that.
  server.fail('getTodayGeneralizeForResponsibleUser', 'drop')
  await startAt(page, 'supervisor', `${monitor}/area/area-board`)
  const region = card(page, '上海区')
  await expect(countButton(region, '工程师 未及时上门')).toContainText('-')
  server.heal('getTodayGeneralizeForResponsibleUser')
  await tap(region, '加载失败，重试')
  await openCount(page, countButton(region, '工程师 未及时上门'), '未及时上门')
  await page.goBack()

  await expectTabs(page, await follow(row(page, /北京朝阳服务站/)))
  await page.goBack()
  server.fail('QW_API_MONITOR_AREA_INCPROJECT', { status: 502 })
  const counts = await follow(row(page, /仁和医院/))
  await expect(button(page, '加载失败，重试')).toBeVisible()
  // No digit at all may appear, so that a failed load cannot be taken for a count of zero.
  await expect(shown(page).getByRole('region', { name: '项目概况' })).not.toContainText(/\d/)
  server.heal('QW_API_MONITOR_AREA_INCPROJECT')
  await button(page, '加载失败，重试').click()
  await button(page, '寄修').click()
  await expect(await drawn(shown(page).locator('figure'))).toContainText('暂无数据')
  await button(page, '进入工单明细').click()
  // These counts come from the row on the previous page, so the failure and the retry in between
  // must not have changed the orders listed.
  await expectTabs(page, counts)
  await firstOrder(page).click()
  await expect(page).toHaveURL(/workorder\/detail/)
})

test('the monitor draws only the answers for the current selection', async ({ page, server }) => {
  const held: Route[] = []
  // The first request is kept unanswered in held, and the later ones go through because held is no
  // longer empty.
  await page.route(/normcolOptionAjax/, (route) =>
    held.length ? route.continue() : void held.push(route),
  )
  await startAt(page, 'projectlead', `${monitor}/monitor`)
  await expect.poll(() => held.length).toBe(1)
  await tap(card(page, '未关单状态'), '搜索')
  await tap(card(page, '单量变化趋势'), '一个月')
  await row(page, /^江南银行/).click()
  const cities = card(page, '未关单量城市分布TOP10')
  await expect(await drawn(cities)).toContainText('上海市')
  // This answers the request made before 江南银行 was chosen. 拉萨市 appears only in this late answer, so
  // it would give away a chart that had accepted it.
  await held[0]?.fulfill({ json: { code: 0, data: { 拉萨市: 3 } } })

  // The period and the searched dates outlive the change of project.
  const trend = card(page, '单量变化趋势').locator('figure')
  await drawn(trend)
  await expect(trend.getByText(/^\d\d-\d\d$/)).toHaveCount(7)
  expect(sent(server, 'QW_API_INC_MONITOR_COUNTCHANGE').at(-1)).toMatchObject({
    projectId: '2102',
    time: 'onem',
  })
  // The request is searched as text for the project and a range of dates, wherever they stand in
  // it.
  await expect
    .poll(() => JSON.stringify(sent(server, 'QW_API_INC_MONITOR_NOTSINGLESTATE').at(-1)))
    .toMatch(/2102.*\d~\d/)
  await trend.click()
  await expect(trend).toContainText(/\d\d-\d\d 开单量:\d+/)

  const first = await trend
    .getByText(/^\d\d-\d\d$/)
    .first()
    .textContent()
  // Drags the chart 240 pixels to the left, after which its first date must have moved out of
  // sight.
  await trend.hover({ position: { x: 300, y: 80 } })
  await page.mouse.down()
  await trend.hover({ position: { x: 60, y: 80 } })
  await page.mouse.up()
  await expect(trend.getByText(first ?? '', { exact: true })).toHaveCount(0)

  await expect(await drawn(cities)).toContainText('上海市')
  // Checked only now, after the other steps. Right after the late answer, the check could pass
  // before the page had handled it.
  await expect(cities).not.toContainText('拉萨市')

  server.fail('QW_API_INC_MONITOR_SLAOVERDUE', 'drop')
  const sla = card(page, '未关单SLA超期率')
  await tap(sla, '全部')
  await expect(sla).toContainText('加载失败')
  // The old chart has to go as well, or it would pass for the result of the new choice.
  await expect(sla.locator('figure')).toHaveCount(0)
})

test('the sketch of an unknown project shows zeros and a disabled button', async ({ page }) => {
  // The id belongs to no project, so the page has to cope with missing data.
  await startAt(page, 'projectlead', `${monitor}/project-sketch`, { id: { id: 'gone' } })
  await expect(button(page, '暂无数据')).toBeDisabled()
  await expect(card(page, '项目概况')).toContainText(/总工单量：\s*0\s*单/)
})

test('the next morning an open city of the visit preview shows the new day', async ({
  page,
  server,
}) => {
  const asked = () => sent(server, 'INPREVIEW_GETCOUNT_BYCITY').at(-1)
  // Installed before the page opens, so that the page runs on the controlled clock from the start.
  await page.clock.install()
  await startAt(page, 'supervisor', `${monitor}/inDoorPreview/inDoorPreview`)
  await button(page, '12:00-18:00').click()
  await row(page, /上海市/).click()
  const station = shown(page).getByText(/ZD01\d\d:\d+单/)
  await expect(station.first()).toBeVisible()
  const { date } = asked() as { date: string }
  await setVisible(page, false)
  // Moves the clock by one day (86,400,000 ms) while the page is hidden, so the new date is met
  // when it becomes visible again.
  await page.clock.setSystemTime(Date.now() + 86_400_000)
  await setVisible(page, true)
  await expect.poll(asked).not.toMatchObject({ date })
  // The city is not tapped again, so it has to stay open and show stations for the new date.
  await expect(station.first()).toBeVisible()
})

test('the pages that no control leads to work by their address', async ({ page }) => {
  await startAt(page, 'supervisor', `${monitor}/skyLark/skyLark`)
  await row(page, /杭州市/).click()
  await expect(shown(page).getByText('ZD0201')).toHaveCount(2)

  await startAt(page, 'supervisor', `${monitor}/inDoorPreview/inDoorPreview`)
  await page.getByRole('tab', { name: '明天' }).click()
  await button(page, '12:00-18:00').click()
  await row(page, /上海市/).click()
  await expect(
    shown(page)
      .getByText(/ZD01\d\d:\d+单/)
      .first(),
  ).toBeVisible()

  await startAt(page, 'supervisor', 'pages/module/dian-zi-gong-dan/dian-zi-gong-dan')
  await button(page, '点击添加签名').click()
  const pad = page.getByLabel('签名区')
  // A click without movement must not count as a signature, so the hint stays. It also leaves the
  // mouse over the pad for the stroke that follows.
  await pad.click()
  await expect(page.getByText('请在此处签名')).toBeVisible()
  await page.mouse.down()
  // The steps send several move events along the way, as a drawn line would, instead of one jump.
  await page.mouse.move(200, 200, { steps: 8 })
  await page.mouse.up()
  await expect(page.getByText('请在此处签名')).toBeHidden()
  await button(page, '完成').click()
  await expect(page).toHaveURL(/dian-zi-gong-dan$/)
})
