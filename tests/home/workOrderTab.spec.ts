/*
 * Exercises the work-order tab: loading by pull and by scrolling, searching, sorting, and what is
 * kept or refreshed when the user leaves and returns. Most tests go through openTab and then act
 * on the selected list. Many of them set up a race or a failure on the server first and check that
 * late, failed or repeated answers leave the right orders on screen. The expected numbers follow
 * from the starting data, with eight orders under 待接单 and lists that load ten at a time.
 */
import type { Page } from '@playwright/test'
import { expect, openPage, signIn, test } from '../support/app'
import { barItem, button, pullDown, says, shown, tab } from '../support/screen'

/** The work-order tab: the user's own orders in three lists. */

const detail = 'pages/module/workorder/detail'
/** The cards of the selected list. */
const cards = (page: Page) => shown(page).getByRole('tabpanel').locator('article:visible')

/**
 * Waits for the eight cards, so a test that follows doesn't act while the first load is still
 * running.
 */
async function openTab(page: Page) {
  await signIn(page)
  await barItem(page, '工单').click()
  await expect(cards(page)).toHaveCount(8)
}

/**
 * The keys of fields are the placeholders of the inputs, so a caller names each field by the text
 * the user sees in it.
 */
async function search(page: Page, fields: Record<string, string>) {
  await shown(page).getByRole('button', { name: '搜索', exact: true }).click()
  for (const [name, text] of Object.entries(fields)) await page.getByPlaceholder(name).fill(text)
  await page.getByRole('button', { name: '立即搜索' }).click()
}

test('an empty list fills when it is pulled down', async ({ page, server }) => {
  const { list } = server.world.incidents
  // Empties the server's own array in place and keeps the orders. A new array would leave the
  // server with the old one.
  const orders = list.splice(0)
  await signIn(page)
  await barItem(page, '工单').click()
  // The orders come back after the empty notice is seen; otherwise the first load might already
  // find them and the pull would prove nothing.
  await expect(shown(page).getByText('下拉可刷新').first()).toBeVisible()
  list.push(...orders)
  // Well below the notice.
  await pullDown(page, 560)
  await expect(cards(page)).toHaveCount(8)
})

test('a search filters all lists, and closing its chip clears it', async ({ page }) => {
  await openTab(page)
  // The name ends in a space, which the chip shows without and which doesn't keep the search from
  // finding orders.
  await search(page, { 按项目查询: '银行', 按客户姓名查询: '何文静 ' })
  await expect(shown(page).getByText('搜索条件：银行,何文静')).toBeVisible()
  // No waiting order matches, but two under 服务中 do, so the one search has reached a list that was
  // not selected.
  await expect(cards(page)).toHaveCount(0)
  await tab(page, '服务中').click()
  await expect(cards(page)).toHaveText([/GD2600012/, /GD2600022/])
  await shown(page).getByRole('button', { name: '清除搜索条件' }).click()
  await expect(tab(page, '待接单')).toHaveText('待接单8')
  await expect(shown(page).getByText('搜索条件')).toHaveCount(0)
})

test('a late answer doesn’t bring back an older search', async ({ page, server }) => {
  await openTab(page)
  // Just three answers are late. The requests of the first search use them up, and the second
  // search is answered sooner.
  server.fail('v2getIncList', { late: 1000 }, 3)
  await search(page, { 按工单号查询: 'GD2600002' })
  await search(page, { 按工单号查询: 'GD2600003' })
  await expect(cards(page)).toHaveText([/GD2600003/])
  // By now the answers held for 1000 ms have arrived, so the second look would show the older
  // search if it had won.
  await page.waitForTimeout(1200)
  await expect(cards(page)).toHaveText([/GD2600003/])
  await expect(tab(page, '待接单')).toHaveText('待接单1')
})

test('search text that was typed but not submitted does not filter later pages', async ({
  page,
  server,
}) => {
  await openTab(page)
  await tab(page, '服务中').click()
  await expect(cards(page)).toHaveCount(10)
  await shown(page).getByRole('button', { name: '搜索', exact: true }).click()
  // Typed, then closed without 立即搜索. If this text reached the requests for later pages, the list
  // could not grow to 26.
  await page.getByPlaceholder('按项目查询').fill('银行')
  await page.getByRole('button', { name: '关闭' }).click()

  // The next page fails until heal is called, and the ten loaded cards stay with an offer to try
  // again.
  server.fail('v2getIncList', 'drop')
  await cards(page).last().scrollIntoViewIfNeeded()
  const again = shown(page).getByRole('button', { name: '加载失败，点击重试' })
  await expect(again).toBeVisible()
  server.heal('v2getIncList')
  await again.click()
  await expect(cards(page)).toHaveCount(20)
  await cards(page).last().scrollIntoViewIfNeeded()
  await expect(cards(page)).toHaveCount(26)
  const codes = await cards(page).locator('strong').allInnerTexts()
  // A set drops duplicates, so 26 different codes mean that the retry and the paging repeated no
  // order.
  expect(new Set(codes).size).toBe(26)
})

