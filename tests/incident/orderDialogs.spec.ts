/*
 * Works through the dialogs for pre-dispatch, settlement, delivery, appointment, upgrade and
 * rejection in a browser. The tests act on the screen and compare messages, the requests listed by
 * sent and the records in server.world, which they also change to play the part of another user.
 * Timing is steered with holdBack, which keeps an answer waiting until its release is called, and
 * with server.fail, which loses, drops, delays or replaces answers. Both have to be set up before
 * the action that sends the request. The last test mounts components on a page of their own.
 */
import type { Page } from '@playwright/test'
import type { EndpointKey } from '../../backend/api'
import { currentOf } from '../../backend/areas/incident/records'
import { expect, fillSignIn, openPage, sent, signIn, startAt, test } from '../support/app'
import { showComponent } from '../support/component'
import { holdBack } from '../support/network'
import { answer, asks, button, choose, says, shown } from '../support/screen'

/* The dialogs of the detail screen, on the orders of the account `station`. */

const openOrder = (page: Page, id: string, path = 'detail') =>
  startAt(page, 'station', `pages/module/workorder/${path}`, { id: { id } })
/**
 * The name matches as a substring, so '改约' also fits '选择改约原因'. Tests that have both open use an
 * exact locator of their own.
 */
const dialog = (page: Page, name: string) => shown(page).getByRole('dialog', { name })
/**
 * The button name is exact, so '确认' can't hit '确认可接单'.
 */
const tap = (page: Page, within: string, name: string) =>
  dialog(page, within).getByRole('button', { name, exact: true }).click()
const saveDelivery = (page: Page) => shown(page).getByRole('button', { name: '暂存' })

async function pickRow(page: Page, sheet: string, row: string) {
  await dialog(page, sheet).getByRole('radio', { name: row }).click()
  await tap(page, sheet, '确认')
  // Waits for the sheet to go, so that the next press isn't made while it still covers the dialog
  // beneath.
  await expect(dialog(page, sheet)).toBeHidden()
}

test('a pre-dispatch is confirmed with an address picked before the default arrives', async ({
  page,
  server,
}) => {
  const release = await holdBack(page, 'getIsDefaultPartEngineerAddress')
  await openOrder(page, '30100')
  await button(page, '确认可接单').click()
  await expect(page.getByPlaceholder('请填写姓名')).toHaveValue('宋佳明')
  // The default address is still held back, so there is no recipient yet and the dialog has to
  // refuse.
  await tap(page, '确认可接单', '确认')
  await says(page, '请填写收件人姓名')

  await button(page, '选择出入证明').click()
  // The list masks the middle of the number, whereas the confirmation stored at the end holds it
  // in full.
  await expect(dialog(page, '选择出入证明')).toContainText('310104********0001')
  await pickRow(page, '选择出入证明', '赵磊')
  await button(page, '选择地址').click()
  await tap(page, '选择收货地址', '确认')
  await says(page, '请选择收货地址')
  await button(page, '新增地址').click()
  await expect(page).toHaveURL(/addAndEditAddress/)
  // Coming back from the address form must find the sheet still open, as the next step picks a row
  // in it.
  await page.goBack()
  await pickRow(page, '选择收货地址', '黄兴路')

  // The wait is registered before the release, or the answer could slip past. finished() then
  // holds the confirmation back until the whole default address has arrived and had its chance to
  // replace the picked one.
  const arrived = page.waitForResponse('**/getIsDefaultPartEngineerAddress')
  release()
  await (await arrived).finished()
  await tap(page, '确认可接单', '确认')
  await says(page, '提交成功')
  await expect(page).toHaveURL(/pages\/tabBar/)
  expect(server.world.incidents.find('30100').coordination).toMatchObject({
    allocation: 2,
    provideProveState: 2,
    providePartsState: 2,
    confirmation: {
      engineerName: '赵磊',
      engineerIdcard: '310104199101010001',
      county: '310110',
      receiveAddress: '黄兴路 1725 号备件中转仓',
    },
  })
})

