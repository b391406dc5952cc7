/*
 * Covers the engineer's own stock: sending it back by count or by barcode, and applying it to an
 * order. The tests set the available units on the server, submit through the sheets, and check the
 * resulting counts or the recorded requests. Several change the stock behind the page or interrupt
 * a submission, because a return or an application must use present counts, keep its input, and
 * not be booked twice by accident.
 */
import { expect, fillSignIn, openPage, sent, startAt, test } from '../support/app'
import { answer, asks, barItem, button, says, shown, tab } from '../support/screen'
import { close, fillCourier, linesOf, sheet, startOnParts, tapIn, tick } from './support'

test('stock is returned by count and by barcode', async ({ page, server }) => {
  const disks = server.world.parts.stock.find(({ owner }) => owner === 'stockist')!
  // Skips the second unit: the first is good and the third is DOA, which the barcode sheet
  // confirms below.
  const [good, , doa] = disks.units.map(({ barcode }) => barcode)
  const card = (name: string) => shown(page).getByRole('article').filter({ hasText: name }).first()
  await startOnParts(page)
  await tab(page, '我的库存').click()

  await card('固态硬盘').getByRole('button', { name: '查看条码' }).click()
  await expect(sheet(page, '查看条码')).toContainText(`${doa}DOA`)
  await close(page, '查看条码')
  await button(page, '批量退返').click()
  await says(page, '请选择备件')

  for (const name of ['512G 固态硬盘', '进纸搓轮', '90W 电源适配器']) await tick(page, name)
  await button(page, '批量退返').click()
  const returned = (name: string) => sheet(page, '批量退返').getByRole('article', { name })
  await returned('电源适配器').getByRole('button', { name: '移除' }).click()
  // Removing a part inside the sheet must also untick it in the list behind, or it would come back
  // with the next return.
  await expect(page.getByRole('checkbox', { name: '电源适配器' })).not.toBeChecked()
  await returned('进纸搓轮').getByRole('button', { name: '减少好件' }).click()
  await fillCourier(page)
  await tapIn(page, '批量退返', '确认')
  // The disk is returned by barcode and none is chosen yet, so all its counts are 0. That blocks
  // the whole batch, although the rollers have a count.
  await says(page, '好件、故障件、DOA数量都为0,不能退返')

  await button(page, '选择条码').click()
  await tick(page, good!)
  await tick(page, doa!)
  await tapIn(page, '查看条码', '确认')
  await tapIn(page, '批量退返', '确认')
  await says(page, '批量退返成功')
  await expect(card('固态硬盘')).toContainText('好件可用1DOA0故障件1占用0在途2')
  // Of three good rollers the count was lowered by one, so two are sent and one stays available.
  await expect(card('进纸搓轮')).toContainText('好件可用1DOA0故障件0占用1在途3')
  expect(disks.units.map(({ barcode }) => barcode)).not.toContain(good)

  // The next parcel doesn't inherit the waybill of the one that has been sent.
  await tick(page, '进纸搓轮')
  await button(page, '批量退返').click()
  await expect(page.getByPlaceholder('请填写物流单号')).toHaveValue('')
})

test('ticked stock stays ticked over a reload, and is returned with its present counts', async ({
  page,
  server,
}) => {
  await startOnParts(page)
  await tab(page, '我的库存').click()
  await tick(page, '进纸搓轮')
  await barItem(page, '工单').click()
  await expect(page).toHaveURL(/workorderlist/)
  const rollers = server.world.parts.stock.find(
    ({ owner, material }) => owner === 'stockist' && material.name === '进纸搓轮',
  )!
  // Takes away one of the three rollers while another page is open, so the list the engineer left
  // is out of date.
  rollers.units.shift()
  // The slow reload lets the tap on 批量退返 come before the new counts. The sheet must end up with 2,
  // not with the remembered 3.
  server.fail('getUserStockList', { late: 1500 }, 1)
  await barItem(page, '备件').click()
  await button(page, '批量退返').click()
  await expect(sheet(page, '批量退返').getByRole('article')).toContainText('好件2')
})

test('a stray tap keeps the return open, and after a refusal the next one has the present counts', async ({
  page,
  server,
}) => {
  const returning = sheet(page, '批量退返')
  await startOnParts(page)
  await tab(page, '我的库存').click()
  await tick(page, '进纸搓轮')
  await button(page, '批量退返').click()
  await fillCourier(page)
  // A tap near the top edge of the screen must not close the sheet, or the courier data entered
  // above would be lost.
  await page.touchscreen.tap(200, 20)
  const rollers = server.world.parts.stock.find(
    ({ owner, material }) => owner === 'stockist' && material.name === '进纸搓轮',
  )!
  // The stock drops to two while the open sheet still offers three, so the server refuses. The
  // sheet keeps its 3 until it is reopened; then it shows 2, with the waybill number kept.
  rollers.units.shift()
  await tapIn(page, '批量退返', '确认')
  await says(page, '库存不足')
  await expect(returning.getByRole('article')).toContainText('好件3')

  await close(page, '批量退返')
  await button(page, '批量退返').click()
  await expect(returning.getByRole('article')).toContainText('好件2')
  await expect(page.getByPlaceholder('请填写物流单号')).toHaveValue('JD7001')
  await tapIn(page, '批量退返', '确认')
  await says(page, '批量退返成功')
})

