/*
 * Takes one order from its assignment to the engineer's pay, with two people signed in to the same
 * back end: the coordinator in a second browser and the engineer on the test's own page. The steps
 * build on each other, since each starts from the screen and the order state that the steps before
 * it have left. The coordinator's counts are read once at the start, and later steps compare the
 * board with those numbers plus or minus one. Amounts and waybills typed early on are looked for
 * again later, up to the total in the wallet.
 */
import type { Page } from '@playwright/test'
import { dialog, numberIn, tap } from '../coordination/boards'
import { block, card as partCard, fill, tapOn, tapParts } from '../parts/order/support'
import { addPhotoBy, sheet, tapIn } from '../parts/support'
import { expect, otherBrowser, signInByForm, test } from '../support/app'
import { pickMore, sign, take } from '../support/order'
import { addPhoto, answer, asks, button, cardWith, choose, shown } from '../support/screen'

// An unassigned order of the bank, which uses local parts and requires the phone's position.
const code = 'GD2600417'
/**
 * Typed into the form once, and from then on the key by which the later steps find the part's card
 * and its blocks.
 */
const part = '传动皮带'
// The second taps strike the engineer's page alone: the fixture starts the finger there, while
// otherBrowser() opens the coordinator's page without it.
test.use({
  nervousFinger: true,
  permissions: ['geolocation'],
  geolocation: { latitude: 31.2043, longitude: 121.5942 },
})

const orderCard = (page: Page) => cardWith(page, code)
/**
 * Any tab of the shown page, so it also serves for the tabs inside an order and in the wallet.
 */
const list = (page: Page, name: string) => shown(page).getByRole('tab', { name })
const back = (page: Page) => button(page, '返回').click()
const openTab = (page: Page, name: string) =>
  shown(page).getByRole('navigation').getByRole('button', { name }).last().click()

/** A count of the coordinator's board on the home tab. */
const toDo = (page: Page, name: string) =>
  shown(page).getByRole('group', { name, exact: true }).getByRole('button').first()

/** Closes the board and opens it again, which reloads its counts. */
async function reloadBoard(page: Page) {
  await button(page, '看板').click()
  // The button may carry a count in front of its name: "看板", "5 看板" and "99+看板" all match.
  await shown(page)
    .getByRole('button', { name: /^(\d+\+? ?)?看板/ })
    .click()
}

/**
 * Serves both directions of the part's journey. The caller gives a different waybill for each, so
 * that a later check can tell the receipt from the return.
 */
async function fillShipment(page: Page, waybill: string) {
  await choose(page, '物流发货商', '京东物流')
  await fill(page, '填写发货单号', waybill)
  await fill(page, '请填写发/收件人手机号', '13800010004')
}

