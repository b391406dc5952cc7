/*
 * Checks what a user can and cannot do while an answer is outstanding. `server.fail` delays or
 * stalls an answer, and `holdBack` keeps it until `release` is called. Tests about long waits
 * install `page.clock` before the app starts, so seconds and hours pass without real waiting.
 */
import { setVisible } from '../exams/paper'
import { expect, openPage, sent, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { openOrder } from '../support/order'
import { answer, button, says, shown } from '../support/screen'

test('from the tap until the answer, a form takes no input, but can be left', async ({
  page,
  server,
}) => {
  await openOrder(page, '30011')
  const notes = page.getByLabel('沟通记录')
  await notes.fill('已联系')
  server.fail('QW_API_INC_TEMP_SAVE', { late: 4000 })
  await button(page, '暂存').click()
  await expect(notes).not.toBeFocused()
  // `force` skips Playwright's check for covering elements, so the click goes to whatever lies at
  // that place, as a finger would.
  await notes.click({ force: true })
  await page.keyboard.type('，改约明天')
  await expect(notes).toHaveValue('已联系')

  await button(page, '返回').click()
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30013' } })
  await button(page, '挂起').click()
  // The save of the first order is still running, yet this other form already takes input. The
  // message about the save appears here later.
  await page.getByLabel('备注').click()
  await page.keyboard.type('客户开会')
  await expect(page.getByLabel('备注')).toHaveValue('客户开会')
  await says(page, '暂存成功')
  expect(JSON.stringify(sent(server, 'QW_API_INC_TEMP_SAVE'))).not.toContain('改约明天')
})

test('a tap waits ten seconds for a read, and covers only its own page', async ({
  page,
  server,
}) => {
  await page.clock.install()
  await startAt(page, 'engineer', 'pages/tabBar/my/my')
  await button(page, '地址管理').click()
  const edit = button(page, '编辑').first()
  await edit.click()
  // Set while the edit page is open, so the list stalls when it loads again on return, and the
  // next tap has to wait for it.
  server.fail('getShouHuoAddressList', 'stall')
  await button(page, '返回').click()
  const waiting = page.getByRole('status').filter({ hasText: '加载中...' })

  await edit.click()
  await expect(waiting).toBeVisible()
  await page.clock.runFor(9000)
  await expect(waiting).toBeVisible()
  // Together with the 9 seconds before, this makes 11 and passes the limit of ten.
  await page.clock.runFor(2000)
  await says(page, '加载失败')
  await expect(waiting).toBeHidden()

  await edit.click()
  await expect(waiting).toBeVisible()
  await button(page, '返回').click()
  await expect(waiting).toBeHidden()
  // Works only if the abandoned wait no longer covers the page before.
  await button(page, '地址管理').click()
})

test('a tap waits for an answer that comes late, since the next tap would only ask anew', async ({
  page,
}) => {
  await page.clock.install()
  const release = await holdBack(page, 'app/v2/inc/getIncBillWin')
  await startAt(page, 'station', 'pages/module/workorder/detail', { id: { id: '30104' } })
  await button(page, '接单').click()
  await answer(page)
  const waiting = page.getByRole('status').filter({ hasText: '加载中...' })
  await expect(waiting).toBeVisible()
  // Twice the limit for a read, and the wait must still not be given up.
  await page.clock.runFor(20_000)
  await expect(waiting).toBeVisible()
  release()
  await expect(shown(page).getByRole('dialog', { name: '结算费用预览' })).toBeVisible()
})

test('what loads again after a rest keeps nobody waiting', async ({ page, server }) => {
  await page.clock.install()
  await startAt(page, 'engineer', 'pages/module/task/jobDetail', { taskDetailId: '301' })
  await page.getByPlaceholder('点击填写回执').fill('已重新拍摄')
  const loads = () => sent(server, 'QW_API_TaskCenter_MymessageDetail').length
  const before = loads()
  server.fail('QW_API_TaskCenter_MymessageDetail', 'stall')
  await setVisible(page, false)
  // Two hours pass while the page is hidden, so it loads again when it is shown, and that request
  // stalls.
  await page.clock.setSystemTime(Date.now() + 2 * 3_600_000)
  await setVisible(page, true)
  await expect.poll(loads).toBeGreaterThan(before)
  // The complaint about the attachment proves that the tap reached the form although the request
  // is still open.
  await button(page, '提交').click({ timeout: 10_000 })
  await says(page, '请上传附件')
})
