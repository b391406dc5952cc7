/*
 * Plays a coordinator's working day on the city board and the to-do list: assigning, accepting,
 * reviewing and following up orders, then changing the backup person and phone of a region. Tests
 * begin on the board or directly on one list of the to-do page, act through dialogs, and check the
 * screen, the requests that sent returns or the records in server.world. Several first put an
 * order into the needed state behind the page's back. Held, failing and lost answers test what the
 * page does with old or uncertain data, and each is arranged before the tap that it concerns.
 */
import type { Page } from '@playwright/test'
import { connect } from '../../backend/testClient'
import { newModelRefuse } from '../../src/data/incident/stage/endpoints'
import { expect, fillSignIn, openPage, sent, signIn, startAt, test } from '../support/app'
import { take } from '../support/order'
import { answer, asks, button, choose, says, shown } from '../support/screen'
import { card, countButton, dialog, hold, monitor, numberIn, openCount, tap } from './boards'

const board = `${monitor}/Regionalkanban/Regionalkanban`
const toDo = `${monitor}/Regionalkanban/Myagent`
/**
 * Parameters that open the to-do page directly on its 分配 list. Other tests pass their own pair,
 * such as 接单 with 0 or 改约确认 with 2.
 */
const toAssign = { param: { name: '分配', value: 3 } }
const rows = (page: Page) => shown(page).locator('article')

test('a refused order is assigned to another engineer, who finds it', async ({ page, server }) => {
  // The refusal goes directly to the backend before the page opens, so the list already holds the
  // refused order and the wizard can show its reason as 其他(车辆故障).
  await connect(server).call(newModelRefuse, { incidentId: '30006', refuseReason: '车辆故障' })
  // Skips the home tab, whose reminder of parts to return would cover the list.
  await startAt(page, 'coordinator', toDo, toAssign)
  await tap(rows(page).filter({ hasText: 'GD2600006' }), '分配')
  const wizard = dialog(page, '工单分配')
  const mark = (name: string) => wizard.getByRole('radio', { name }).click()
  await expect(wizard).toContainText('其他(车辆故障)')
  // No station is marked yet, so the step must be refused with a message.
  await tap(wizard, '下一步')
  await says(page, '请选择网点')

  // An engineer of another station is marked on the way; the marked station still counts.
  await mark('上海浦东服务站')
  await tap(wizard, '下一步')
  await tap(wizard, '返回上一步')
  await tap(wizard, '选择工程师')
  await mark('赵磊')
  await tap(wizard, '选择网点')
  await mark('上海浦东服务站')
  await tap(wizard, '下一步')
  await mark('唐磊')
  await tap(wizard, '返回上一步')
  await tap(wizard, '下一步')
  // Given an array, toHaveText also checks the number and order of the radios, so 赵磊 from the
  // other station may no longer be listed.
  await expect(wizard.getByRole('radio')).toHaveText([/胡军/, /唐磊/])
  await mark('胡军')
  // The empty search is refused and must leave the mark on 胡军 alone, as the assignment below
  // relies on it.
  await tap(wizard, '搜索')
  await says(page, '搜索不能为空')

  await tap(wizard, '确认分配')
  await says(page, '请选择分配原因')
  await choose(page, '分配原因', '其他')
  await wizard.getByPlaceholder('请填写分配原因').fill('就近安排')
  await tap(wizard, '确认分配')
  await expect(wizard).toContainText(/GD2600006\s*工单分配完成/)
  // With an array, toMatchObject compares the length too. One entry proves that the earlier tap
  // without a reason sent nothing. The id of the refusal only has to be non-empty.
  expect(sent(server, 'assignIncTask')).toMatchObject([
    {
      stationId: '102',
      receivePerson: 'fieldtech',
      redistributionReason: '8',
      redistributionDescription: '就近安排',
      refuseReasonId: expect.stringMatching(/./),
    },
  ])
  await tap(wizard, '返回工单')
  await expect(page).toHaveURL(/home\/home/)

  // fieldtech is the receivePerson of the request above, so the order has to show up on that
  // engineer's own home page.
  await signIn(page, 'fieldtech')
  await expect(shown(page).getByText('GD2600006')).toBeVisible()
})

