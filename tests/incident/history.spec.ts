/*
 * Drives an order's detail page and the log pages in a browser, then checks the screen and the
 * requests that reached the test server. The first two tests start as `senior`; the last opens the
 * shared log before any sign-in and again after one. Failures are armed with server.fail before
 * the press or page load that meets them. The headings in `sections` apply to both logs, and the
 * signed-in log has one more in front of them.
 */
import type { Page } from '@playwright/test'
import { expect, openPage, sent, signIn, startAt, test } from '../support/app'
import { pickMore } from '../support/order'
import { answer, asks, button, choose, says, shown } from '../support/screen'

/** Notes, urges and the two processing logs. */

const detail = 'pages/module/workorder/detail'
const sharedLog = 'pages/module/workorder/logs/shareLogs'
const sections = [
  '随手记',
  '催单记录',
  '改派单记录',
  '特殊金额审批',
  '工单信息修改记录',
  '异常状态处理',
]

const section = (page: Page, name: string) =>
  shown(page).locator('section', { has: page.getByRole('heading', { name }) })

test('a note appears in the log, and the order is not reloaded for it', async ({
  page,
  server,
}) => {
  await startAt(page, 'senior', detail, { id: { id: '30133' } })
  // The log is loaded to its end before the note exists, so the later check passes only if a
  // second visit brings fresh entries.
  await shown(page).getByText('处理日志').click()
  await expect(page.getByText('没有更多数据了')).toBeVisible()
  await page.goBack()

  await pickMore(page, '随手记')
  await choose(page, '类型', '现场情况')
  await page.getByPlaceholder('请输入内容').fill('货梯停运，需走楼梯')
  await button(page, '保存').click()
  await asks(page, '请确认是否提交当前工单随手记?')
  await answer(page)
  await asks(page, '当前单据随手记成功！')
  await answer(page)

  await shown(page).getByText('处理日志').click()
  await expect(section(page, '随手记')).toContainText(
    '创建环节：上门出发类型：现场情况内容：货梯停运，需走楼梯创建人：许立峰(senior)',
  )
  // Counts the requests since the start: neither the way back from the log nor the save may have
  // fetched the order a second time.
  expect(sent(server, 'workDetail')).toHaveLength(1)
})

test('replies appear under their urges, and the log keeps an ended hang-up', async ({
  page,
  server,
}) => {
  await startAt(page, 'senior', detail, { id: { id: '30136' } })
  await page.getByText('查看全部').click()
  const urges = shown(page).getByRole('article')
  await expect(urges).toHaveText([/客户着急/, /询问进度/])
  await button(page, '排序').click()
  // The array form checks the order as well as the number. After this, last() means the urge that
  // was listed first before.
  await expect(urges).toHaveText([/询问进度/, /客户着急/])

  await urges.last().getByRole('button', { name: '回复' }).click()
  await expect(shown(page)).toContainText('服务内容：住院部腕带打印机反复脱机')
  await button(page, '提交').click()
  await says(page, '请输入回复内容')
  await page.getByPlaceholder('请输入回复内容').fill('已优先安排')
  // A second submission would add a second list item, and the one-element array below would no
  // longer match.
  await button(page, '提交').dblclick()
  await expect(urges.last().getByRole('listitem')).toHaveText([/许立峰: 已优先安排/])

  const box = shown(page).locator('textarea')
  await urges.last().getByRole('listitem').getByRole('button', { name: '回复' }).click()
  await urges.first().getByRole('listitem').getByRole('button', { name: '回复' }).click()
  await expect(box).toHaveValue('@许立峰：')
  await box.fill('@许立峰：改为三点')
  server.fail('reminderIncident', { code: 1, msg: '回复过于频繁' }, 1)
  await button(page, '提交').click()
  await says(page, '回复过于频繁')
  await button(page, '提交').click()
  await expect(urges.first().getByRole('listitem')).toHaveText([/下午四点/, /改为三点/])
  await expect(box).toHaveCount(0)

  await page.goBack()
  await button(page, '解挂').click()
  await says(page, '此工单已自动解挂')
  await shown(page).getByText('处理日志').click()
  await expect(shown(page).locator('section h2')).toHaveText(['工单预派单记录', ...sections])
  await expect(section(page, '异常状态处理').getByText('解挂时间：')).toHaveCount(2)
  await expect(section(page, '改派单记录')).toContainText('转派给许立峰(senior)创建人：赵磊')
})

test('the shared log opens signed out, and never sends a login token', async ({ page, server }) => {
  const query = { id: { incidentId: '30136' } }
  await openPage(page, sharedLog, query)
  await expect(shown(page).locator('section h2')).toHaveText(sections)
  await expect(section(page, '异常状态处理')).toContainText('解挂状态：未解挂')
  const receipt = section(page, '特殊金额审批').getByRole('img')
  await receipt.scrollIntoViewIfNeeded()
  // An image that is broken or still loading has a natural width of 0, so its presence in the page
  // alone proves nothing.
  await expect(receipt).not.toHaveJSProperty('naturalWidth', 0)

  await signIn(page)
  server.fail('QW_API_incLogV2', { code: 1, msg: '' }, 1)
  await openPage(page, sharedLog, query)
  await says(page, '数据获取错误')
  const asked = server.requests.filter(({ key }) => key === 'QW_API_incLogV2')
  // One load before and one after signing in give two undefined headers; an extra or absent
  // request would fail here too.
  expect(asked.map(({ headers }) => headers.authorization)).toEqual([undefined, undefined])
})
