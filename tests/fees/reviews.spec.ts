/*
 * Walks reviewers and applicants through the approval pages in a browser and compares what they
 * see with what the server received. The records come from `server.world` as live objects: a test
 * keeps a reference before the page acts, then either reads the effect of the approval from it or
 * changes it to play a second user. `sent` gives the request bodies by endpoint, so an assertion
 * covers the payload as well as the screen.
 */
import { setVisible } from '../exams/paper'
import { expect, openPage, sent, signIn, startAt, test } from '../support/app'
import { button, choose, says, shown } from '../support/screen'

const review = 'pages/module/workerQuYu/guanDan-teFei-shenHe/gaiyuequerenpage'

test('approving a changed appointment needs a class, approving a new one does not', async ({
  page,
  server,
}) => {
  // The gap in the pattern skips the applicant's second booking. The first is the change of an
  // agreed time, the third a new appointment, and both are read again after their review.
  const [change, , appointment] = server.world.bookings.filter(
    ({ applicant }) => applicant === 'applicant',
  )
  // The catalogue's empty list comes last, and must not replace that of the review.
  let release = () => {}
  await page.route('**/changeContractClassList*', async (route) => {
    // `release` does nothing until the catalogue is requested; the handler then swaps in the
    // resolver of this promise. The answer stays held until the test calls it.
    await new Promise<void>((resolve) => (release = resolve))
    await route.fulfill({ json: { code: 0, data: [] } })
  })
  await signIn(page, 'supervisor')
  await openPage(page, review, { param: { incidentId: '30175', isAppointment: '' } })
  // Seeing the time shows that the review has rendered, so the empty catalogue released next is
  // the later of the two answers.
  await expect(page.getByText('13:00~14:00')).toBeVisible()
  release()
  await page.getByLabel('审核意见').fill('已与客户核实')
  await button(page, '同意').click()
  await says(page, '请选择改约分类')
  await choose(page, '改约分类', '客户原因', '时间变更', '客户要求延期')
  await button(page, '确定').click()

  // The count of 1 spends the failure on the first tap, and the second tap goes through with the
  // same form.
  server.fail('appointmentApprovalAudit', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '同意').click()
  await says(page, '系统繁忙')
  await button(page, '同意').click()
  await expect(page).toHaveURL(/home\/home/)
  // Two approvals were sent, and the last is the accepted one. The first of the three chosen
  // levels goes out alone as the statistics type, while all three are joined with slashes for the
  // class name.
  expect(sent(server, 'appointmentApprovalAudit').at(-1)).toEqual({
    id: change?.id,
    changeContractStatisticsType: '客户原因',
    changeContractClass: '112',
    changeContractClassName: '客户原因/时间变更/客户要求延期',
    approvalStatus: '1',
    coordinationApprovalDescription: '已与客户核实',
  })
  // Approving the change copies the booked time to the incident.
  expect(change?.incident.visitTime).toEqual(change?.visitTime)

  await openPage(page, review, { param: { incidentId: '30177', isAppointment: 1 } })
  await expect(page.getByText('预约备注')).toBeVisible()
  await expect(page.getByText('改约分类')).toHaveCount(0)
  await button(page, '拒绝').click()
  await says(page, '请输入审核意见')
  await expect(page.getByLabel('审核意见')).toBeInViewport()
  await page.getByLabel('审核意见').fill('时间太晚')
  // The reload shows that the review no longer waits, so the page closes without the answer.
  server.fail('appointmentApprovalAudit', 'lose')
  await button(page, '拒绝').click()
  await expect(page).toHaveURL(/home\/home/)
  expect(appointment).toMatchObject({ status: 2, incident: { visitTime: undefined } })
})

test('a fee that changes during a rest is approved with its new amount and the typed opinion', async ({
  page,
  server,
}) => {
  const fee = server.world.incidents.find('30172').fees.at(-1)!
  // The clock is installed before the page opens, so that the page runs on the time that the test
  // moves later.
  await page.clock.install()
  await startAt(
    page,
    'coordinator',
    'pages/module/workerQuYu/guanDan-teFei-shenHe/teShuJInFeiShenPiPage',
    { param: { specialCostId: fee.id, incidentId: '30172' } },
  )
  const amount = page.getByLabel('确认金额')
  await amount.fill('180')
  await page.getByLabel('审批意见').fill('客户已确认')
  fee.amount = 120
  await setVisible(page, false)
  // Moves the time two hours on while the page is hidden, without firing timers; the reload has to
  // come from the return to view.
  await page.clock.setSystemTime(Date.now() + 2 * 3_600_000)
  await setVisible(page, true)
  // The typed 180 gives way to the new 120, but the opinion typed beside it must survive, as the
  // request below shows.
  await expect(amount).toHaveValue('120')
  await button(page, '同意').click()
  await expect
    .poll(() => sent(server, 'approvalSpecialCost'))
    .toMatchObject([{ engineerAmount: '120', approvalContent: '客户已确认' }])
})

test('the waiting lists lead to read-only pages', async ({ page }) => {
  await startAt(page, 'applicant', 'pages/tabBar/other/specialFee/waitSpecialCost')
  const cards = shown(page).getByRole('article')
  await expect(cards).toHaveCount(2)
  await cards.filter({ hasText: '¥ 200' }).getByRole('button', { name: '查看' }).click()
  await expect(page.getByText('急诊不能停机')).toBeVisible()
  await expect(shown(page).getByRole('textbox')).toHaveCount(0)
  await button(page, '历史特费').click()
  await expect(shown(page).getByText('申请金额', { exact: true })).toHaveCount(4)

  await openPage(page, 'pages/tabBar/other/waitAppointment')
  // `cards` is looked up anew on each use, so it now matches this page. The array demands exactly
  // two cards in this order.
  await expect(cards).toHaveText([/GD2600175.*\d \d\d:\d\d【审批人】林晓燕/, /GD2600176/])
  await cards.first().getByRole('button', { name: '查看' }).click()
  await expect(page).toHaveURL(/project-detail.*30175/)
})
