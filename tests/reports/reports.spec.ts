/*
 * Opens the report pages by link without signing in and follows their figures down to projects and
 * orders. Most data comes from the simulated server, while two tests answer requests through
 * page.route to obtain exact values. A fixed report date makes the expected periods and request
 * bodies predictable. Charts are checked separately for loading, placement and axis range.
 */
import type { Page } from '@playwright/test'
import { expect, openPage, sent, test } from '../support/app'
import { button, says, shown, tab } from '../support/screen'

/* These tests run signed out. */

const reports = 'pages/qiWeixinH5'
const date = '2025-05-18'
/**
 * Takes the first match because several buttons on a page can fit the same pattern.
 */
const named = (page: Page, name: RegExp) => shown(page).getByRole('button', { name }).first()
const orderRows = (page: Page) => shown(page).locator('tbody tr')

test('the daily reports open by link and unfold their lists', async ({ page }) => {
  await openPage(page, `${reports}/warSituationPage`, { date })
  await expect(shown(page)).toContainText(/2025年5月18日\s*农历四月廿一/)
  await button(page, '展开全部').first().click()
  // Unfolding the first list turns its button into 收起全部, and the other list must keep its own
  // button unchanged.
  await expect(button(page, '收起全部')).toHaveCount(1)
  await expect(button(page, '展开全部')).toHaveCount(1)
  await tab(page, '备件情况').click()
  await expect(page.getByText('热敏打印头')).toBeVisible()
  await expect(page.getByText('触摸屏')).toHaveCount(0)

  await openPage(page, `${reports}/yiChangZhiBiao`, { date })
  const indicator = named(page, /工程师未及时上门/)
  await indicator.click()
  const group = named(page, /华东大区/)
  await group.click()
  // A double click folds and unfolds the indicator, so it ends open as before. The cards must then
  // still agree with the number after the colon in the group's label.
  await indicator.dblclick()
  const cards = shown(page).locator('article')
  await expect(cards).toHaveCount(Number((await group.innerText()).split(':')[1]))
  await cards.first().click()
  await expect(cards).toHaveCount(0)
})

test.describe('the chart library', () => {
  // The aborted script causes browser errors that are part of this test, so they are declared as
  // expected.
  test.use({ expectedErrors: /chartLibrary|Code failed to load/ })

  test('does not delay the text, can be retried, and draws only charts near the viewport', async ({
    page,
  }) => {
    await page.route(/chartLibrary/, (route) => route.abort())
    await openPage(page, `${reports}/duoXiangMuTotal/duoXiangMuTotal`, { date })
    const [first, last] = [page.locator('figure').first(), page.locator('figure').last()]
    await expect(page.getByRole('region', { name: /办公终端/ })).toBeVisible()
    await expect(first).toContainText('加载失败')
    // Remembers where the last chart stands while the library is absent. The same box after the
    // retry shows that drawing the charts above did not move the layout.
    const place = await last.boundingBox()

    await page.unroute(/chartLibrary/)
    await first.getByRole('button', { name: '重试' }).click()
    await expect(first).toContainText('上3月')
    // One retry serves all charts.
    await expect(page.locator('figure').nth(1).locator('svg')).toBeVisible()
    expect(await last.boundingBox()).toEqual(place)
    await expect(last.locator('svg')).toHaveCount(0)
    await last.scrollIntoViewIfNeeded()
    await expect(last).toContainText('结费差')
  })
})

test('the axis of the settlement gap widens for values outside 0 to 100', async ({ page }) => {
  // The lower value lies below 0 and the upper above 100, so both ends of the axis must move: -20
  // widens it to -50 and 130 to 150. The data labels are expected without the percent sign, and
  // exact matching keeps them apart from the axis labels.
  const rateList = ['-20%', '130%'].map((idxVal) => ({ idxName: idxVal, idxVal }))
  const costList = ['本月', '上月'].map((idxName) => ({ idxName, idxVal: '50000' }))
  const block = { type: 1, productLineList: [], itemList: [{}, {}, { rateList, costList }] }
  await page.route(/getProProductLineStatisticsInfosToWeChat/, (route) =>
    route.fulfill({ json: { code: 0, data: [block] } }),
  )
  await openPage(page, `${reports}/duoXiangMuTotal/duoXiangMuTotal`, { date })
  const chart = page.locator('figure[data-kind=settlement]')
  await chart.scrollIntoViewIfNeeded()
  for (const text of ['-50%', '150%', '-20', '130']) {
    await expect(chart.getByText(text, { exact: true })).toBeVisible()
  }
})