test('a freelancer found by the exact search gets the order with its income', async ({
  page,
  server,
}) => {
  await startAt(page, 'coordinator', board)
  const list = await openCount(page, countButton(card(page, '我的待办'), '分配'), '分配')
  await tap(list.locator('article', { hasText: 'GD2600038' }), '分配')
  const wizard = dialog(page, '工单分配')
  await wizard.getByRole('switch', { name: '不限站点' }).click()
  // 生成自结 has to be on after the other switch was tapped, without a tap of its own.
  await expect(wizard.getByRole('switch', { name: '生成自结' })).toBeChecked()
  await tap(wizard, '选择工程师')
  await wizard.getByPlaceholder('请准确输入工程师姓名或账号').fill('方毅')
  await tap(wizard, '搜索')
  await expect(wizard.getByRole('radio')).toHaveCount(1)
  await wizard.getByRole('radio').click()

  const income = wizard.getByLabel('预计收入：')
  // A negative income is refused on confirming, and the field is emptied rather than left with the
  // wrong amount.
  await income.fill('-88')
  await tap(wizard, '确认分配')
  await says(page, '不能输入负数')
  await expect(income).toHaveValue('')
  await income.fill('88')
  // The cost follows from the income without a further tap: 88 × 1.075 = 94.6, shown with three
  // decimals.
  await expect(wizard.getByLabel('预计成本：')).toHaveValue('94.600')
  await tap(wizard, '确认分配')
  await expect(wizard).toContainText('工单分配完成')
  // No station was chosen in this test, so 109 has to come from the engineer who was found. The
  // single entry also shows that the negative income was never sent.
  expect(sent(server, 'assignIncTask')).toMatchObject([
    { stationId: '109', receivePerson: 'fangyi', orderPrice: '88', orderType: '1' },
  ])
})

test('a switch or a search in the second wizard step lists engineers of other stations', async ({
  page,
  server,
}) => {
  await startAt(page, 'coordinator', toDo, toAssign)
  await tap(rows(page).filter({ hasText: 'GD2600038' }), '分配')
  const wizard = dialog(page, '工单分配')
  await wizard.getByRole('radio', { name: '上海浦东服务站' }).click()
  await tap(wizard, '下一步')
  // One character is enough here, unlike in the exact search. 赵磊 belongs to another station than
  // the one marked, so the search has to reach beyond it.
  await wizard.getByPlaceholder('请输入工程师姓名或账号').fill('赵')
  await tap(wizard, '搜索')
  await expect(wizard.getByRole('radio', { name: '赵磊' })).toBeVisible()

  await tap(wizard, '返回上一步')
  await tap(wizard, '下一步')
  await wizard.getByRole('switch', { name: '无需自结' }).click()
  await wizard.getByRole('radio', { name: '方毅' }).click()
  // One request for each way of filling the list: entering the step asks for station 102, the
  // search for no station, entering it again for 102, and the switch for no station once more.
  expect(sent(server, 'searchEngineer')).toMatchObject(
    ['102', '', '102', ''].map((stationId) => ({ stationId, isAccurateSearch: '0' })),
  )
  await wizard.getByLabel('预计收入：').fill('88')
  await tap(wizard, '确认分配')
  await expect(wizard).toContainText('工单分配完成')
  // The marked station was 102, but the engineer's own station is the one that gets sent.
  expect(sent(server, 'assignIncTask')).toMatchObject([{ stationId: '109' }])
})

