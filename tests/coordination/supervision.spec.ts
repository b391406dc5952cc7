/*
 * Compares the numbers on the supervisor's boards with the lists that open behind them. Each test
 * signs in as the supervisor, picks a tab, project or filter, and mostly goes through openCount,
 * which reads the number on a button first and then expects a list of that title and length. Where
 * the screen says too little, sent gives the requests that the test server received. Held and
 * failing answers have to be arranged before the action that sends the request.
 */
import { expect, sent, startAt, test } from '../support/app'
import { button, choose, says, shown } from '../support/screen'
import {
  card,
  countButton,
  dialog,
  expectOrders,
  hold,
  monitor,
  numberIn,
  openCount,
  tap,
} from './boards'

test("the national board sums the chosen tab's regions and lists their orders", async ({
  page,
  server,
}) => {
  // Must come before startAt, because the page asks for its first tab while it opens. Only
  // addresses with projectType=0 are held, so the tab chosen next gets its answers.
  const release = await hold(page, /ForResponsibleUser.*projectType=0/)
  const asked = page.waitForRequest(/ForResponsibleUser/)
  await startAt(page, 'supervisor', `${monitor}/nationalCoordination/nationalCoordination`)
  await asked
  await page.getByRole('tab', { name: '维保项目' }).click()
  await expect(card(page, '其他区域')).toHaveAttribute('aria-busy', 'false')
  // The first tab's answer arrives after the chosen tab has been filled. If it replaced the
  // counts, they would no longer fit the lists opened below.
  await release()
  await expect(shown(page).locator('[aria-busy=true]')).toHaveCount(0)

  const late = (part: number) => countButton(card(page, '异常数据监控'), '工程师 未及时完成', part)
  // Part 0 is the whole count and part 2 its second sub-count. The list opens with the sub-count's
  // orders and grows to all of them when its sum is tapped.
  const [all, second] = [await numberIn(late(0)), await numberIn(late(2))]
  await late(2).click()
  const list = dialog(page, '未及时完成')
  await expectOrders(list, second)
  // The anchors keep a sum of 3 from matching 13 or 30.
  await list.locator('.head-count--sum', { hasText: new RegExp(`^${all}$`) }).click()
  await expectOrders(list, all)

  const code = await list.locator('h3').last().innerText()
  await list.getByRole('textbox').fill(code)
  await tap(list, '搜索')
  await expectOrders(list, 1)
  // Emptying the box is enough to bring back the full list, without a tap on the search button.
  await list.getByRole('textbox').fill('')
  await expectOrders(list, all)
  await list.getByText(code).click()
  await expect(page).toHaveURL(/project-detail/)
  await button(page, '返回').click()
  await tap(list, '关闭')

  // Fails one request only, so the tab change shows a dash instead of a number and the retry
  // succeeds.
  server.fail('getGeneralize', { status: 502 }, 1)
  await page.getByRole('tab', { name: '全国' }).click()
  const status = card(page, '工单状态监控')
  await expect(countButton(status, '联系失败')).toHaveText(/^\s*-/)
  await tap(status, '加载失败，重试')
  await openCount(page, countButton(status, '联系失败'), '联系失败')
})

test('the customer board counts and lists the orders of the chosen project', async ({
  page,
  server,
}) => {
  await startAt(page, 'supervisor', `${monitor}/Customer/Customer`)
  await shown(page).getByRole('button', { name: '全部/全部' }).click()
  const picker = dialog(page, '选择项目')
  await picker.getByRole('textbox').fill('银行')
  await picker.getByRole('option', { name: '维保项目-江南银行自助设备维保' }).click()
  await expect(picker.getByRole('tab', { selected: true })).toHaveText('维保项目')
  await tap(picker, '确定')

  await page.getByRole('tab', { name: '今日上门' }).click()
  await tap(await openCount(page, countButton(shown(page), '计划上门单'), '计划上门单'), '关闭')
  await page.getByRole('tab', { name: '历史数据' }).click()
  server.fail('cuswgdList', { code: 1, msg: '服务繁忙' }, 1)
  const opened = countButton(shown(page), '已开单')
  await opened.click()
  await says(page, '服务繁忙')
  await button(page, '重试').click()
  // openCount would not do here: it taps and expects the filled list at once, while this list is
  // first refused and needs a retry.
  await expectOrders(dialog(page, '已开单'), await numberIn(opened))
  expect(sent(server, 'cuswgdList').at(-1)).toMatchObject({
    projectType: '1',
    projectId: '2102',
    kanbanType: 'history1Count',
  })
})