test('a stock return keeps its counts over an expired login', async ({ page, server }) => {
  async function open() {
    await tab(page, '我的库存').click()
    await tick(page, '进纸搓轮')
    await button(page, '批量退返').click()
  }
  await startOnParts(page)
  await open()
  await button(page, '减少好件').click()
  await button(page, '减少好件').click()
  await fillCourier(page)
  server.fail('batchReturnByUserStock', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await tapIn(page, '批量退返', '确认')

  await fillSignIn(page, 'stockist')
  await barItem(page, '备件').click()
  // The part is ticked again after signing in, but neither the count nor the courier data is
  // entered again.
  await open()
  await tapIn(page, '批量退返', '确认')
  await says(page, '批量退返成功')
  const [refused, accepted] = sent(server, 'batchReturnByUserStock')
  // Lowering 3 twice gives 1. The accepted request must equal the refused one, so the count has
  // not gone back to 3 on the way.
  expect(accepted).toEqual(refused)
  expect(accepted).toMatchObject({ list: [{ availableCount: 1 }] })
})

test('parts are applied for from the own stock; base materials need an address', async ({
  page,
  server,
}) => {
  await startOnParts(page)
  // Waits for the first list and fixes the starting count of 3, against which the 4 after the
  // application is compared.
  await expect(tab(page, '待收货')).toHaveText('待收货3')
  await openPage(page, 'pages/module/part/applyParts/applyPart', {
    id: { projectId: '2101', incidentId: '30212', incidentCode: 'GD2600212', address: '' },
  })
  await tab(page, '基础备件物料').click()
  await page.getByPlaceholder('请输入关键字搜索').fill('灯泡')
  await button(page, '搜索').click()
  await expect(shown(page).getByRole('checkbox')).toHaveCount(1)
  await tick(page, '投影机灯泡')
  await button(page, '确认申请').click()
  // The page was opened with an empty address, which stops base materials but not parts from the
  // own stock.
  await says(page, '请到备件信息页面维护个人地址信息')

  await tab(page, '我的备件库存').click()
  await button(page, '查看条码').click()
  await expect(sheet(page, '查看条码').getByText(/^SN/)).toHaveCount(4)
  await close(page, '查看条码')
  await tick(page, '90W 电源适配器')
  await button(page, '下一步').click()
  const more = sheet(page, '申请备件(GD2600212)').getByRole('button', { name: '增加申请数量' })
  await more.click()
  // Two adapters are available: the count starts at 1, one tap makes it 2, and the button must
  // then refuse to go higher.
  await expect(more).toBeDisabled()
  await button(page, '确认申请').click()
  await says(page, '申请成功')

  await expect(tab(page, '待收货')).toHaveText('待收货4')
  expect(sent(server, 'savePartBatch')).toHaveLength(1)
  // Two pieces give two lines, although a single request was sent.
  expect(linesOf(server, 212).filter(({ fromStock }) => fromStock)).toHaveLength(2)
  await tab(page, '我的库存').click()
  await expect(shown(page).getByRole('article').filter({ hasText: '电源适配器' })).toContainText(
    '好件可用0DOA0故障件0占用2',
  )
})

test('an application keeps its parts and counts over an expired login', async ({
  page,
  server,
}) => {
  const openApplication = () =>
    openPage(page, 'pages/module/part/applyParts/applyPart', {
      id: { projectId: '2101', incidentId: '30212', incidentCode: 'GD2600212', address: '' },
    })
  await startOnParts(page)
  await expect(tab(page, '待收货')).toHaveText('待收货3')
  await openApplication()
  await tick(page, '90W 电源适配器')
  await button(page, '下一步').click()
  await button(page, '增加申请数量').click()
  server.fail('savePartBatch', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '确认申请').click()

  await fillSignIn(page, 'stockist')
  await openApplication()
  // Nothing is ticked or counted after signing in; the restored application has to be ready to
  // send, and equal to the refused one.
  await button(page, '确认申请').click()
  await says(page, '申请成功')
  const [refused, accepted] = sent(server, 'savePartBatch')
  expect(accepted).toEqual(refused)
})

test('a stock return without an answer is never sent again unasked', async ({ page, server }) => {
  await startOnParts(page)
  await tab(page, '我的库存').click()
  await tick(page, '进纸搓轮')
  await button(page, '批量退返').click()
  await fillCourier(page)
  server.fail('batchReturnByUserStock', { status: 502 }, 1)
  await tapIn(page, '批量退返', '确认')
  await says(page, '网络错误')

  await close(page, '批量退返')
  // The failed attempt has cleared the tick, so the part is chosen again, while the waybill number
  // is still filled in.
  await tick(page, '进纸搓轮')
  await button(page, '批量退返').click()
  await expect(page.getByPlaceholder('请填写物流单号')).toHaveValue('JD7001')
  await button(page, '减少好件').click()
  // The previous attempt got no usable answer, so the app must ask before sending. This one is
  // booked, but its answer is lost too.
  server.fail('batchReturnByUserStock', 'lose', 1)
  await tapIn(page, '批量退返', '确认')
  await asks(page, '上次提交可能已成功')
  await answer(page)
  // The reloaded stock shows that the second attempt was booked.
  await says(page, '批量退返成功')
  await expect(sheet(page, '批量退返')).toBeHidden()
})

test('an application without an answer asks before it is sent again', async ({ page, server }) => {
  await startAt(page, 'stockist', 'pages/module/part/applyParts/applyPart', {
    id: { projectId: '2101', incidentId: '30212', incidentCode: 'GD2600212', address: '桂平路' },
  })
  await tab(page, '基础备件物料').click()
  await tick(page, '投影机灯泡')
  await button(page, '确认申请').click()
  server.fail('savePartBatch', 'lose', 1)
  await tapIn(page, '申请备件', '确认申请')
  await says(page, '加载失败')
  await tapIn(page, '申请备件', '确认申请')
  await asks(page, '上次提交可能已成功')
  await answer(page, '取消')
  // The first application was stored and only its answer was lost. Declining the question must
  // leave it as the only request.
  expect(sent(server, 'savePartBatch')).toHaveLength(1)
})
