/*
 * Sends special fees for a work order through the downstream and the upstream form, and has a
 * reviewer decide on them in a second browser. `openForm`, `fill` and `submit` cover the usual
 * path, and the request log and the order's stored `fees` show the outcome. The amount picks the
 * route: 30 is approved at once and leads on to the upstream form, while 350 waits for approval.
 * When an answer is lost, the page consults the fee history to decide whether it may go on, send
 * again or must ask.
 */
import type { Page } from '@playwright/test'
import {
  expect,
  fillSignIn,
  openPage,
  otherBrowser,
  sent,
  signIn,
  startAt,
  test,
} from '../support/app'
import { addPhoto, answer, asks, button, choose, says, shown } from '../support/screen'

const detail = 'pages/module/workorder/detail'

/**
 * The exact match matters, as 特费申请 is also part of the menu entry 上游特费申请.
 */
async function openForm(page: Page, entry: string) {
  await shown(page).getByRole('button', { name: '更多' }).click()
  await shown(page).getByText(entry, { exact: true }).click()
}

/**
 * Leaves the approver alone: the downstream form already has one, while on the upstream form the
 * caller must choose one before submitting.
 */
async function fill(page: Page, amount: string) {
  await choose(page, '申请类型', '搬运费')
  await shown(page).getByLabel('申请金额(元)').fill(amount)
  await shown(page).getByLabel('申请原因').fill('货梯停用，100% 人工搬运')
  await addPhoto(page)
}

/**
 * Meant for submissions that end in a dialog. Those stopped by a short notice, such as a wrong
 * amount, tap 提交 directly.
 */
async function submit(page: Page, notice: string) {
  await button(page, '提交').click()
  await asks(page, notice)
  await answer(page)
}

const photos = (page: Page) => shown(page).getByRole('button', { name: /^IMG_1/ })