test('an order gets from its assignment to the commission in the wallet', async ({ page }) => {
  // One test runs the whole journey in two browsers, so it gets five times the configured limit:
  // 30 s would become 150 s.
  test.setTimeout(5 * test.info().timeout)
  const coordinator = await otherBrowser(page)
  const before = { toAssign: 0, fees: 0, closable: 0 }
  // Polls, because a count may still be loading when the board appears. The name doubles as the
  // message of a failure.
  const expectCount = (name: string, count: number) =>
    expect.poll(() => numberIn(toDo(coordinator, name)), name).toBe(count)

  await test.step('the coordinator assigns it', async () => {
    await signInByForm(coordinator, 'coordinator')
    await answer(coordinator, '我已知晓后续退返')
    await button(coordinator, '看板').click()
    // These must be read before the first assignment. As the later checks are relative to them,
    // the test does not depend on how many other orders the world holds.
    before.toAssign = await numberIn(toDo(coordinator, '分配'))
    before.fees = await numberIn(toDo(coordinator, '特费审核'))
    before.closable = await numberIn(toDo(coordinator, '可关单'))
    await toDo(coordinator, '分配').click()
    await tap(orderCard(coordinator), '分配')
    const wizard = dialog(coordinator, '工单分配')
    await wizard.getByRole('switch', { name: '不限站点' }).click()
    await tap(wizard, '选择工程师')
    await wizard.getByPlaceholder('请准确输入工程师姓名或账号').fill('马俊杰')
    await tap(wizard, '搜索')
    await wizard.getByRole('radio', { name: '马俊杰' }).click()
    // Comes back in the last step as the basic commission of 120.
    await wizard.getByLabel('预计收入：').fill('120')
    await tap(wizard, '确认分配')
    await expect(wizard).toContainText('工单分配完成')
    await tap(wizard, '返回工单')
    await expect(coordinator).toHaveURL(/home\/home/)
    await expectCount('分配', before.toAssign - 1)
  })

  await test.step('the engineer accepts it and books the visit', async () => {
    await signInByForm(page, 'provider')
    await openTab(page, '工单')
    await orderCard(page).click()
    await take(page, '接单')
    await page.getByLabel('沟通记录').fill('客户上午在场，开箱须保安陪同')
    await page.getByLabel('故障设备数量').fill('1')
    await page.getByLabel('上门日期').click()
    await button(page, '确定').click()
    await page.getByLabel('上门时段').click()
    await page.getByRole('option', { name: '上午' }).click()
    await page.getByRole('option', { name: '09:00' }).click()
    await button(page, '确定').click()
    await take(page, '下一步')
  })

  await test.step('finds it in the calendar', async () => {
    await back(page)
    await openTab(page, '首页')
    await button(page, '日程').click()
    const entry = shown(page).getByRole('button', { name: code })
    await expect(entry).toContainText('09:00')
    await entry.click()
    await expect(shown(page)).toContainText('祖冲之路 1239 号')
    await button(page, '关闭').last().click()
    await back(page)
  })

  await test.step('arrives and applies for a fee', async () => {
    await openTab(page, '工单')
    await list(page, '服务中').click()
    await orderCard(page).click()
    await take(page, '上门出发')
    await page.getByText('打卡', { exact: true }).click()
    await expect(page.getByText('已打卡')).toBeVisible()
    await button(page, '到达现场').click()
    // An arrival more than an hour before the booked time has to be confirmed first.
    const question = await page.getByRole('alertdialog').innerText()
    // The visit is booked for 09:00 and the test sets no clock, so whether this extra question
    // comes depends on when it runs. The answer below then belongs to the arrival itself.
    if (question.includes('提前上门')) await answer(page)
    await answer(page)
    await asks(page, '成功！')
    await answer(page)

    await pickMore(page, '特费申请')
    await choose(page, '申请类型', '搬运费')
    await shown(page).getByLabel('申请金额(元)').fill('200')
    await shown(page).getByLabel('申请原因').fill('货梯停用，人工搬运')
    await addPhoto(page)
    await button(page, '提交').click()
    await asks(page, '当前单据特殊费用申请成功！')
    await answer(page)
  })

  await test.step('the coordinator approves the fee', async () => {
    await reloadBoard(coordinator)
    await expectCount('特费审核', before.fees + 1)
    await toDo(coordinator, '特费审核').click()
    await tap(orderCard(coordinator), '审核')
    // Less than the 200 that the engineer asked for, so the wallet can show that the approved
    // amount counts and not the requested one.
    await coordinator.getByLabel('确认金额').fill('180')
    await coordinator.getByLabel('审批意见').fill('按 180 元结算')
    await button(coordinator, '同意').click()
    await expect(coordinator).toHaveURL(/Myagent/)
    // An approved order has to leave the list of those waiting for review.
    await expect(orderCard(coordinator)).toHaveCount(0)
    await back(coordinator)
  })

  await test.step('the engineer adds, receives, marks and returns a local part', async () => {
    await tapParts(page)
    await button(page, '添加备件').click()
    await fill(page, '请输入物料编码', 'JN-PD014')
    await fill(page, '请输入物料名称', part)
    await fill(page, '请输入物料条码', 'SN417001')
    await button(page, '确认添加').click()
    await expect(partCard(page, part)).toContainText('待收货')

    await tapOn(partCard(page, part), '编辑')
    await fillShipment(page, 'JD4171')
    await button(page, '请选择日期').click()
    await tapIn(page, '选择日期', '确定')
    await button(page, '确认签收').click()
    await expect(block(page, part, '收件')).toContainText(/JD4171.*待退返/)

    await tapOn(partCard(page, part), '请选择')
    await page.getByRole('option', { name: '好件未使用' }).click()
    await tapIn(page, '好件未使用', '确定')
    // Waits until the sheet has gone, as the next tap goes to the card on the page behind it.
    await expect(sheet(page, '好件未使用')).toBeHidden()

    await tapOn(partCard(page, part), '退返')
    // Differs from the incoming JD4171, so the check of the return block cannot be met by the
    // receipt's number.
    await fillShipment(page, 'JD4172')
    await addPhotoBy(page, '备件铭牌')
    await button(page, '提交').click()
    await expect(block(page, part, '退返')).toContainText('JD4172')
    await back(page)
  })

  await test.step('has the customer sign', async () => {
    await list(page, '服务步骤').click()
    // all() does not wait for elements. Without this check the loop could run before the switches
    // are there, click none of them and still pass.
    await expect(page.getByRole('switch')).toHaveCount(2)
    for (const step of await page.getByRole('switch').all()) await step.click()
    await addPhoto(page)
    await page.getByLabel('开始处理时间').click()
    await button(page, '确定').click()
    await page.getByLabel('处理说明').fill('清理传动机构后恢复')
    await sign(page)
    await page.getByText('请点击选择故障分类').click()
    await page.getByRole('option', { name: '使用问题' }).click()
    await button(page, '确认').click()
    await take(page, '离开现场')

    await reloadBoard(coordinator)
    // Leaving the site makes the order ready to close, which adds one here. The fee count is back
    // at its first value: the application added one and the approval took it away.
    await expectCount('可关单', before.closable + 1)
    await expectCount('特费审核', before.fees)
  })

  await test.step('closes the order', async () => {
    await button(page, '关单').click()
    await choose(page, '关单原因', '维修完成')
    await button(page, '保存').click()
    await answer(page)
    await asks(page, '当前单据关闭成功！')
    await answer(page)

    await reloadBoard(coordinator)
    await expectCount('可关单', before.closable)
  })

  await test.step('the log shows the fee, and the trajectory the steps', async () => {
    await list(page, '已完成').click()
    await orderCard(page).click()
    await shown(page).getByText('处理日志').click()
    await expect(shown(page)).toContainText(/特殊金额审批.*搬运费.*审批通过/)
    await back(page)
    await button(page, '流程轨迹').click()
    // A single expression checks the order of the steps as well as their presence.
    await expect(shown(page)).toContainText(
      /重派.*接单.*预约客户.*上门出发.*到达现场.*现场处理.*关单/,
    )
    // Once from the trajectory to the order, and once more to the list, where the tab bar can be
    // used.
    await back(page)
    await back(page)
  })

  await test.step('the commission waits for its confirmation in the wallet', async () => {
    await openTab(page, '我的')
    await shown(page).getByText('我的钱包').click()
    // The wallet has to open on this tab by itself, as nothing has been clicked in it yet.
    await expect(list(page, '待确认')).toHaveAttribute('aria-selected', 'true')
    // The approved fee of 180 and the expected income of 120 make 300. The s flag lets the dots
    // run across line breaks.
    await expect(orderCard(page)).toContainText(
      /特殊费用提成\+180.*工单基本提成\+120.*费用总计：￥300/s,
    )
  })
})