test('a list goes on after a reload that failed while its end was in view', async ({ page }) => {
  await openTab(page)
  await tab(page, '服务中').click()
  await expect(cards(page)).toHaveCount(10)
  // Replaced by the promise's resolver at once; calling it later lets the held request fail at a
  // chosen moment.
  let fail = () => {}
  const failed = new Promise<void>((resolve) => (fail = resolve))
  let isAsked = false
  await page.route(
    /getIncList/,
    async (route) => {
      isAsked = true
      await failed
      await route.fulfill({ json: { code: 500, msg: '服务繁忙' } })
    },
    { times: 1 },
  )
  // One pull may not be taken up as a gesture, so it is repeated until the reload has reached the
  // route.
  await expect(async () => {
    await pullDown(page, 400)
    expect(isAsked).toBe(true)
  }).toPass()
  // The end comes into view while the reload is pending. Nobody scrolls after the failure, so the
  // list has to load its second page by itself. The route applies once, so that request is
  // answered normally.
  await cards(page).last().scrollIntoViewIfNeeded()
  fail()
  await expect(cards(page)).toHaveCount(20)
})

test('sorting reorders the current list at once, and the others when they are shown', async ({
  page,
  server,
}) => {
  await openTab(page)
  // Turns each list request into its type and sort, such as "1 kdsjdx", so that a sequence of
  // requests can be compared in one go.
  const asked = () =>
    server.requests
      .filter(({ key }) => key === 'v2getIncList')
      .map(({ body }) => body as { type: string; sort: string })
      .map(({ type, sort }) => `${type} ${sort}`)
  const before = asked().length
  const byReport = shown(page).getByRole('button', { name: '开单时间' })
  await byReport.click()
  await byReport.click()
  await expect(cards(page).first()).toContainText('GD2600004')
  await shown(page).getByRole('button', { name: '上门时间' }).click()
  await expect(cards(page).first()).toContainText('GD2600005')
  await tab(page, '已完成').click()
  await expect(cards(page).first()).toContainText('GD2600039')
  await tab(page, '待接单').click()
  await expect(cards(page).first()).toContainText('GD2600005')
  // Three presses reload the selected list 1, and list 3 follows when it is opened. Going back to
  // 待接单 adds no fifth request, as that list is already sorted, and list 2 is absent because it was
  // not shown.
  expect(asked().slice(before)).toEqual(['1 kdsjdx', '1 kdsjzx', '1 smsjdx', '3 smsjdx'])
})

test('the tab keeps its state across tab switches', async ({ page, server }) => {
  await openTab(page)
  await tab(page, '服务中').click()
  // The tenth card brings the second page, so both the extra cards and the scroll position are
  // there to be lost.
  await cards(page).nth(9).scrollIntoViewIfNeeded()
  await expect(cards(page)).toHaveCount(20)
  const place = () => cards(page).nth(9).boundingBox()
  const before = await place()
  await barItem(page, '首页').click()
  await expect(tab(page, '今日待办')).toBeVisible()

  // Changes made in the meantime are shown too.
  const { list } = server.world.incidents
  // Removes one waiting order on the server, so 8 must become 7 although 服务中 is the selected list.
  list.splice(0, 1)
  await barItem(page, '工单').click()
  await expect(tab(page, '待接单')).toHaveText('待接单7')
  await expect(barItem(page, '工单').locator('span')).toHaveText('33')
  await expect(cards(page)).toHaveCount(20)
  // Measured after the counts have changed, so the refresh can't move the card afterwards
  // unnoticed by coming late.
  expect(await place()).toEqual(before)
})

test('a finished order can be viewed, and a secrecy notice can be opened', async ({ page }) => {
  await openTab(page)
  await shown(page).getByRole('button', { name: '保密设备' }).click()
  const notice = page.getByRole('dialog', { name: '保密设备工单' })
  await notice.getByRole('button', { name: '我已知晓' }).click()
  await expect(notice).toBeHidden()
  await tab(page, '已完成').click()
  await expect(cards(page).first()).toContainText('查看')
  await cards(page).first().click()
  await expect(page).toHaveURL(/workorder\/detail\?id=/)
})

test('the list shows a change to one order after a look at another', async ({ page, server }) => {
  // Set before the tab is opened, so that the list first loads the order as suspended and has
  // something outdated to correct.
  server.world.incidents.find('30012').hangUp = { reason: '等待备件', begin: new Date(), until: '' }
  await openTab(page)
  await tab(page, '服务中').click()
  const card = cards(page).filter({ hasText: 'GD2600012' })
  await expect(card).toContainText('挂起时间')
  // The schedule lies between the list and the details, so after 解挂 the user goes back to it and
  // not to the list.
  await openPage(page, 'pages/module/schedule/schedule')
  await openPage(page, detail, { id: { id: '30012' } })
  await button(page, '解挂').click()
  await says(page, '此工单已自动解挂')
  await page.goBack()
  await expect(page).toHaveURL(/schedule/)
  // The order viewed last is a different one. Refreshing just that one on return would leave
  // GD2600012 with its old 挂起时间.
  await openPage(page, detail, { id: { id: '30013' } })
  await expect(shown(page)).toContainText('GD2600013')
  await page.goBack()
  await page.goBack()
  // The card must be there before its text is checked for what is missing.
  await expect(card).toBeVisible()
  await expect(card).not.toContainText('挂起时间')
})

test('the list shows that a reminder has been answered', async ({ page }) => {
  await openTab(page)
  await tab(page, '服务中').click()
  const card = cards(page).filter({ hasText: '催单未读' }).first()
  // Remember the code: card is found by 催单未读, so once the reminder is answered that locator no
  // longer matches this order.
  const code = await card.locator('strong').innerText()
  await card.click()
  await button(page, '回复').click()
  await page.getByPlaceholder('请输入回复内容').fill('今天上门')
  await button(page, '提交').click()
  await says(page, '提交成功')
  await expect(page).toHaveURL(/workorder\/detail/)
  await page.goBack()
  await expect(cards(page).filter({ hasText: code })).toContainText('催单已读')
})