test('a fee is applied for, refused, resubmitted and approved', async ({ page, server }) => {
  await startAt(page, 'applicant', detail, { id: { id: '30170' } })
  await openForm(page, '特费申请')
  // The thousands separator makes this amount invalid, so it must be refused before anything is
  // sent.
  await fill(page, '12,500')
  await expect(page.getByText('单件 30 公斤以上')).toBeVisible()
  await button(page, '提交').click()
  await says(page, '请输入正确金额数')
  await shown(page).getByLabel('申请金额(元)').fill('350.50')
  // The double click must lead to one request: the comparison below fails if the log has a second
  // entry. It also expects 350.50 to be sent as 350.5.
  await button(page, '提交').dblclick()
  await asks(page, '当前单据特殊费用申请成功！')
  await answer(page)
  await expect(page).toHaveURL(/workorder\/detail/)
  expect(sent(server, 'QW_API_INC_AP_SPEC_EX')).toMatchObject([
    { type: '8', applyAmount: '350.5', approvePerson: 'coordinator', applyTypeText: '搬运费' },
  ])

  // A separate browser keeps the applicant and the coordinator signed in side by side.
  const reviewer = await otherBrowser(page)
  await startAt(reviewer, 'coordinator', 'pages/module/workerQuYu/guanDan-teFei-shenHe/gongPage')
  const card = shown(reviewer).getByRole('article').filter({ hasText: 'GD2600170' })
  await reviewer.getByRole('tab', { name: '特费待审核' }).click()
  await card.getByRole('button', { name: '审核' }).click()
  await expect(reviewer.getByLabel('确认金额')).toHaveValue('350.5')
  await expect(reviewer.getByRole('img', { name: '附件1' })).toBeVisible()
  // The field starts out of view, so a refusal without an opinion has to scroll to it as well as
  // show the notice.
  await expect(reviewer.getByLabel('审批意见')).not.toBeInViewport()
  await button(reviewer, '拒绝').click()
  await says(reviewer, '请输入审批意见')
  await expect(reviewer.getByLabel('审批意见')).toBeInViewport()
  await reviewer.getByLabel('审批意见').fill('金额过高')
  // Rejects the decision once. The typed opinion must survive, so that the next tap can send it
  // without retyping.
  server.fail('approvalSpecialCost', { code: 500, msg: '系统繁忙' }, 1)
  await button(reviewer, '拒绝').click()
  await says(reviewer, '系统繁忙')
  await expect(reviewer.getByLabel('审批意见')).toHaveValue('金额过高')
  await button(reviewer, '拒绝').click()
  await expect(reviewer).toHaveURL(/gongPage/)
  await expect(card).toHaveCount(0)

  await signIn(page, 'applicant')
  await page.getByText(/^异常/).click()
  const exception = shown(page).getByRole('article').filter({ hasText: 'GD2600170' })
  await exception.getByRole('button', { name: '去处理' }).click()
  await expect(page.getByText('驳回原因：金额过高')).toBeVisible()
  // The refused application comes back with its photo, so the applicant changes only the amount.
  await expect(photos(page)).toHaveCount(1)
  await page.getByText('历史 1').click()
  await expect(shown(page).getByText('审批不通过')).toBeVisible()
  await page.goBack()
  await shown(page).getByLabel('申请金额(元)').fill('200')
  await submit(page, '当前单据特殊费用申请成功！')
  // The form was opened from the home page this time, so it closes to there and not to the order.
  await expect(page).toHaveURL(/home\/home/)
  await expect(exception).toHaveCount(0)

  await reviewer.reload()
  await reviewer.getByRole('tab', { name: '特费待审核' }).click()
  await card.getByRole('button', { name: '审核' }).click()
  await reviewer.getByLabel('确认金额').fill('180')
  await reviewer.getByLabel('审批意见').fill('按 180 元结算')
  // The history shows the decision, so the page closes without the answer.
  server.fail('approvalSpecialCost', 'lose')
  await button(reviewer, '同意').click()
  await expect(reviewer).toHaveURL(/gongPage/)
  // A single entry means that the resubmission reused the refused fee instead of adding another.
  // The applied 200 stays beside the confirmed 180.
  expect(server.world.incidents.find('30170').fees).toMatchObject([
    { status: 'approved', amount: 200, confirmedAmount: 180, fileIds: [expect.any(String)] },
  ])
})

test('a fee that is approved at once prefills the upstream form', async ({ page, server }) => {
  // Lets the real request through and blanks fields of its reply. The upstream form must then know
  // the type and the project from the page itself, as the values 8 and 2101 expected below show.
  await page.route('**/apSpecEx', async (route) => {
    const json = (await (await route.fetch()).json()) as { data: object }
    Object.assign(json.data, { type: null, incidentId: null, activityId: null, projectId: null })
    await route.fulfill({ json })
  })
  await startAt(page, 'applicant', detail, { id: { id: '30170' } })
  await openForm(page, '特费申请')
  await fill(page, '30')
  await submit(page, '当前审核通过！')

  await expect(page).toHaveURL(/shangYouApSpecEx/)
  await expect(shown(page).getByLabel('申请原因')).toHaveValue('货梯停用，100% 人工搬运')
  await expect(photos(page)).toHaveCount(1)
  await shown(page).getByText('历史 0').click()
  await expect(page.getByText('没有更多数据了')).toBeVisible()
  await page.goBack()
  // Everything except the approver was carried over, so that is the one thing the form still
  // demands.
  await button(page, '提交').click()
  await says(page, '请选择审批人')
  await choose(page, '选择审批人员', '何国强(supervisor)')
  await submit(page, '当前单据特殊费用申请成功！')
  await expect(page).toHaveURL(/workorder\/detail/)

  // Both forms stay below the detail page as they were sent, and can't be sent again.
  for (const form of [/shangYouApSpecEx/, /apSpecEx\/apSpecEx/]) {
    await page.goBack()
    await expect(page).toHaveURL(form)
    await expect(shown(page).getByLabel('申请金额(元)')).toHaveValue('30')
    await expect(button(page, '提交')).toBeDisabled()
  }

  const [downstream] = server.world.incidents.find('30170').fees
  // `applyFile` must hold the ids stored with the downstream fee: the photo is passed on by
  // reference, not uploaded anew.
  expect(sent(server, 'apSpecExUp')).toMatchObject([
    {
      type: '8',
      applyType: '2',
      applyAmount: '30',
      applyFile: downstream?.fileIds.join(),
      approvePerson: 'supervisor',
      isBack: '0',
      whetherUpstreamSpecialApproval: '0',
    },
  ])
  expect(sent(server, 'getApprovalUserList')).toMatchObject([{ projectId: '2101' }])
})