test('a month of a chart leads to its projects and their orders', async ({ page, server }) => {
  await openPage(page, `${reports}/duoXiangMuTotal/duoXiangMuTotal`, { date })
  const chart = page
    .getByRole('region', { name: /办公终端/ })
    .locator('figure')
    .first()
  const month = chart.getByText('上3月')
  await chart.scrollIntoViewIfNeeded()
  const { x = 0, y = 0, width = 0 } = (await month.boundingBox()) ?? {}
  // Clicks 50 pixels above the middle of the month's label, inside the plot. Raw mouse coordinates
  // do not scroll by themselves, so the chart was brought into view before measuring.
  await page.mouse.click(x + width / 2, y - 50)
  // Counting three months back from May 2025 gives February, shown as a whole month; the same 3 is
  // sent later as searchDate.
  await expect(shown(page)).toContainText('(上3月)2025/02/01-2025/02/28')

  const closed = named(page, /关单量/)
  // parseInt reads the digits at the start of the button's text. Text beginning otherwise would
  // give NaN, and the row count could not match.
  const count = parseInt(await closed.innerText())
  await closed.click()
  await expect(orderRows(page)).toHaveCount(count)
  expect(sent(server, 'getProProductLineStatisticsDetailsInfo').at(-1)).toEqual({
    type: 0,
    statisticType: 1,
    businessType: 'B1',
    date,
    dateRange: 1,
    searchDate: 3,
    dataId: '2101',
    dataType: 2,
    productLineId: '1',
  })
  await named(page, /开单量/).click()
  await expect(orderRows(page).filter({ hasText: '未关单' }).first()).not.toContainText('￥')
})

test('a task row leads to its projects and their orders', async ({ page, server }) => {
  await openPage(page, `${reports}/duoXiangMuTotal/duoXiangMuTotal`, { date })
  await tab(page, '任务情况').click()
  await tab(page, 'CSM目标完成情况').click()

  // The failed switch must leave the previous tab selected and its content usable. The failure
  // stays armed, but the detail pages visited next use another request.
  server.fail('getProProductLineStatisticsInfosToWeChat', { code: 500, msg: '统计尚未生成' })
  await tab(page, '智能服务').click()
  await says(page, '统计尚未生成')
  await expect(tab(page, '任务情况')).toHaveAttribute('aria-selected', 'true')
  await expect(named(page, /CSM合计/)).toBeVisible()

  await named(page, /办公终端组/).click()
  await button(page, '查看明细').click()
  await tab(page, 'Q2累计').click()
  // The quarter starts on 1 April and ends at the report date, not at the end of June.
  await expect(shown(page)).toContainText('2025/04/01-2025/05/18')
  await named(page, /仁和医院/).click()
  await expect(orderRows(page).first()).toContainText('￥')
  const requests = () => sent(server, 'getPersonalTasksCompletionProgressDetailsInfo')
  expect(requests().at(-1)).toMatchObject({ item: 4, type: 0, dataId: '2103', date })
  await page.goBack()
  // Going back makes the project list load again, so its request becomes the latest one. Polling
  // allows for the time this takes.
  await expect.poll(() => requests().at(-1)).toMatchObject({ item: 2, type: 1, dataId: 'csm1' })

  await openPage(page, `${reports}/taskDetail/taskDetail`, {
    taskIndex: 3,
    dataId: 'bd1',
    nowDate: date,
  })
  await expect(shown(page)).toContainText('项目列表(3)')
})

test('an unclosed order hides its amounts on the project page, but not on the task page', async ({
  page,
}) => {
  // Both pages get the same order, under both list and incList, so any difference in the amounts
  // comes from the page and not from the data.
  const orders = [{ incidentCode: 'GD1', isBack: 0, costUp: 120, costDifference: 30 }]
  await page.route(/DetailsInfo/, (route) =>
    route.fulfill({ json: { code: 0, list: orders, incList: orders } }),
  )
  await openPage(page, `${reports}/chanXianDetail/chanXianInfo`)
  await expect(orderRows(page)).toHaveText(/GD1\s*未关单\s*-\s*-/)
  await openPage(page, `${reports}/taskDetail/taskInfo`, { taskIndex: 1, nowDate: date })
  await expect(orderRows(page)).toHaveText(/GD1\s*￥120\s*￥30/)
})