test('a pre-dispatch is refused, and its reason outlives a failure', async ({ page, server }) => {
  await openOrder(page, '30101')
  await button(page, '拒单').click()
  await tap(page, '拒单', '确定')
  await says(page, '请填写拒单原因')
  await page.getByPlaceholder('请填写拒单原因').fill('当天已排满')
  server.fail('newModelRefuse', 'drop')
  await tap(page, '拒单', '确定')
  await says(page, '加载失败')
  server.heal('newModelRefuse')
  // The reason isn't typed again: the dialog must have stayed open with its text after the dropped
  // connection.
  await tap(page, '拒单', '确定')
  await expect(page).toHaveURL(/pages\/tabBar/)
  expect(sent(server, 'newModelRefuse').at(-1)).toMatchObject({ refuseReason: '当天已排满' })
  expect(server.world.incidents.find('30101').state).toBe('pool')
})

test('a double tap on the settlement preview moves an order one step', async ({ page, server }) => {
  // With this answer held back, both clicks of the later double tap fall into the time when the
  // first request is still pending.
  const release = await holdBack(page, 'saveIncBillLog')
  const order = server.world.incidents.find('30104')
  await openOrder(page, '30104')
  const preview = '工单 GD2600104 结算费用预览'
  // Ends at the settlement preview and not at the acceptance, so each caller decides what happens
  // to the preview.
  const accept = async () => {
    await button(page, '接单').click()
    await answer(page)
  }

  server.fail('getIncBillWin', { code: 500, msg: '' }, 1)
  await accept()
  await says(page, '获取结费信息失败')
  await accept()
  await expect(dialog(page, preview).getByLabel('上游结费')).toContainText('( ¥240 )')
  // Cancelling must leave nothing behind: the next accept shows the preview again, and the log
  // count below stays at one.
  await tap(page, preview, '取消')
  await accept()
  await dialog(page, preview).getByRole('button', { name: '确定' }).dblclick()
  release()
  await asks(page, '当前单据接单成功！')
  await answer(page)
  expect(sent(server, 'saveIncBillLog')).toHaveLength(1)
  expect(sent(server, 'QW_API_INC_NEXT_STEP')).toMatchObject([{ isOpenBmIncBillCompare: '1' }])
  // The order is the server's own record, so a second step would show here as a longer list.
  expect(order.records).toHaveLength(2)

  // The next action needs a new preview; retrying a failed action doesn't.
  server.fail('QW_API_INC_RETURN_TO_SOC', { code: 1, msg: '请稍后再试' }, 1)
  const returnToSoc = async () => {
    await shown(page).getByRole('button', { name: '更多' }).click()
    await page.getByRole('button', { name: '退回至CC' }).click()
    await answer(page)
  }
  await expect(page.getByText('沟通记录')).toBeVisible()
  await returnToSoc()
  await tap(page, preview, '确定')
  await says(page, '请稍后再试')
  await returnToSoc()
  await asks(page, '退回至SOC成功')
  expect(order.state).toBe('pool')
})

test('the status of a settlement decides how its preview ends', async ({ page, server }) => {
  // This is the object the server answers from, so a new status takes effect with the next press
  // of 关单, without reopening the order.
  const { settlement } = server.world.incidents.find('30109')
  const preview = '工单 GD2600109 结算费用预览'
  await openOrder(page, '30109')

  // With this status there is just a message. Status 2 opens the preview with its reasons but
  // locks 确定, and status 1 lets the user go on after one more question.
  settlement!.status = 'unavailable'
  await button(page, '关单').click()
  await says(page, '该项目未配置结费规则')

  settlement!.status = 2
  await button(page, '关单').click()
  await expect(dialog(page, preview)).toContainText('2. 上游价格表已过期；')
  await expect(dialog(page, preview).getByRole('button', { name: '确定' })).toBeDisabled()
  await tap(page, preview, '取消')

  settlement!.status = 1
  await button(page, '关单').click()
  await tap(page, preview, '确定')
  await asks(page, '是否要强制通过')
  await answer(page, '取消')
  expect(sent(server, 'saveIncBillLog')).toEqual([])
  // Declining the question left the preview open and sent nothing, so 确定 can be pressed again
  // without a new 关单.
  await tap(page, preview, '确定')
  await answer(page)
  await expect(page).toHaveURL(/sDetailPop\/resign/)
  await expect(shown(page).getByText('何国强').first()).toBeVisible()
})