test('a reason cell lists the orders that it counted, also after a search', async ({
  page,
  server,
}) => {
  await startAt(page, 'supervisor', `${monitor}/weiDuanDan/weiGuanDanKanBan`)
  const count = (label: string) => countButton(shown(page), label)
  const reasonCell = shown(page).getByRole('row', { name: '未跟单' }).getByRole('button').first()
  const lastList = () => sent(server, 'queryUnClosedIncList').at(-1)

  await tap(await openCount(page, count('未分配'), '未分配'), '关闭')
  await tap(await openCount(page, count('今天'), '今天'), '关闭')
  await tap(await openCount(page, reasonCell, '未跟单'), '关闭')
  // The choices add up: the request for the reason cell still carries the scopes of the two counts
  // tapped before it.
  expect(lastList()).toMatchObject({
    incScope: 'appointUnAssignedTotal',
    incAppointScope: 'appointCountOfToday',
    incSupervisorScope: '0_dayOf3',
  })

  await choose(page, '项目')
  const picker = dialog(page, '选择项目')
  await tap(picker, '确定')
  await says(page, '请选择项目')
  await picker.getByRole('tab', { name: '维保项目' }).click()
  await picker.getByRole('option', { name: '全部' }).click()
  await tap(picker, '确定')
  await shown(page).getByRole('button', { name: '展开' }).click()
  await choose(page, '预约超期', '是')
  await button(page, '搜索').click()
  await expect(count('已预约')).toHaveAttribute('aria-current', 'true')
  await tap(await openCount(page, reasonCell, '未跟单'), '关闭')
  // The search has dropped those scopes. Choosing 全部 under a type sends the type with an empty
  // projectIds.
  expect(lastList()).toMatchObject({
    incScope: 'incTotal',
    incAppointScope: '',
    projectType: '1',
    projectIds: '',
    izAppointOverdue: '1',
  })

  await button(page, '重置').click()
  await button(page, '搜索').click()
  // Without its count, the cell begins with a digit too.
  await expect(count('3-7天')).toHaveText(/^\s*\d+\s*3-7天/)
  // numberIn waits only for a leading digit, so the bare label 3-7天 would be read as a count of 3.
  await openCount(page, count('3-7天'), '3天后')
  expect(lastList()).toMatchObject({ projectType: '', izAppointOverdue: '' })
})

test("the unclosed totals add up to their tab's count and never show another tab's", async ({
  page,
  server,
}) => {
  await startAt(page, 'supervisor', `${monitor}/weiDuanDan/weiDuanDanTotal`)
  const total = page.getByRole('row', { name: '总计' }).getByRole('cell').last()
  const tab = (name: string) => page.getByRole('tab', { name })
  await expect(tab('报修')).toHaveText(`报修${await numberIn(total)}`)
  server.fail('getRegionalCount', { status: 502 }, 1)
  await tab('巡检').click()
  // After the failed load the row has to go, or the 报修 total would stand under the 巡检 tab.
  await expect(total).toHaveCount(0)
  await button(page, '重试').click()
  await expect(tab('巡检')).toHaveText(`巡检${await numberIn(total)}`)
})

test('the grab statistics unfold day by day and lead to the orders', async ({ page }) => {
  await startAt(page, 'supervisor', `${monitor}/qiangDanCount/qiangDanCount`)
  const days = shown(page).locator('article')
  const more = shown(page).getByRole('button', { name: '显示更多日期' })
  // The days grow from 1 to 7 to 14; the tap at 14 adds none and brings the notice checked next.
  for (const count of [1, 7, 14]) {
    await expect(days).toHaveCount(count)
    await more.click()
  }
  await expect(shown(page)).toContainText('暂无更多数据')

  const grabbed = days.nth(2).getByRole('button', { name: '成功' })
  const count = await numberIn(grabbed.locator('b'))
  await grabbed.click()
  await expectOrders(shown(page), count)
  await expect(shown(page).getByText('抢单成功')).toHaveCount(count)
  await button(page, '返回').click()
  // Coming back keeps the unfolded days instead of starting again with one.
  await expect(days).toHaveCount(14)
})