test('an approval that comes after the user has gone back prefills the upstream form too', async ({
  page,
  server,
}) => {
  await startAt(page, 'applicant', detail, { id: { id: '30170' } })
  await openForm(page, '特费申请')
  await fill(page, '30')
  // The two-second delay leaves time to go back first, so the approval arrives when the form is no
  // longer on the screen.
  server.fail('QW_API_INC_AP_SPEC_EX', { late: 2000 }, 1)
  await button(page, '提交').click()
  await page.goBack()
  await asks(page, '当前审核通过！')
  await answer(page)
  await openForm(page, '上游特费申请')
  await expect(shown(page).getByLabel('申请金额(元)')).toHaveValue('30')
  await expect(photos(page)).toHaveCount(1)
  await choose(page, '选择审批人员', '何国强(supervisor)')
  await submit(page, '当前单据特殊费用申请成功！')
  // Opened from the menu, the form sends type 11, whereas the one reached directly after an
  // approval sends 8. Both use `applyType` 2.
  expect(sent(server, 'apSpecExUp')).toMatchObject([{ type: '11', applyType: '2' }])

  // A reload doesn't offer the sent application again.
  await page.goBack()
  await page.reload()
  await expect(shown(page)).toContainText('当前单据特殊费用申请成功！')
  await expect(button(page, '提交')).toHaveCount(0)
})

test('below the page that follows an upstream fee, the order shows its present step', async ({
  page,
  server,
}) => {
  await startAt(page, 'applicant', detail, { id: { id: '30170' } })
  await openForm(page, '上游特费申请')
  await fill(page, '30')
  await choose(page, '选择审批人员', '何国强(supervisor)')
  await button(page, '提交').click()
  await asks(page, '当前单据特殊费用申请成功！')
  // Meanwhile the order changes, and the detail page that opens now is the first to see it.
  server.world.incidents.find('30170').hangUp = {
    reason: '等待备件',
    begin: new Date(),
    until: '',
  }
  await answer(page)
  await expect(button(page, '解挂')).toBeVisible()
  await page.goBack()
  await expect(page).toHaveURL(/shangYouApSpecEx/)
  // Arrives at the older detail page, which was loaded before the order was suspended. It has to
  // catch up with the change rather than show its former step.
  await page.goBack()
  await expect(page).toHaveURL(/workorder\/detail/)
  await expect(button(page, '解挂')).toBeVisible()
})

test('the upstream form returns after an expired login, when opened from the menu', async ({
  page,
  server,
}) => {
  await startAt(page, 'applicant', detail, { id: { id: '30170' } })
  await openForm(page, '特费申请')
  await fill(page, '30')
  // The history shows that the fee was approved, so the form goes on without the answer.
  server.fail('QW_API_INC_AP_SPEC_EX', 'lose')
  await submit(page, '当前审核通过！')
  await expect(page).toHaveURL(/shangYouApSpecEx/)
  await choose(page, '选择审批人员', '何国强(supervisor)')
  // The code is 1 and not 401, so the expired login has to be recognised by its message.
  server.fail('apSpecExUp', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '提交').click()
  await expect(page).toHaveURL(/login/)
  await fillSignIn(page, 'applicant')

  await openPage(page, detail, { id: { id: '30170' } })
  await openForm(page, '上游特费申请')
  await expect(photos(page)).toHaveCount(1)
  // Neither the amount nor the approver is entered again after the sign-in; the request below
  // proves that both were kept.
  await submit(page, '当前单据特殊费用申请成功！')
  expect(sent(server, 'apSpecExUp').at(-1)).toMatchObject({
    applyAmount: '30',
    approvePerson: 'supervisor',
  })
})