test('an order closes only after its delivery record is saved', async ({ page, server }) => {
  await openOrder(page, '30110')
  await button(page, '关单').click()
  await says(page, '请维护交付信息并暂存')
  await saveDelivery(page).click()
  await says(page, '请输入服务站编号')

  await choose(page, '服务站编号')
  await pickRow(page, '选择服务站', '徐汇')
  await choose(page, '工程师账号')
  await pickRow(page, '选择工程师', '赵磊 (zhaolei)')
  await choose(page, '服务站编号')
  // On reopening, the picker has the current station checked. Choosing another one drops the
  // engineer, since the next save asks for the account again.
  await expect(dialog(page, '选择服务站').getByRole('radio', { checked: true })).toHaveText(/徐汇/)
  await pickRow(page, '选择服务站', '浦东')
  await saveDelivery(page).click()
  await says(page, '请输入工程师账号')
  await choose(page, '工程师账号')
  await pickRow(page, '选择工程师', '胡军')
  await page.getByLabel('SSL交付天数').fill('0.5')

  // The record exists although its answer was lost and the reload failed; the next save must name it.
  server.fail('incDeliverySave', 'lose', 1)
  server.fail('incDeliveryAdd', { code: 1, msg: '' }, 1)
  await saveDelivery(page).click()
  await says(page, '加载失败')
  // A click doesn't wait for the app to be idle, so the test waits until the button has left its
  // loading state.
  await expect(saveDelivery(page)).not.toHaveClass(/loading/)
  expect(server.world.incidents.find('30110').delivery?.record).toBeDefined()
  await page.getByRole('tab', { name: '自由人' }).click()
  await choose(page, '自由人编号')
  await pickRow(page, '选择自由人', '方毅')
  await page.getByLabel('SSL交付天数').fill('2')
  const { length: saves } = sent(server, 'incDeliverySave')
  // The app has to look up the record before it saves. When this lookup fails, no save may go out,
  // because it could create a second record; the unchanged count of requests proves that.
  server.fail('incDeliveryAdd', { code: 1, msg: '查询失败' }, 1)
  await saveDelivery(page).click()
  await says(page, '查询失败')
  expect(sent(server, 'incDeliverySave')).toHaveLength(saves)
  await saveDelivery(page).click()
  await says(page, '暂存成功')
  // The save names the existing record. It also follows the tab now open: the station picked
  // earlier on the other tab goes out as an empty code, next to the chosen freelancer.
  expect(sent(server, 'incDeliverySave').at(-1)).toMatchObject({
    id: 'jf-30110',
    resourceType: '4',
    spUser: 'fangyi',
    stationCode: '',
  })

  await page.getByLabel('标准结费').fill('260')
  // An amount changed after the save counts as unsaved, so closing is refused once more.
  await button(page, '关单').click()
  await says(page, '请维护交付信息并暂存')
  await saveDelivery(page).click()
  await says(page, '暂存成功')
  // Merely switching tabs after a save is no change, and the order can be closed.
  await page.getByRole('tab', { name: '自营' }).click()
  await button(page, '关单').click()
  await expect(page).toHaveURL(/sDetailPop\/close/)
})

test('暂存 completes the delivery record that another page of the order has just created', async ({
  page,
  server,
}) => {
  await openOrder(page, '30110')
  await page.getByRole('tab', { name: '自由人' }).click()
  await page.getByLabel('已申请通过特费').fill('50')
  await openPage(page, 'pages/module/workorder/project-detail', { id: { id: '30110' } })
  // The first page of the order stays behind this one with its 50 typed in, so the locators are
  // limited to the page in view.
  await shown(page).getByRole('tab', { name: '自由人' }).click()
  await choose(page, '自由人编号')
  await pickRow(page, '选择自由人', '方毅')
  await shown(page).getByLabel('标准结费').fill('260')
  await shown(page).getByLabel('SSL交付天数').fill('2')
  await saveDelivery(page).click()
  await says(page, '暂存成功')

  // The answer comes a second late, so 暂存 is pressed before the first page has heard of the new
  // record.
  server.fail('workDetail', { late: 1000 })
  await page.goBack()
  await saveDelivery(page).click()
  const { delivery } = server.world.incidents.find('30110')
  // The write takes a while, so the value is read repeatedly. The 50 comes from the first page;
  // the 260 and the freelancer come from the second and must not be wiped out.
  await expect.poll(() => delivery?.record?.approvedAmount).toBe('50')
  expect(delivery?.record).toMatchObject({ standardAmount: '260', spUser: 'fangyi' })
})

