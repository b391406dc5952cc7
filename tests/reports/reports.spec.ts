import type { Page } from '@playwright/test'
import { expect, openPage, sent, test } from '../support/app'
import { button, says, shown, tab } from '../support/screen'

/* Nobody is signed in in these tests. */

const reports = 'pages/qiWeixinH5'
const date = '2025-05-18'
const named = (page: Page, name: RegExp) => shown(page).getByRole('button', { name }).first()
const orderRows = (page: Page) => shown(page).locator('tbody tr')

test('the daily reports open by link and unfold their lists', async ({ page }) => {
  await openPage(page, `${reports}/warSituationPage`, { date })
  await expect(shown(page)).toContainText(/2025年5月18日\s*农历四月廿一/)
  await button(page, '展开全部').first().click()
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
  await indicator.dblclick()
  const cards = shown(page).locator('article')
  await expect(cards).toHaveCount(Number((await group.innerText()).split(':')[1]))
  await cards.first().click()
  await expect(cards).toHaveCount(0)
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
  await page.mouse.click(x + width / 2, y - 50)
  await expect(shown(page)).toContainText('(上3月)2025/02/01-2025/02/28')

  const closed = named(page, /关单量/)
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

  server.fail('getProProductLineStatisticsInfosToWeChat', { code: 500, msg: '统计尚未生成' })
  await tab(page, '智能服务').click()
  await says(page, '统计尚未生成')
  await expect(tab(page, '任务情况')).toHaveAttribute('aria-selected', 'true')
  await expect(named(page, /CSM合计/)).toBeVisible()

  await named(page, /办公终端组/).click()
  await button(page, '查看明细').click()
  await tab(page, 'Q2累计').click()
  await expect(shown(page)).toContainText('2025/04/01-2025/05/18')
  await named(page, /仁和医院/).click()
  await expect(orderRows(page).first()).toContainText('￥')
  const requests = () => sent(server, 'getPersonalTasksCompletionProgressDetailsInfo')
  expect(requests().at(-1)).toMatchObject({ item: 4, type: 0, dataId: '2103', date })
  await page.goBack()
  await expect.poll(() => requests().at(-1)).toMatchObject({ item: 2, type: 1, dataId: 'csm1' })

  await openPage(page, `${reports}/taskDetail/taskDetail`, {
    taskIndex: 3,
    dataId: 'bd1',
    nowDate: date,
  })
  await expect(shown(page)).toContainText('项目列表(3)')
})
