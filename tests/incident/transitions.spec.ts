/*
 * Tests the actions that move an order to another step, state or person, and the ratings that go
 * with some steps. The four simple entries share one table and one test body; transfer and ratings
 * have tests of their own. Most tests first let a post fail, then repeat it, and compare the form,
 * the requests sent and the order in the server's `world`. That shows both that no input is lost
 * and that nothing is carried out twice.
 */
import type { Page } from '@playwright/test'
import { currentOf, enter } from '../../backend/areas/incident/records'
import { ordersOf } from '../../backend/areas/parts/lines'
import { expect, fillSignIn, openPage, sent, signIn, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { pickMore } from '../support/order'
import { answer, asks, button, choose, says, shown } from '../support/screen'

/** The entries of the "more" menu that move an order, and the two evaluations. */

test.use({ permissions: ['geolocation'], geolocation: { latitude: 31.19, longitude: 121.43 } })

const detail = 'pages/module/workorder/detail'
const detailUrl = /workorder\/detail/
const homeUrl = /tabBar\/home/

/**
 * Goes through the detail page and its menu, as some entries ask a question or refuse before their
 * own page opens. The caller has to answer that dialog.
 */
async function openEntry(page: Page, id: string, entry: string, username = 'senior') {
  await signIn(page, username)
  await openPage(page, detail, { id: { id } })
  await pickMore(page, entry)
}

/**
 * Percent sign, ampersand and spaces would be damaged by a missing or doubled URL encoding, and
 * the tests expect this text back unchanged.
 */
const text = '客户 100% 确认过 & 同意'

/**
 * `question` is set where the form asks before posting, `choice` where a reason must be picked
 * from a list. `body` holds the fields special to the entry, and `ends` tells where page and order
 * must be afterwards, with `hangDowns` as the number of extra posts expected.
 */
const transitions = [
  {
    entry: '拒单',
    id: '30130',
    key: 'QW_API_INC_REFUSE' as const,
    incomplete: '请填写拒单原因',
    question: '请确认是否拒绝当前工单?',
    notice: '当前单据拒绝成功！',
    body: { type: '1', describe: text },
    ends: { url: homeUrl, state: 'pool', step: '接单', hangDowns: 0 },
  },
  {
    entry: '撤单',
    id: '30131',
    key: 'QW_API_INC_CANCEL' as const,
    choice: ['撤单原因', '重复报修'],
    incomplete: '请选择撤单原因',
    question: '请确认是否撤销当前工单?',
    notice: '当前单据撤销成功！',
    body: { cause: '重复报修', describe: text },
    ends: { url: homeUrl, state: 'cancelled', step: '预约客户', hangDowns: 1 },
  },
  {
    entry: '退回上一步',
    id: '30132',
    key: 'QW_API_INC_PRE_STEP' as const,
    choice: ['回退原因', '操作失误'],
    incomplete: '请选择回退原因',
    notice: '当前单据退回上一步成功！',
    body: { rollbackReason: text, returnReasonSelected: '操作失误' },
    ends: { url: detailUrl, state: 'live', step: '上门出发', hangDowns: 1, button: '上门出发' },
  },
  {
    entry: '重新预约',
    id: '30133',
    key: 'QW_API_INC_AGAIN_APPOINTMENT' as const,
    incomplete: '请填写原因',
    notice: '当前单据重新预约成功！',
    body: { changeAppointmentReason: text },
    ends: { url: detailUrl, state: 'live', step: '预约客户', hangDowns: 1, button: '下一步' },
  },
]

for (const { entry, id, key, choice, incomplete, question, notice, body, ends } of transitions) {
  test(`${entry} keeps its text through a refusal, and then moves the order`, async ({
    page,
    server,
  }) => {
    const incident = server.world.incidents.find(id)
    // Kept from before the move, because the event and the post must name the record that the
    // order was leaving, and `currentOf` gives another one later.
    const stay = currentOf(incident)
    await openEntry(page, id, entry)
    // The entries without a question of their own are confirmed in the menu.
    if (!question) await answer(page)
    // Submitted while empty, to see the message for the missing input before anything is filled
    // in.
    await button(page, '提交').click()
    await says(page, incomplete)
    if (choice) await choose(page, choice[0]!, choice[1]!)
    await shown(page).locator('textarea').fill(text)

    // The empty message makes the page fall back to its own text, which is checked below.
    server.fail(key, { code: 1, msg: '' }, 1)
    // The first round meets the refusal, the second succeeds. The form is not filled in again
    // between them, so the second post proves that the input was kept.
    for (const isRefused of [true, false]) {
      await button(page, '提交').click()
      if (question) await asks(page, question).then(() => answer(page))
      if (isRefused) await says(page, '保存失败，请联系管理员')
    }
    await asks(page, notice)
    await answer(page)

    await expect(page).toHaveURL(ends.url)
    if (ends.button) await expect(button(page, ends.button)).toBeVisible()
    expect([incident.state, currentOf(incident).step.name]).toEqual([ends.state, ends.step])
    // One event although the form was submitted twice: the refused post left no trace.
    expect(incident.events).toMatchObject([{ user: 'senior', text, record: { id: stay.id } }])
    expect(sent(server, 'QW_API_INC_saveHangdown')).toHaveLength(ends.hangDowns)
    // The last post is the accepted one. `toEqual` also rejects additional fields.
    expect(sent(server, key).at(-1)).toEqual({
      sign: expect.any(String),
      incidentId: id,
      currentActivityId: stay.step.id,
      activityId: stay.id,
      ...body,
    })
  })
}

test('going back during a step back shows the new step once the post has ended', async ({
  page,
}) => {
  await openEntry(page, '30132', '退回上一步')
  await answer(page)
  await choose(page, '回退原因', '操作失误')
  const release = await holdBack(page, 'prevStep')
  await button(page, '提交').click()
  // The detail page reloads on return, and still finds the old step.
  await Promise.all([page.waitForResponse(/inc\/detail/), page.goBack()])
  release()
  await asks(page, '当前单据退回上一步成功！')
  await answer(page)
  await expect(button(page, '上门出发')).toBeVisible()
})

test('going back during a refusal ends on the list, without the order', async ({ page }) => {
  await openEntry(page, '30130', '拒单')
  await shown(page).locator('textarea').fill(text)
  const release = await holdBack(page, 'refuseInc')
  await button(page, '提交').click()
  await answer(page)
  await page.goBack()
  await expect(page).toHaveURL(detailUrl)
  // Released only after the detail page is back, so the answer reaches an app that has already
  // left the form.
  release()
  await asks(page, '当前单据拒绝成功！')
  await answer(page)
  await expect(page).toHaveURL(homeUrl)
})

test('a quick note stays open when somebody else has moved the order', async ({ page, server }) => {
  await openEntry(page, '30132', '随手记')
  await shown(page).getByText('请选择类型').click()
  await page.getByRole('option').first().click()
  await shown(page).locator('textarea').fill(text)
  const incident = server.world.incidents.find('30132')
  // Enters the same step once more, which gives the order a new current record while its step
  // keeps its name.
  enter(incident, currentOf(incident).step, 'senior')
  server.fail('QW_API_INC_SERVICE_LOG', { status: 502 })
  await button(page, '保存').click()
  await answer(page)
  await says(page, '网络请求失败')
  // The order's record no longer matches the one the note was started on, so after a failed post
  // the app can't tell whether its own post caused the change. It says so and keeps the text.
  await button(page, '保存').click()
  await answer(page)
  await asks(page, '上次提交可能已成功')
  await expect(shown(page).locator('textarea')).toHaveValue(text)
})

test('an order that awaits a part cannot be cancelled', async ({ page }) => {
  await openEntry(page, '30135', '撤单')
  await asks(page, '工单有未处理的备件，不能撤单')
  await answer(page)
  await expect(page).toHaveURL(detailUrl)
})

test('a transfer hands the order and its signed parts to a colleague', async ({ page, server }) => {
  const { world } = server
  server.fail('QW_API_INC_INTER_FORWARD_PAGE', { code: 1, msg: '系统繁忙' }, 1)
  await openEntry(page, '30134', '转派')
  await says(page, '系统繁忙')
  // The failed load must offer a retry and not be mistaken for a station without colleagues, which
  // is reported in a dialog.
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  await button(page, '重试').click()
  await expect(shown(page).locator('.part')).toHaveText([/条码:SN260134/, /条码:无/])
  await button(page, '确认').click()
  await says(page, '请选择转派人')

  await shown(page).getByText('选择人员').click()
  const picker = page.getByRole('dialog', { name: '请选择转派人员' })
  await picker.getByText('陈志远(engineer)').click()
  await picker.getByRole('button', { name: '确认' }).click()
  await expect(picker).toBeHidden()

  // The session ends at the moment of confirming. After the new login the chosen colleague must
  // still be there.
  server.fail('forwardIncTask2', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '确认').click()
  await expect(page).toHaveURL(/login/)
  await fillSignIn(page, 'senior')
  await openPage(page, detail, { id: { id: '30134' } })
  await pickMore(page, '转派')
  await expect(shown(page).getByText('陈志远(engineer)')).toBeVisible()

  // A barcode changes while the page is open: the refusal brings the new one.
  const incident = world.incidents.find('30134')
  incident.partLines[0]!.barcode = 'SN-NEW'
  await button(page, '确认').click()
  await says(page, '备件信息已变化')
  await expect(shown(page).locator('.part').first()).toContainText('条码:SN-NEW')
  await button(page, '确认').click()
  await asks(page, '当前单据转派成功！')
  await answer(page)
  await expect(page).toHaveURL(homeUrl)

  expect(incident.handler).toBe('engineer')
  // The handler's name alone would not show that the colleague also finds the order in the list.
  expect(ordersOf({ world, user: world.accounts.find('engineer')! })).toContain(incident)
  expect(sent(server, 'forwardIncTask2').at(-1)).toMatchObject({ actionType: '3', signedCount: 2 })
})

test('an engineer who is alone at a station cannot transfer', async ({ page }) => {
  await openEntry(page, '30139', '转派', 'luohao')
  await asks(page, '当前站内无人员可转派！')
  await answer(page)
  await expect(page).toHaveURL(detailUrl)
})

/**
 * Positions count from 0, so two stars means the radio at position 1.
 */
const rate = (page: Page, caption: string, stars: number) =>
  page
    .getByRole('radiogroup', { name: caption })
    .getByRole('radio')
    .nth(stars - 1)
    .click()

test('a rating is posted once although its step fails, and the next rating leads to the closing', async ({
  page,
  server,
}) => {
  await startAt(page, 'evaluator', detail, { id: { id: '30137' } })
  await button(page, '下一步').click()
  await rate(page, '技术难度', 2)
  await rate(page, '人员专业度', 5)
  await rate(page, '接单意愿', 4)
  server.fail('doEvaluate', { code: 1, msg: '评价服务异常', errorCode: 'E1' }, 1)
  await button(page, '提交').click()
  await says(page, '评价服务异常')
  // The rating comes first and the step follows only once it is accepted.
  expect(sent(server, 'QW_API_INC_NEXT_STEP')).toEqual([])

  server.fail('QW_API_INC_NEXT_STEP', { status: 502 }, 1)
  await button(page, '提交').click()
  await says(page, '网络请求失败')
  // The reopened page remembers the accepted rating.
  await page.goBack()
  await button(page, '下一步').click()
  // Five stars show as five checked radios, not as one.
  await expect(
    page.getByRole('radiogroup', { name: '人员专业度' }).getByRole('radio', { checked: true }),
  ).toHaveCount(5)
  await button(page, '提交').click()
  await asks(page, '是否确认操作?')
  await answer(page)
  // The refused rating and the accepted one. The submit after reopening sent only the step.
  expect(sent(server, 'doEvaluate')).toHaveLength(2)
  const people = { userId: 'evaluator', engineerUserId: 'fangyi', coordinateUserId: 'evaluator' }
  expect(sent(server, 'doEvaluate').at(-1)).toMatchObject({
    ...people,
    type: '1',
    label: '',
    technicalDifficulty: '2',
    timeLength: '0',
    coordinateDegree: '',
    professionalDegree: '5',
    receivingOrderAspiration: '4',
  })

  await button(page, '关单').click()
  await rate(page, '抢单工程师配合度', 3)
  await page.getByPlaceholder('请输入评价内容').fill('响应及时')
  // A refusal because the order is already rated counts as done, so the page goes on to the
  // closing form.
  server.fail('doEvaluate', { code: 1, msg: '该工单已评价' }, 1)
  await button(page, '提交').click()
  await choose(page, '关单原因', '维修完成')
  expect(sent(server, 'doEvaluate').at(-1)).toMatchObject({
    ...people,
    type: '2',
    label: '响应及时',
    coordinateDegree: '3',
    professionalDegree: '',
    receivingOrderAspiration: '',
  })
  await button(page, '保存').click()
  await answer(page)
  await asks(page, '当前单据关闭成功！')
  expect(server.world.incidents.find('30137').state).toBe('closed')
})

test('a rating whose answer was lost need not be repeated for the step to follow', async ({
  page,
  server,
}) => {
  await startAt(page, 'evaluator', detail, { id: { id: '30137' } })
  await button(page, '下一步').click()
  await rate(page, '技术难度', 2)
  // The rating is sent but its answer does not arrive, so the app can't know whether it was
  // accepted.
  server.fail('doEvaluate', 'lose')
  await button(page, '提交').click()
  await says(page, '加载失败')
  expect(sent(server, 'QW_API_INC_NEXT_STEP')).toEqual([])
  await button(page, '提交').click()
  await asks(page, '是否再次提交？')
  // Declining to send the rating again does not stop the process: the step is offered next, and
  // the count at the end stays at one.
  await answer(page, '取消')
  await asks(page, '是否确认操作?')
  await answer(page)
  await expect(button(page, '关单')).toBeVisible()
  expect(sent(server, 'doEvaluate')).toHaveLength(1)
})