test('a read-only delivery record is shown with everything locked', async ({ page }) => {
  await openOrder(page, '30111', 'project-detail')
  await expect(page.getByLabel('已申请通过特费')).toHaveValue('0')
  await expect(page.getByLabel('标准结费')).toBeDisabled()
  await expect(saveDelivery(page)).toBeDisabled()
  // On a locked record, pressing the engineer must not open the picker.
  await page.getByText('zhaolei').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('a refused change of appointment keeps the input', async ({ page, server }) => {
  await openOrder(page, '30103')
  await button(page, '预约记录').click()
  const log = dialog(page, '预约记录')
  await expect(log.locator('article')).toHaveCount(4)
  await expect(log).not.toContainText('将超出服务时效')
  await log.getByRole('button', { name: '展开' }).first().click()
  await expect(log).toContainText('将超出服务时效')
  await tap(page, '预约记录', '关闭')

  // The stored change is offered again, until another reason replaces it.
  await button(page, '改约').click()
  const remarks = page.getByPlaceholder('请填写备注')
  await expect(remarks).toHaveValue('已与科室确认')
  await expect(page.getByLabel('时间段')).toHaveValue('14:00~15:00')
  await choose(page, '改约原因', '备件原因', '备件在途')
  await tap(page, '选择改约原因', '确定')
  // The stored remark belonged to the old reason and goes away with it.
  await expect(remarks).toHaveValue('')
  await choose(page, '改约分类', '服务方原因', '备件', '备件未到货')
  await tap(page, '选择改约分类', '确定')
  const change = shown(page).getByRole('dialog', { name: '改约', exact: true })
  const confirm = () => change.getByRole('button', { name: '确定' }).click()
  await confirm()
  await says(page, '请选择下次上门时间')
  await choose(page, '下次上门时间')
  await tap(page, '选择下次上门时间', '确定')
  await remarks.fill('打印头明天到货')

  server.fail('QW_API_INC_POST_changeContract', { code: 1, msg: '今日改约次数已用完' }, 1)
  await confirm()
  await says(page, '今日改约次数已用完')
  await expect(remarks).toHaveValue('打印头明天到货')
  // The refusal was armed for one request, so the same input is accepted on the second press.
  await confirm()
  await says(page, '改约成功')
  await expect(page).toHaveURL(/pages\/tabBar/)
  // The category is sent as the value of its last level, with the names of the three levels joined
  // by slashes and the first level repeated as statisticsType.
  expect(server.world.bookings.at(-1)).toMatchObject({
    status: 0,
    remarks: '打印头明天到货',
    reason: { id: '21' },
    changeClass: { value: '221', name: '服务方原因/备件/备件未到货', statisticsType: '服务方原因' },
  })
})

test('确定 on the still empty change of appointment sends nothing', async ({ page, server }) => {
  const release = await holdBack(page, /changeContractReasonReview/)
  await openOrder(page, '30103')
  await button(page, '改约').click()
  // The stored change hasn't arrived yet, so the dialog is empty. This press must not be
  // remembered and carried out once the release fills in the fields.
  await tap(page, '改约', '确定')
  await says(page, '请选择改约原因')
  release()
  await expect(page.getByPlaceholder('请填写备注')).toHaveValue('已与科室确认')
  expect(sent(server, 'QW_API_INC_POST_changeContract')).toEqual([])
})

test('a change of appointment waits for the rules of its reason, also over a dropped connection', async ({
  page,
  server,
}) => {
  const change = shown(page).getByRole('dialog', { name: '改约', exact: true })
  const confirm = () => change.getByRole('button', { name: '确定' }).click()
  const rules = [
    'QW_API_INC_POST_changeContractReasonReview',
    'QW_API_INC_POST_changeContractReasonListByPro',
  ] as const
  await openOrder(page, '30103')
  await button(page, '改约').click()
  const remarks = page.getByPlaceholder('请填写备注')
  await expect(remarks).toHaveValue('已与科室确认')
  await tap(page, '改约', '取消')

  // Both lookups worked once before, so the remark seen after the failure comes from that first
  // load.
  for (const key of rules) server.fail(key, 'drop')
  await button(page, '改约').click()
  await says(page, '加载失败')
  await expect(remarks).toHaveValue('已与科室确认')
  await choose(page, '改约原因', '备件原因', '备件在途')
  await tap(page, '选择改约原因', '确定')
  await choose(page, '改约分类', '服务方原因', '备件', '备件未到货')
  await tap(page, '选择改约分类', '确定')
  await remarks.fill('打印头明天到货')
  // Without the rules the app can't tell what the chosen reason requires, so it reports the failed
  // load and sends nothing.
  await confirm()
  await says(page, '加载失败')
  for (const key of rules) server.heal(key)
  // The same press now fetches the rules and learns from them that the next visit time is missing.
  await confirm()
  await says(page, '请选择下次上门时间')
  expect(sent(server, 'QW_API_INC_POST_changeContract')).toEqual([])
})

test('unsaved delivery amounts survive a reload of the order', async ({ page, server }) => {
  server.world.incidents.find('30112').extraActions = [8]
  await openOrder(page, '30112')
  await page.getByLabel('标准结费').fill('260')
  await shown(page).getByRole('button', { name: '更多' }).click()
  await page.getByText('特费申请').first().click()
  await expect(page).toHaveURL(/apSpecEx/)
  // Stands for an approval given while the user is on the other page. After the way back the field
  // shows the server's 150, while the typed 260 stays.
  server.world.incidents.find('30112').delivery!.record!.approvedAmount = 150
  await page.goBack()
  await expect(page.getByLabel('已申请通过特费')).toHaveValue('150')
  await expect(page.getByLabel('标准结费')).toHaveValue('260')
})

test('暂存 during a reload keeps an amount that was approved meanwhile', async ({
  page,
  server,
}) => {
  const order = server.world.incidents.find('30112')
  order.extraActions = [8]
  await openOrder(page, '30112')
  await page.getByLabel('标准结费').fill('260')
  await shown(page).getByRole('button', { name: '更多' }).click()
  await page.getByText('特费申请').first().click()
  await expect(page).toHaveURL(/apSpecEx/)
  order.delivery!.record!.approvedAmount = 150
  const release = await holdBack(page, /incDeliveryAdd/)
  // Registered before going back, so that 暂存 is certain to be pressed while the reload is under
  // way and its answer held back.
  const reloading = page.waitForRequest(/incDeliveryAdd/)
  await page.goBack()
  await reloading
  await saveDelivery(page).click()
  release()
  await says(page, '暂存成功')
  // The amount was set as the number 150 and is now the text '150', so the save wrote it and
  // didn't send the old one.
  expect(order.delivery?.record).toMatchObject({ standardAmount: '260', approvedAmount: '150' })
  await expect(page.getByLabel('标准结费')).toHaveValue('260')
})

test('an upgrade whose answer is lost is not created twice', async ({ page, server }) => {
  // Evaluated on every call, so it counts the upgrades that exist on the server at that moment.
  const children = () => server.world.incidents.list.filter(({ parent }) => parent === '30115')
  const submit = () => button(page, '确认提交').click()
  async function fill() {
    await shown(page)
      .getByRole('button', { name: /升级单$/ })
      .click()
    await choose(page, '升级单流程', '二线技术支持流程')
    await expect(page.getByText('30 分钟内响应，8 小时内解决')).toBeVisible()
    await choose(page, '处理人', '刘敏')
    server.fail('QW_API_INC_DEL_incUpgradeCreate', 'lose', 1)
  }
  await openOrder(page, '30115')
  await fill()
  await submit()
  // The answer was lost, but the reloaded order shows the new upgrade, so the app can report
  // success.
  await says(page, '提交成功')
  await expect(dialog(page, '技术升级')).toBeHidden()

  // If the reload fails too, nothing proves whether the order was created.
  await fill()
  server.fail('workDetail', { code: 1, msg: '' }, 1)
  await submit()
  await says(page, '加载失败')
  await expect(button(page, '确认提交')).not.toHaveClass(/loading/)
  await submit()
  await asks(page, '上次提交可能已成功')
  await answer(page, '取消')
  // One upgrade came from each filled dialog. The third press asked first, and declining created
  // nothing.
  expect(children()).toHaveLength(2)
})

test('a step form is rejected only once, and a refused save keeps its ticks', async ({
  page,
  server,
}) => {
  await openOrder(page, '30116')
  await button(page, '驳回').click()
  const sheet = dialog(page, '附件信息驳回（现场处理）')
  await sheet.getByRole('checkbox', { name: '设备铭牌' }).click()
  await sheet.getByRole('checkbox', { name: '设备序列号' }).click()
  await button(page, '附件驳回(2)').click()
  await says(page, '请填写驳回原因')
  await sheet.getByPlaceholder('请填写').fill('铭牌看不清')

  server.fail('saveIncFormTask', { code: 1, msg: '系统繁忙' }, 1)
  await button(page, '附件驳回(2)').click()
  await says(page, '系统繁忙')
  // The label still says 2, so the ticks outlived the refused save and the reason needn't be typed
  // again.
  await button(page, '附件驳回(2)').click()
  await expect(button(page, '关单')).toBeDisabled()
  const { rejection } = server.world.formTasks.at(-1) ?? {}
  // The ticked nameplate is a file, so it goes out by its id with its field 现场照片 named, whereas
  // the serial number is named as a field itself.
  expect(rejection).toMatchObject({ reason: '铭牌看不清', fieldNames: ['现场照片', '设备序列号'] })
  expect(rejection?.fileIds.map((id) => server.world.files.find(id).name)).toEqual(['设备铭牌'])
  await button(page, '驳回').click()
  await says(page, '表单已经驳回')
})

test('an upgrade goes out with the SLA and handler of the last choices', async ({
  page,
  server,
}) => {
  await openOrder(page, '30115')
  await shown(page).getByRole('button', { name: '升级单' }).click()
  const submit = () => button(page, '确认提交').click()
  await choose(page, '升级单流程', '二线技术支持流程')
  await expect(page.getByText('30 分钟内响应，8 小时内解决')).toBeVisible()
  await choose(page, '处理人', '刘敏')

  server.fail('QW_API_INC_DEL_getUpgradeSlaInfo', { code: 1, msg: '查询失败' })
  await choose(page, '升级单流程', '紧急故障升级流程')
  // The new process has no SLA yet. The one shown for the earlier process must not be sent in its
  // place.
  await submit()
  await says(page, '查询失败')
  expect(sent(server, 'QW_API_INC_DEL_incUpgradeCreate')).toEqual([])
  server.heal('QW_API_INC_DEL_getUpgradeSlaInfo')
  await button(page, '重试').click()
  await expect(page.getByText('10 分钟内响应，4 小时内解决')).toBeVisible()
  server.fail('QW_API_INC_DEL_getUpgradeHandler', { late: 1000 })
  // Changing the mode drops the chosen handler at once, even though the new list of handlers is
  // still a second away.
  await page.getByRole('radio', { name: '现场支持' }).click()
  await submit()
  await says(page, '请选择处理人')
  await choose(page, '处理人', '孙倩')
  await submit()
  await says(page, '提交成功')

  // The single request combines the second process and its SLA with the second mode and the
  // handler picked last.
  expect(sent(server, 'QW_API_INC_DEL_incUpgradeCreate')).toMatchObject([
    { processId: 'sj2', sla1Id: 'sj2-s1', upgradeMode: 2, receivePerson: 'sunqian', notes: '' },
  ])
  const child = server.world.incidents.list.find(({ parent }) => parent === '30115')
  // The fallback text matches nothing on the page, so an upgrade that wasn't created fails here
  // with a readable message.
  await expect(page.getByText(child?.code ?? 'no child order')).toBeVisible()
})

test('input outlives an expired login', async ({ page, server }) => {
  // Triples the time limit, as one test goes through five expired logins.
  test.slow()
  const expire = (key: EndpointKey) =>
    server.fail(key, { code: 1, msg: '登录失效，请重新登录！' }, 1)
  const open = (id: string) => openPage(page, 'pages/module/workorder/detail', { id: { id } })
  async function returnTo(id: string) {
    await expect(page).toHaveURL(/login/)
    await fillSignIn(page, 'station')
    await open(id)
  }

  // The stored change of this order must not replace the correction.
  await openOrder(page, '30103')
  await button(page, '改约').click()
  const remarks = page.getByPlaceholder('请填写备注')
  await expect(remarks).toHaveValue('已与科室确认')
  await remarks.fill('改到后天上午')
  expire('QW_API_INC_POST_changeContract')
  await tap(page, '改约', '确定')
  await returnTo('30103')
  await button(page, '改约').click()
  // Waits for a field further on in the dialog, so that the remark isn't checked on a half-built
  // one.
  await expect(page.getByText('改约分类')).toBeVisible()
  await expect(remarks).toHaveValue('改到后天上午')

  expire('getIncBillWin')
  await tap(page, '改约', '取消')
  await expect(dialog(page, '改约')).toBeHidden()
  await open('30109')
  await button(page, '关单').click()
  // Comes back to a different order than the one left, which also sets up the delivery part that
  // follows.
  await returnTo('30112')

  await page.getByLabel('标准结费').fill('260')
  expire('incDeliverySave')
  await saveDelivery(page).click()
  // A fee is approved meanwhile; the draft must not bring back the old amount.
  await expect(page).toHaveURL(/login/)
  const { delivery } = server.world.incidents.find('30112')
  delivery!.record!.approvedAmount = 150
  await returnTo('30112')
  // Nothing is typed after the login: the 260 has to come from the draft and the 150 from the
  // reloaded order.
  await saveDelivery(page).click()
  await says(page, '暂存成功')
  expect(delivery?.record).toMatchObject({ standardAmount: '260', approvedAmount: '150' })

  // The default person and address must not replace the chosen ones.
  await open('30100')
  await button(page, '确认可接单').click()
  await button(page, '选择出入证明').click()
  await pickRow(page, '选择出入证明', '赵磊')
  await button(page, '选择地址').click()
  await pickRow(page, '选择收货地址', '黄兴路')
  expire('confirmKeJieDan')
  await tap(page, '确认可接单', '确认')
  await returnTo('30100')
  const defaultAddress = page.waitForResponse('**/getIsDefaultPartEngineerAddress')
  await button(page, '确认可接单').click()
  // The defaults must have arrived in full before the confirmation, or the test would pass without
  // their having had a chance to overwrite the kept choice.
  await (await defaultAddress).finished()
  await tap(page, '确认可接单', '确认')
  await says(page, '提交成功')
  expect(sent(server, 'confirmKeJieDan').at(-1)).toMatchObject({
    engineerName: '赵磊',
    receiveAddress: '黄兴路 1725 号备件中转仓',
  })
  await expect(page).toHaveURL(/pages\/tabBar/)

  await open('30115')
  const upgrade = () =>
    shown(page)
      .getByRole('button', { name: /升级单$/ })
      .click()
  const reason = page.getByPlaceholder('请输入升级原因')
  await upgrade()
  await reason.fill('阵列无法重建')
  expire('QW_API_INC_DEL_getUpgradeHandler')
  // Changing the mode requests the handlers, and it is this lookup, not a submission, that meets
  // the expired login.
  await page.getByRole('radio', { name: '现场支持' }).click()
  await returnTo('30115')
  await upgrade()
  await expect(reason).toHaveValue('阵列无法重建')
  // Closing the dialog on purpose discards the draft, so the next opening starts with an empty
  // reason.
  await tap(page, '技术升级', '关闭')
  await upgrade()
  await expect(reason).toHaveValue('')
})

test('the transfer dialog, the category picker and the pane of a temporary person work', async ({
  page,
  server,
}) => {
  const order = server.world.incidents.find('30031')
  // Two ids are needed: that of the current record goes in as activityId, that of its step as
  // currentActivityId.
  const { id: activityId, step } = currentOf(order)
  await signIn(page)
  await showComponent(page, '../tests/incident/UnreachedDialogsHost.vue', {
    param: { groupId: '', incidentId: order.id, currentActivityId: step.id, activityId },
  })
  await expect(page.getByLabel('临时人手机号')).toBeEditable()
  await expect(page.getByLabel('SSL交付天数')).toHaveCount(0)

  await button(page, '服务类别').click()
  await page.getByRole('button', { name: '软件支持' }).click()
  await page.getByRole('button', { name: '数据库' }).click()
  // The tabs show the path chosen so far; 确定 hands it over joined by a slash.
  await expect(page.getByRole('tab')).toHaveText(['软件支持', '数据库'])
  await button(page, '确定').click()
  await expect(page.locator('output')).toHaveText('软件支持/数据库')

  await button(page, '转派').click()
  await choose(page, '处理人', '高远')
  await button(page, '确认提交').click()
  await asks(page, '当前单据转派成功！')
  expect(order.handler).toBe('gaoyuan')
})