test('after a lost answer, a fee is sent again only if it is missing or the user agrees', async ({
  page,
  server,
}) => {
  await startAt(page, 'applicant', detail, { id: { id: '30170' } })
  await openForm(page, '特费申请')
  await fill(page, '350')
  server.fail('QW_API_INC_AP_SPEC_EX', { status: 502 }, 1)
  await button(page, '提交').click()
  await says(page, '网络请求失败')

  // The history has shown that nothing was stored, so this attempt asks nothing.
  server.fail('QW_API_INC_AP_SPEC_EX', 'lose')
  // Now the history can't be read either, so the page doesn't know whether the fee was stored. The
  // next attempt must therefore ask, and declining must send nothing.
  server.fail('QW_API_INC_PRE_specialFeeApplied', 'drop')
  await button(page, '提交').click()
  await says(page, '数据异常')
  const posts = sent(server, 'QW_API_INC_AP_SPEC_EX').length
  await button(page, '提交').click()
  await asks(page, '上次提交可能已成功，是否再次提交？')
  await answer(page, '取消')
  expect(sent(server, 'QW_API_INC_AP_SPEC_EX')).toHaveLength(posts)
})

test('a reopened form keeps what was typed, and follows the default approver', async ({
  page,
  server,
}) => {
  await startAt(page, 'applicant', detail, { id: { id: '30170' } })
  await openForm(page, '特费申请')
  await fill(page, '350')
  await page.goBack()
  // Changes the default approver between the two openings. The typed amount must come from the
  // kept form, but the approver from the new reply.
  await page.route('**/apSpecExPage', async (route) => {
    const json = (await (await route.fetch()).json()) as { data: object }
    Object.assign(json.data, { defaultApproverId: 'supervisor', defaultApproverName: '何国强' })
    await route.fulfill({ json })
  })
  await openForm(page, '特费申请')
  await submit(page, '当前单据特殊费用申请成功！')
  expect(sent(server, 'QW_API_INC_AP_SPEC_EX')).toMatchObject([
    { applyAmount: '350', approvePerson: 'supervisor' },
  ])
})

test('photos of an abandoned upstream form do not appear on another order', async ({ page }) => {
  await startAt(page, 'applicant', detail, { id: { id: '30170' } })
  await openForm(page, '特费申请')
  await fill(page, '30')
  await submit(page, '当前审核通过！')
  await expect(page).toHaveURL(/shangYouApSpecEx/)
  await expect(photos(page)).toHaveCount(1)

  // The first upstream form was left unsent with its photo. The form of order 30171 must start
  // empty, so kept input has to be tied to its order.
  await openPage(page, detail, { id: { id: '30171' } })
  await openForm(page, '上游特费申请')
  await expect(shown(page).getByLabel('申请金额(元)')).toHaveValue('')
  await expect(photos(page)).toHaveCount(0)
})

test('a form that fails to load can be retried, and warns without approvers', async ({
  page,
  server,
}) => {
  // Set before the form opens and good for one request, so 重试 gets a real reply. For this order it
  // names no approver, which leads to the warning.
  server.fail('QW_API_INC_PRE_AP_SPEC_CONFIG', { code: 500, msg: '' }, 1)
  await startAt(page, 'applicant', detail, { id: { id: '30173' } })
  await openForm(page, '特费申请')
  await says(page, '数据获取错误')
  await button(page, '重试').click()
  await says(page, '未配置审核人，请联系区域协调')
  await expect(page.getByText('请选择特殊费用审批人员')).toBeVisible()
})
