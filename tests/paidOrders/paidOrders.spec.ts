/*
 * Takes paid orders through entry, collection, invoice, revocation and deletion, with answers that
 * are late, lost or refused. Tests reach a form from the order list, a work order or directly,
 * fill it in with choose and pick, and submit it from the action bar. holdBack keeps matching
 * answers waiting until its release function is called, which lets a test act while a request is
 * under way. What was really written is judged by the server's request log and by server.world,
 * where some tests also prepare data.
 */
import type { Page } from '@playwright/test'
import type { Backend } from '../../backend/server'
import { expect, fillSignIn, openPage, sent, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { answer, asks, button, cardWith, choose, says, sheetsOfPdf, shown } from '../support/screen'

const folder = 'pages/module/warrantyOrder'
const text = (page: Page, name: string) => shown(page).getByText(name, { exact: true })
const confirmPick = (page: Page) =>
  page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
/**
 * Limited to the action bar, since the picker dialogs have a 确定 of their own.
 */
const submit = (page: Page) => shown(page).locator('.action-bar').getByText('确定').click()
/**
 * Returns the server's own record, so a test can change it before the page reads it. The
 * exclamation mark at the end means that the seeded data must contain an order with a falsy
 * status.
 */
const unpaidOrder = ({ world }: Backend) => world.paidOrders.list.find(({ status }) => !status)!

async function pick(page: Page, row: string, name: string) {
  await text(page, row).click()
  await page.getByRole('checkbox', { name }).click()
  await confirmPick(page)
  // Without this wait the next step could hit the dialog while it is still closing.
  await expect(page.getByRole('dialog')).toBeHidden()
}

test('an order goes from the catalogue through collection to its invoice', async ({
  page,
  server,
}) => {
  // Has to come before the page loads, so that the timers of the collection page run on the clock
  // that is moved forward below.
  await page.clock.install()
  await startAt(page, 'engineer', `${folder}/orderList`)
  await button(page, '新增保外订单').click()
  await choose(page, '项目', '远航保险办公设备外包')
  await page.getByPlaceholder('可填写客户姓名').fill('周敏')

  await text(page, '备件').click()
  await page.getByRole('checkbox', { name: '搓纸轮' }).click()
  await page.getByRole('group', { name: '搓纸轮' }).getByLabel('+').dblclick()
  await page.getByPlaceholder('请输入备件关键字搜索').fill('分页')
  await button(page, '搜索').click()
  // The search leaves a single box, so 搓纸轮, ticked before it, is out of sight when the second part
  // is added and the subtotal is read.
  await expect(page.getByRole('checkbox')).toHaveCount(1)
  await page.getByRole('checkbox', { name: '分页器' }).click()
  await expect(page.getByRole('dialog')).toContainText('小计：¥125.5')
  await confirmPick(page)
  await pick(page, '服务项目', '上门检测')
  // One 上门检测 costs ¥80, so two add 160 to the parts' 125.5 and the order comes to 285.5.
  await page.getByLabel('上门检测数量').fill('2')

  const discount = page.getByLabel('折扣')
  // Exactly the full price. The discount must be smaller than the price, so the limit itself is
  // refused and the field goes back to 0.
  await discount.fill('285.5')
  await says(page, '折扣金额需小于当前价格')
  await expect(discount).toHaveValue('0')
  await discount.fill('-5')
  await submit(page)
  await says(page, '折扣金额格式不正确！')
  // 285.5 less 0.3 must be sent as the text 285.2; a rounding remainder from binary fractions
  // would fail the comparison below.
  await discount.fill('0.3')

  await page.getByRole('switch').click()
  await page.getByRole('radio', { name: '企业单位', exact: true }).click()
  await page.getByRole('radio', { name: '商品明细' }).click()
  await page.getByPlaceholder('请输入公司名称').fill('远航保险')
  await page.getByPlaceholder('请输入税号').fill('9131')
  // Typed with a full-width at sign and a trailing space, as a Chinese keyboard easily produces.
  // The request must carry the plain sign and no space.
  await page.getByPlaceholder('请输入收票人邮箱').fill('zhou＠example.com ')
  await submit(page)
  await button(page, '去收款').click()
  expect(sent(server, 'QW_warrantyOrder_addNew')).toMatchObject([
    {
      totalPrice: '285.5',
      discount: '0.3',
      presentPrice: '285.2',
      payment: '1',
      type: '1',
      invoiceTakerEmail: 'zhou@example.com',
    },
  ])

  await expect(text(page, '¥285.2')).toBeVisible()
  // The page learns of the payment by asking repeatedly. Each round moves its clock on by five
  // seconds and then allows 300 ms of real time for the answer and the redraw; the interval of 0
  // starts the next round at once.
  await expect(async () => {
    await page.clock.fastForward(5000)
    await expect(text(page, '收款成功')).toBeVisible({ timeout: 300 })
  }).toPass({ intervals: [0] })
  await expect(page.getByAltText('支付二维码')).toHaveCount(0)
  await button(page, '返回查看订单详情').click()
  await expect(text(page, '已开票')).toBeVisible()

  await button(page, '返回').click()
  // Neither the form nor a second list lies below.
  await expect(page.locator('.page')).toHaveCount(1)
  await shown(page).getByRole('tab', { name: '已完成' }).click()
  await cardWith(page, '285.2').getByText('发票信息').click()
  await button(page, '发票附件').click()
  // The invoice has more than one attachment, and the second one must be shown as a PDF.
  await button(page, '发票附件2').click()
  await expect(sheetsOfPdf(page)).toBeVisible()
})

/** Fills in a free sale of ¥80. */
async function enterOrder(page: Page) {
  await choose(page, '项目', '远航保险办公设备外包')
  await page.getByPlaceholder('可填写客户姓名').fill('周敏')
  await pick(page, '服务项目', '上门检测')
}

test('typing replaces a prefilled amount, and the order takes no more input after the tap', async ({
  page,
  server,
}) => {
  // Holds the answer about the payee, so that the order stays in its submitting state while the
  // test tries to type.
  const release = await holdBack(page, /getPayeeServiceStation/)
  await startAt(page, 'engineer', `${folder}/addBw`, { param: { type: 1 } })
  await enterOrder(page)
  // Taps the left edge of the field, where the caret would land in front of the prefilled amount.
  // Typing 5 must replace that amount: a 0 left behind it would make the discount 50.
  await page.getByLabel('折扣').tap({ position: { x: 2, y: 8 } })
  await page.keyboard.type('5')
  await submit(page)
  // The order has been submitted but is still waiting for the payee. The quantity must stay 1 and
  // ignore the 12, or the screen would differ from the order of 80 that is sent.
  await page.getByLabel('上门检测数量').tap()
  await page.keyboard.type('12')
  await expect(page.getByLabel('上门检测数量')).toHaveValue('1')
  release()
  await expect(button(page, '去收款')).toBeVisible()
  expect(sent(server, 'QW_warrantyOrder_addNew')).toMatchObject([
    { totalPrice: '80', discount: '5', presentPrice: '75' },
  ])
})

test('an order waits for its options, and is repeated after a lost answer only on request', async ({
  page,
  server,
}) => {
  // A function, because each check needs the log as it stands at that moment.
  const orders = () => sent(server, 'QW_warrantyOrder_addNew')
  // Without a count the failure goes on until it is healed or replaced, so automatic repeats
  // cannot get past it and both option lists end with a button to retry.
  server.fail('QW_warrantyOrder_get_bwProject', 'drop')
  server.fail('QW_warrantyOrder_get_payment', { code: 500, msg: '支付方式暂不可用' })
  await startAt(page, 'engineer', `${folder}/addBw`, { param: { type: 1 } })
  await expect(button(page, '重试')).toHaveCount(2)
  server.heal('QW_warrantyOrder_get_bwProject')
  // Only the projects are loaded again. The payment options stay missing on purpose, and the form
  // can be filled in without them.
  await button(page, '重试').first().click()
  await enterOrder(page)
  // Replaces the lasting failure by a single one with another message. Seeing that message after
  // the tap shows that submitting asks for the missing options again, and that no order is written
  // without them.
  server.fail('QW_warrantyOrder_get_payment', { code: 500, msg: '请稍后再试' }, 1)
  await submit(page)
  await says(page, '请稍后再试')
  expect(orders()).toEqual([])

  // Here the order request goes out but its answer never arrives, so the page cannot know whether
  // the order exists.
  server.fail('QW_warrantyOrder_addNew', 'lose')
  await submit(page)
  await says(page, '加载失败')
  // Taken from the log and not assumed to be 1. What matters is that it does not grow once the
  // question about a repeat is answered with 取消.
  const attempts = orders().length
  expect(orders()[0]).toMatchObject({ payment: '1' })
  await submit(page)
  await asks(page, '上次提交可能已成功，是否再次提交？')
  await answer(page, '取消')
  expect(orders()).toHaveLength(attempts)
})

test("a new order's input survives an expired login, but not leaving its page", async ({
  page,
  server,
}) => {
  // Created before any page is open, which is fine because a locator searches only when it is
  // used. It then serves for each form opened in this test.
  const client = shown(page).getByPlaceholder('可填写客户姓名')
  await startAt(page, 'engineer', `${folder}/addBw`, { param: { type: 1 } })
  await enterOrder(page)
  await button(page, '更多客户信息').click()
  await page.getByPlaceholder('可填写客户电话').fill('13800000000')
  server.fail('QW_warrantyOrder_addNew', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await submit(page)
  await fillSignIn(page)
  // Signing in again does not need to lead back to the form. The draft has to be found when the
  // form is next opened from the list.
  await openPage(page, `${folder}/orderList`)
  await button(page, '新增保外订单').click()
  await expect(client).toHaveValue('周敏')
  await expect(page.getByPlaceholder('可填写客户电话')).toHaveValue('13800000000')
  // The chosen service is part of the draft too, as its price of 80 shows.
  await expect(shown(page).locator('.action-bar')).toContainText('¥80')
  // Leaving by the page's own button gives the draft up, unlike the expired login above.
  await button(page, '返回').click()
  await button(page, '新增保外订单').click()
  await expect(client).toHaveValue('')

  // The same rule once more, now after an order has gone through: input started on the following
  // form must not outlive that form either.
  await enterOrder(page)
  await submit(page)
  await expect(button(page, '去收款')).toBeVisible()
  await button(page, '返回').click()
  await button(page, '新增保外订单').click()
  await client.fill('王芳')
  await button(page, '返回').click()
  await button(page, '新增保外订单').click()
  await expect(client).toHaveValue('')
})

test('an order whose page is left during its write says so, is listed and ends its draft', async ({
  page,
  server,
}) => {
  const release = await holdBack(page, /saveBwOrder/)
  await startAt(page, 'engineer', `${folder}/orderList`)
  await button(page, '新增保外订单').click()
  await enterOrder(page)
  // The wait is set up together with the tap, so the request cannot slip by unnoticed. Going back
  // earlier could leave the page before anything was sent.
  await Promise.all([page.waitForRequest(/saveBwOrder/), submit(page)])
  await page.goBack()
  // The write is still held, so the list shows the four old orders. After the release it must grow
  // to five without the test reloading it.
  await expect(shown(page).getByRole('article')).toHaveCount(4)
  release()
  await says(page, '提交成功')
  await expect(shown(page).getByRole('article')).toHaveCount(5)
  await button(page, '新增保外订单').click()
  // The order was written although its page had gone, so its input must not come back as a draft
  // and invite a second order.
  await expect(page.getByPlaceholder('可填写客户姓名')).toHaveValue('')
  expect(sent(server, 'QW_warrantyOrder_addNew')).toHaveLength(1)
})

test('a revoke that is answered after its dialog was closed still updates the list', async ({
  page,
}) => {
  const release = await holdBack(page, /revokeSalesOrder/)
  await startAt(page, 'engineer', `${folder}/orderList`)
  await cardWith(page, '已收款').getByRole('button', { name: '撤单' }).click()
  await confirmPick(page)
  // Going back closes the dialog while the revocation is still on its way; it does not cancel the
  // request.
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  release()
  await says(page, '撤单成功')
  // One order was revoked from the start, so the late answer has to bring the count to two.
  await expect(cardWith(page, '已撤单')).toHaveCount(2)
})

test('two quick project choices keep the payee of the second', async ({ page, server }) => {
  // Matches the first project only, so the payee of the second one arrives at once and is followed
  // by the late answer of the first.
  const firstPayee = /getPayeeOrganization\?projectId=2101/
  const release = await holdBack(page, firstPayee)
  await startAt(page, 'engineer', `${folder}/addBw`, { param: { type: 1 } })
  await choose(page, '项目', '远航保险办公设备外包')
  // Picked under the first project and dropped by the change: the total at the end is 80, the
  // price of the service alone.
  await pick(page, '备件', '内存条')
  await choose(page, '项目', '江南银行自助设备维保')
  await expect(text(page, '静安服务站')).toBeVisible()
  // Set up before the release, as the answer could otherwise have passed already. Going on before
  // it arrives would leave the overtaking unproven.
  const lateAnswer = page.waitForResponse(firstPayee)
  release()
  await lateAnswer

  await page.getByPlaceholder('可填写客户姓名').fill('沈国强')
  await pick(page, '服务项目', '上门检测')
  await submit(page)
  await expect(button(page, '去收款')).toBeVisible()
  expect(sent(server, 'QW_warrantyOrder_addNew')).toMatchObject([
    { projectId: '2102', payeeOrganizationId: '2', payeeCompanyId: 'zd2', totalPrice: '80' },
  ])
})

test('a sale from a work order waits for its payee and keeps its input after a refusal', async ({
  page,
  server,
}) => {
  // Looks the order up by its condition and not by a fixed id: it must be the engineer's, belong
  // to project 2101, have 现场处理 as its latest step and not be suspended.
  const { id, code } = server.world.incidents.list.find(
    ({ handler, project, records, hangUp }) =>
      handler === 'engineer' &&
      project.id === '2101' &&
      records.at(-1)?.step.name === '现场处理' &&
      !hangUp,
  )!
  await startAt(page, 'engineer', 'pages/module/workorder/detail', { id: { id } })
  await shown(page).getByRole('button', { name: '更多' }).click()
  server.fail('QW_warrantyOrder_get_PayeeServiceStation', 'drop')
  await text(page, '保外订单').click()
  await page.getByPlaceholder('可填写客户姓名').fill('周敏')
  await pick(page, '服务项目', '系统重装')

  // Listens before the tap, because submitting asks for the payee once more and that request fails
  // right away. The form must then be ready for another try, with no order written.
  const lost = page.waitForEvent('requestfailed')
  await submit(page)
  await lost
  await expect(button(page, '确定')).toBeVisible()
  expect(sent(server, 'QW_warrantyOrder_addNew')).toEqual([])

  server.heal('QW_warrantyOrder_get_PayeeServiceStation')
  server.fail('QW_warrantyOrder_addNew', { code: 500, msg: '请稍后再试' }, 1)
  await submit(page)
  await says(page, '请稍后再试')
  // Nothing is entered again after the refusal. The stored order must still have the service line
  // and the link to the work order it came from.
  await submit(page)
  await expect(button(page, '去收款')).toBeVisible()
  expect(server.world.paidOrders.list.at(-1)).toMatchObject({
    source: { incidentId: id, incidentCode: code },
    lines: [{ productName: '系统重装' }],
  })
})

test('unfinished orders are revoked, deleted, synchronised and given an invoice', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', `${folder}/orderList`)
  await cardWith(page, '已收款').getByRole('button', { name: '撤单' }).click()
  // This order offers a single way of revoking, the one without a refund.
  await expect(page.getByRole('radio')).toHaveText(['撤单不退款'])
  await confirmPick(page)
  await expect(cardWith(page, '已撤单')).toHaveCount(2)
  // Deletes one of the two revoked orders, and the other must stay in the list.
  await cardWith(page, '已撤单').first().getByLabel('删除').click()
  await asks(page, '是否确认删除此保外订单？')
  await answer(page)
  await expect(cardWith(page, '已撤单')).toHaveCount(1)

  await cardWith(page, '未同步').getByText('待补充开票信息').click()
  await button(page, '确认提交并去付款').click()
  await says(page, '提交成功,跳转付款页面')
  // An order that is not synchronised yet has to go through this step before its payment can be
  // collected.
  await button(page, '同步').click()
  await button(page, '去收款').click()
  await expect(text(page, '¥384')).toBeVisible()
  expect(sent(server, 'QW_warrantyOrder_save_invoiceInfo')).toMatchObject([{ type: '' }])
})

test('a payment reported after the collection page was left opens nothing', async ({
  page,
  server,
}) => {
  unpaidOrder(server).polls = 99
  // Holds the answer of the status request, so that it comes in only after the collection page has
  // been left.
  const release = await holdBack(page, /selectPayStatus/)
  await page.clock.install()
  await startAt(page, 'engineer', `${folder}/orderList`)
  await button(page, '待收款').click()
  await expect(page.getByAltText('支付二维码')).toBeVisible()
  const poll = page.waitForRequest(/selectPayStatus/)
  await page.clock.fastForward(15_000)
  await poll
  await button(page, '返回').click()
  await expect(button(page, '待收款')).toBeVisible()
  release()
  // Makes sure the late answer has really reached the browser before checking that it changes
  // nothing.
  await (await poll).response()

  // Ten more seconds would be enough to show a timer left running: the log must still hold just
  // the one status request.
  await page.clock.fastForward(10_000)
  await shown(page).getByRole('tab', { name: '未完成' }).click()
  await expect(shown(page).getByRole('article')).toHaveCount(3)
  expect(sent(server, 'QW_warrantyOrder_get_payStatus')).toHaveLength(1)
})

test('the customer sees the payment code without signing in', async ({ page, server }) => {
  // Opens the page without startAt, so there is no session behind it.
  await openPage(page, `${folder}/paymentEmail`, { param: { id: unpaidOrder(server).id, type: 0 } })
  await expect(text(page, '¥600')).toBeVisible()
  // An image that failed to load has a natural width of 0, and being visible alone would not
  // reveal that.
  await expect(page.getByAltText('支付二维码')).not.toHaveJSProperty('naturalWidth', 0)

  // A script in place of a document address must be answered by the message and not opened.
  await openPage(page, `${folder}/invoicePreview`, { param: { e: 'javascript:alert(1)' } })
  await expect(text(page, '无法打开此地址')).toBeVisible()
})
