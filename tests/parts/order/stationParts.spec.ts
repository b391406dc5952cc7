/*
 * Drives the parts screens of single orders in a browser against a test server whose data and
 * recorded requests the tests can reach. The first test is one long chain on order 220: a
 * registered part is deleted, a faulty one is entered, and a replacement is applied for and then
 * cancelled, so each stage needs the state left by the one before. The other tests open their own
 * order or page and check what it displays and which actions it offers.
 */
import { expect, openPage, sent, startAt, test } from '../../support/app'
import { answer, asks, button, says, shown } from '../../support/screen'
import { linesOf } from '../support'
import { block, card, fill, openParts, tapOn } from './support'

const disk = '1.2T SAS 硬盘'

test('a station part is registered, applied for and cancelled', async ({ page, server }) => {
  await openParts(page, 220)
  await tapOn(card(page, disk), '申请好件')
  await expect(shown(page)).toContainText('针对物料为：QM-SAS12的库存列表')
  await page.goBack()
  await tapOn(card(page, disk), '删除')
  await answer(page)
  await expect(card(page, disk)).toHaveCount(0)

  await button(page, '坏件登记').click()
  await expect(page.getByPlaceholder('1.输入坏件编码')).toBeVisible()
  await button(page, '坏件登记').click()
  await says(page, '请输入坏件编码')
  await fill(page, '1.输入坏件编码', 'QM-SAS12')
  await fill(page, '3.输入坏件条码', 'A&B=1')
  await expect(page.getByPlaceholder('2.输入坏件名称')).toHaveValue(disk)
  // The count of 1 uses the failure up on the first registration, so the tap on 重试 gets a real
  // answer.
  server.fail('PARTS_LIST', { code: 500, msg: '库存查询失败' }, 1)
  await button(page, '坏件登记').click()
  await says(page, '库存查询失败')
  await button(page, '重试').click()

  await expect(card(page, '1.8T')).toContainText('有2替')
  await tapOn(card(page, '1.8T'), '申请好件')
  await answer(page)
  await asks(page, '申请已提交，请等待库房分配')
  await answer(page, '确认')
  // The barcode contains & and =, which would split an unencoded parameter; here it must arrive
  // whole. Matching against a one-element array also proves that a single application was sent.
  expect(sent(server, 'PARTS_APPLY')).toMatchObject([
    { newPartCode: 'QM-SAS18', oldBarCode: 'A&B=1', userPrice: '2150.00', userId: 'orderparts' },
  ])
  const good = block(page, disk, '好件')
  await expect(good).toContainText('待分配')
  expect(linesOf(server, 220)).toHaveLength(2)

  // With an empty message the app has to supply its own text. The first round of the loop meets
  // this one failure and the second succeeds, so the block must still offer 取消申请 after a failure.
  server.fail('PARTS_CANCEL_APPLY', { code: 500, msg: '' }, 1)
  for (const text of ['取消失败，请联系管理员', '取消成功']) {
    await tapOn(good, '取消申请')
    await answer(page)
    await says(page, text)
  }
  await expect(good).toContainText('已撤销')
  expect(linesOf(server, 220)).toHaveLength(1)
})

test('a direct shipment shows its own state and times, and cannot be cancelled', async ({
  page,
}) => {
  await openParts(page, 224)
  const good = block(page, '1.8T SAS 硬盘', '好件')
  await expect(good).toContainText(/直发运输中.*【分配时间】\d.*【发货时间】\d.*【收货时间】无/)
  await expect(good.getByRole('button')).toHaveCount(0)
})

test('the read-only screen shows the parts and offers no action', async ({ page, server }) => {
  linesOf(server, 223)[0]!.use = { type: 2, desc: '', returnBarcode: '', photoIds: [] }
  for (const [number, text] of [
    [220, disk],
    [221, '350W 工控电源'],
    [223, /桂平路.*【使用类型】好件未使用/],
  ] as const) {
    await openParts(page, number, 'project-detail', 'coordinator')
    await expect(page).toHaveURL(/chaKanPartDetail/)
    await expect(shown(page)).toContainText(text)
    // The locator must resolve to one element, so a second button on the screen fails this check
    // as well.
    await expect(shown(page).getByRole('button')).toHaveAccessibleName('返回')
  }
})

test('the pages of a borrowed part show it, and say that saving is not ready', async ({ page }) => {
  // The lone % makes a surplus decodeURIComponent throw, so the name appears intact below only if
  // the parameter is decoded as often as it was encoded.
  const id = { partsSystemId: '77', incidentCode: 'GD2600220', partName: '风扇 100%' }
  await startAt(page, 'orderparts', 'pages/module/workorder/partWorker/partReturn', { id })
  await expect(page.getByRole('img', { name: '二维码' })).toBeVisible()
  await openPage(page, 'pages/module/workorder/partWorker/partRecord', { id })
  await expect(shown(page)).toContainText(/工单编号：GD2600220.*风扇 100%/)
  await button(page, '坏件登记').click()
  await says(page, '即将上线此功能')
})