test('an assignment without an answer counts as done once the order has left the to-do list', async ({
  page,
  server,
}) => {
  await startAt(page, 'coordinator', toDo, toAssign)
  await tap(rows(page).filter({ hasText: 'GD2600038' }), '分配')
  const wizard = dialog(page, '工单分配')
  await wizard.getByRole('radio', { name: '上海浦东服务站' }).click()
  await tap(wizard, '下一步')
  await wizard.getByRole('radio', { name: '胡军' }).click()

  // This failure leaves the order unassigned and still in the to-do list, so the page has to
  // report an error and keep the wizard open for another try.
  server.fail('assignIncTask', { status: 502 }, 1)
  await tap(wizard, '确认分配')
  await says(page, '网络错误')
  // This time the assignment takes effect and only its answer is lost. The page finds the order
  // gone from the list and reports success.
  server.fail('assignIncTask', 'lose', 1)
  await tap(wizard, '确认分配')
  await expect(wizard).toContainText(/GD2600038\s*工单分配完成/)
  // One request for each tap: the page must not send the assignment again by itself to find out
  // what happened.
  expect(sent(server, 'assignIncTask')).toHaveLength(2)
})

test("the wizard's entries outlive an expired login, but not a cancel", async ({
  page,
  server,
}) => {
  await connect(server).call(newModelRefuse, { incidentId: '30006', refuseReason: '车辆故障' })
  // Without parts to return, the home tab shows no reminder after the sign-in.
  server.world.incidents.find('30045').partLines = []
  await startAt(page, 'coordinator', toDo, toAssign)
  const openWizard = () => tap(rows(page).filter({ hasText: 'GD2600006' }), '分配')
  const wizard = dialog(page, '工单分配')
  const description = wizard.getByPlaceholder('请填写分配原因')
  await openWizard()
  await choose(page, '分配原因', '其他')
  await description.fill('就近安排')
  await wizard.getByRole('switch', { name: '无需自结' }).click()
  // The reason, its description and the switch take up room in the dialog, yet the first radio has
  // to stay within view.
  await expect(wizard.getByRole('radio').first(), 'the list stays in sight').toBeInViewport()

  // The page has to treat this message as an expired login. The sign-in form then appears without
  // any navigation by the test, so it only needs to be filled.
  server.fail('searchEngineer', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await tap(wizard, '选择工程师')
  await fillSignIn(page, 'coordinator')
  await openPage(page, toDo, toAssign)
  await openWizard()
  // The text has survived the sign-in and the reopening of both page and wizard.
  await expect(description).toHaveValue('就近安排')
  await tap(wizard, '取消')
  await openWizard()
  // After a cancel the wizard starts afresh: the prompt for a reason is back, where 其他 had been
  // chosen.
  await expect(wizard).toContainText('请选择重新分配原因')
})

test("a coordinator accepts an order on its engineer's behalf", async ({ page, server }) => {
  await startAt(page, 'coordinator', toDo, { param: { name: '接单', value: 0 } })
  await shown(page).getByRole('textbox').fill('GD2600001')
  await button(page, '搜索').click()
  await expect(rows(page)).toHaveCount(1)
  await tap(rows(page), '代接单')
  await take(page, '接单')
  await button(page, '返回').click()
  // The search for GD2600001 still applies after the return, and the accepted order has left this
  // list, so nothing remains.
  await expect(shown(page)).toContainText('暂无数据')
  // The order must belong to its engineer, not to the coordinator who tapped the button.
  expect(server.world.incidents.find('30001')).toMatchObject({
    engineer: 'engineer',
    handler: 'engineer',
  })
})

test('a visit to an order keeps the place in the list', async ({ page }) => {
  await startAt(page, 'coordinator', toDo, { param: { name: '接单', value: 0 } })
  // Further rows load while scrolling, so the last row changes. The short timeouts end a stale try
  // quickly, and toPass repeats both steps until the end of the list is announced.
  await expect(async () => {
    await rows(page).last().scrollIntoViewIfNeeded({ timeout: 1000 })
    await expect(shown(page)).toContainText('没有更多数据了', { timeout: 500 })
  }).toPass()
  const last = await rows(page).last().getByRole('heading').innerText()
  await tap(rows(page).last(), '详情')
  // Registered before the tap, because an answer that came earlier would be missed. The place is
  // checked only after the reload, which is what could move it.
  const reloaded = page.waitForResponse(/getIncList/)
  await button(page, '返回').click()
  await (await reloaded).finished()
  await expect(rows(page).filter({ hasText: last })).toBeInViewport()
})

test('the city board counts anew once an order from its lists was accepted', async ({ page }) => {
  await startAt(page, 'coordinator', board)
  const waiting = countButton(card(page, '我的待办'), '接单')
  const list = await openCount(page, waiting, '接单')
  const before = await numberIn(waiting)
  await tap(list.locator('article', { hasText: 'GD2600001' }), '代接单')
  await take(page, '接单')
  await button(page, '返回').click()
  // With 5 orders waiting before, the button must now start with 4. The \D keeps 40 from passing.
  await expect(waiting).toHaveText(new RegExp(`^\\s*${before - 1}\\D`))
})

test('an appointment that was just reviewed is not opened again from the old list', async ({
  page,
}) => {
  await startAt(page, 'coordinator', toDo, { param: { name: '改约确认', value: 2 } })
  const review = (order: string) => tap(rows(page).filter({ hasText: order }), /^代?改约确认$/)
  // allInnerTexts does not wait for rows, so without this line it could return an empty list and
  // leave both codes empty.
  await expect(rows(page).first()).toBeVisible()
  const [reviewed = '', other = ''] = (await rows(page).allInnerTexts()).map(
    (text) => text.match(/GD\d+/)?.[0],
  )
  await review(reviewed)
  await page.getByLabel('审核意见').fill('时间太晚')
  // The old list has loaded by now, so this holds back only the reload after the review. Until the
  // release, the reviewed order still stands in the list and can be tapped.
  const release = await hold(page, /getIncList/)
  await button(page, '拒绝').click()
  await expect(page).toHaveURL(/Myagent/)
  await review(reviewed)
  await says(page, '加载中...')
  await release()
  // The tap made during the reload is settled against the new list: the order is no longer up for
  // review, so a message appears instead of the review page.
  await says(page, '工单已更新，请核对后再操作')
  await review(other)
  await expect(page).toHaveURL(/gaiyuequerenpage/)
})

test('a follow-up keeps its text when refused, and never lands on another order', async ({
  page,
  server,
}) => {
  await startAt(page, 'coordinator', toDo, toAssign)
  // These are places in the list, looked up again at each use. The checks below rely on a
  // follow-up not changing the order of the rows.
  const [first, second] = [rows(page).nth(0), rows(page).nth(1)]
  // The anchors are needed because the name of the dialog 选择跟单原因 contains 跟单 as well.
  const followUp = dialog(page, /^跟单$/)
  const text = followUp.getByPlaceholder('请填写跟单内容')
  await tap(first, '跟单')
  await tap(followUp, '确定')
  await says(page, '请选择跟单原因')
  await choose(page, '跟单原因', '备件原因', '备件供应', '备件缺货')
  await tap(dialog(page, '选择跟单原因'), '确定')
  await choose(page, '下次跟单时间')
  await tap(dialog(page, '选择下次跟单时间'), '确定')
  await text.fill('已催仓库')

  server.fail('ocIncidentSave', { code: 1, msg: '服务繁忙' }, 1)
  await tap(followUp, '确定')
  await says(page, '服务繁忙')
  await expect(text).toHaveValue('已催仓库')

  // The save for the first order stays unanswered while its dialog is closed and opened again for
  // the second order.
  const release = await hold(page, /ocIncidentSave/)
  await tap(followUp, '确定')
  await tap(followUp, '取消')
  await tap(second, '跟单')
  await expect(text).toHaveValue('')
  await text.fill('另一单')
  await tap(followUp, '确定')
  await says(page, '请选择跟单原因')
  // The late answer may only update the first row. The form now open belongs to the second order
  // and must neither close nor lose its text.
  await release()
  await expect(first).toContainText('跟单(1)')
  await expect(second).not.toContainText('跟单(')
  await expect(text).toBeVisible()
  await expect(text).toHaveValue('另一单')
  // This is still the first order's request, since the second was refused for its missing reason
  // before anything was sent.
  expect(sent(server, 'ocIncidentSave').at(-1)).toMatchObject({
    reason: '211',
    context: '已催仓库',
    supervisorDate: expect.stringMatching(/^\d{4}\/\d\d\/\d\d \d\d:\d\d$/),
  })

  // When the answer is lost, the row shows that the follow-up was saved all the same.
  await choose(page, '跟单原因', '备件原因', '备件供应', '备件缺货')
  await tap(dialog(page, '选择跟单原因'), '确定')
  // fetch passes the request on to the server, which saves it, and abort then gives the page a
  // network error in place of the answer.
  await page.route(/ocIncidentSave/, async (route) => {
    await route.fetch()
    await route.abort()
  })
  await tap(followUp, '确定')
  await expect(second).toContainText('跟单(1)')
  await expect(text).toHaveValue('另一单')
  // Since the first attempt may have been saved, confirming again has to ask before it could
  // create a duplicate.
  await tap(followUp, '确定')
  await asks(page, '上次提交可能已成功')
})

test('the city board filters its counts, and its rows lead to the reviews', async ({
  page,
  server,
}) => {
  await startAt(page, 'coordinator', board)
  const late = countButton(card(page, '今日概况'), '工程师 未及时接单', 2)
  const list = await openCount(page, late, '未及时接单')
  expect(sent(server, 'getIncList')[0]).toMatchObject({ searchValue: '2', screenNumType: '1' })
  // The pattern covers 接单 and 代接单 alike, so this list must offer neither.
  await expect(list.getByRole('button', { name: /接单/ })).toHaveCount(0)
  // Only the beginning is fixed, because the label can carry a number, as in 跟单(1).
  await tap(list.locator('article').first(), /^跟单/)
  await tap(dialog(page, /^跟单$/), '取消')
  await tap(list, '关闭')

  const working = countButton(card(page, '其他'), '处理中')
  // The unfiltered count, kept to show that the filter lowers it and that a refresh brings it
  // back.
  const all = await numberIn(working)
  await shown(page).getByRole('button', { name: '项目名称' }).click()
  await page.getByRole('radio', { name: '江南银行' }).click()
  await tap(dialog(page, '选择项目'), '确定')
  await shown(page).getByRole('button', { name: '城市名称' }).click()
  // The first two levels both offer 上海市, so each option has to be sought in its own listbox.
  for (const level of [0, 1]) {
    await page.getByRole('listbox').nth(level).getByRole('option', { name: '上海市' }).click()
  }
  await page.getByRole('option', { name: '宝山区' }).click()
  await tap(dialog(page, '请选择城市'), '确定')
  await expect(shown(page)).toContainText('上海市/上海市/宝山区')
  await tap(await openCount(page, working, '处理中'), '关闭')
  expect(await numberIn(working)).toBeLessThan(all)
  expect(sent(server, 'getIncList').at(-1)).toMatchObject({ projectId: '2102', cityId: '310113' })
  // The refresh also clears the project and the city, so the count returns to its first value.
  await button(page, '刷新').click()
  await expect(working).toHaveText(new RegExp(`^\\s*${all}\\D`))
  // Without a filter the counts stay, so the indicator must show that they are reloading.
  const release = await hold(page, /getOtherCount/)
  await button(page, '刷新').click()
  await says(page, '加载中...')
  expect(await numberIn(working)).toBe(all)
  await release()

  // The list behind 特费审核 is titled only 审核, so tile and title are given separately. The title also
  // names the button in the rows, with or without 代 before it.
  for (const [tile, title, target] of [
    ['特费审核', '审核', /teShuJInFeiShenPiPage\?param=.*specialCostId/],
    ['改约确认', '改约确认', /gaiyuequerenpage\?param=.*isAppointment/],
  ] as const) {
    const waiting = await openCount(page, countButton(card(page, '我的待办'), tile), title)
    await tap(waiting.locator('article').first(), new RegExp(`^代?${title}$`))
    await expect(page).toHaveURL(target)
    await button(page, '返回').click()
  }
})

test('a coordinator of one region changes its backup person and its phone', async ({
  page,
  server,
}) => {
  await startAt(page, 'coordinator', board)
  await button(page, '授权').click()
  const sheet = dialog(page, '选择备份人')
  await tap(sheet, '确认')
  await says(page, '请选择备份人')
  await sheet.getByRole('textbox').fill('无此人')
  await tap(sheet, '搜索')
  await says(page, '没有找到匹配的记录')
  await sheet.getByRole('textbox').fill('许文婷')
  await tap(sheet, '搜索')
  await sheet.getByRole('radio', { name: '许文婷(dispatcher)' }).click()
  server.fail('upBackupUser', { code: 1, msg: '服务繁忙' }, 1)
  await tap(sheet, '确认')
  await says(page, '服务繁忙')
  // The refused save has kept the chosen person, so confirming once more is enough.
  await tap(sheet, '确认')
  await button(page, '取消').click()
  await asks(page, '当前备份人为: 许文婷,确定取消?')
  await answer(page)
  await expect(button(page, '授权')).toBeVisible()

  await button(page, '联系电话').click()
  const phone = dialog(page, '修改联系电话')
  // It has as many digits as the valid number below, so a check of the length alone would not
  // catch it.
  await phone.getByRole('textbox').fill('12912345678')
  await tap(phone, '确认')
  await says(page, '手机号码有误，请重填')
  await phone.getByRole('textbox').fill('13912345678')
  await tap(phone, '确认')
  await expect(card(page, '负责区域')).toContainText('13912345678')
})

test('each of several regions keeps its own phone until the server accepts', async ({
  page,
  server,
}) => {
  await startAt(page, 'dispatcher', board)
  await button(page, '更多').click()
  const [first, second] = [card(page, '江浙区'), card(page, '华北区')]
  await tap(first, '修改电话')
  await tap(second, '修改电话')
  // Read before the save, so that the first region gets a valid number that it can be recognised
  // by.
  const phoneOfSecond = await second.getByRole('textbox').inputValue()
  await first.getByRole('textbox').fill(phoneOfSecond)
  const release = await hold(page, /upResponsibleUserMobile/)
  await tap(first, '保存电话')
  // Only the region being saved is locked. The other one can still be edited and gets its own
  // message while the first answer is held.
  await expect(first.getByRole('textbox')).not.toBeEditable()
  await second.getByRole('textbox').fill('139')
  await tap(second, '保存电话')
  await says(page, '手机号码有误，请重填')
  await release()
  await expect(first).toContainText(phoneOfSecond)

  server.fail('upResponsibleUserMobile', { code: 1, msg: '服务繁忙' }, 1)
  await second.getByRole('textbox').fill('13912345678')
  await tap(second, '保存电话')
  await says(page, '服务繁忙')
  // After a refusal the field stays open with the new number, so nothing has to be typed again.
  await expect(second.getByRole('textbox')).toHaveValue('13912345678')

  await tap(first, '授权备份人')
  const sheet = dialog(page, '选择备份人')
  await tap(sheet, '确定')
  await says(page, '请输入并点击搜备份人')
  await sheet.getByRole('textbox').fill('coordinator')
  await tap(sheet, '搜索')
  // A click requires exactly one match, so the search for the account name must find a single
  // person.
  await sheet.getByRole('radio').click()
  await tap(sheet, '确定')
  await expect(first).toContainText(/备份人：\s*林晓燕/)
})
