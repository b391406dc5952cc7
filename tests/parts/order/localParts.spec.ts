/*
 * Follows local parts of a work order from being added and received to being returned, kept or
 * written off. Tests start on the order, on its parts page or directly on a form, and move between
 * them as a user would. linesOf hands out the server's own part lines, so a test can prepare a
 * line beforehand and check the same object after the taps. Some answers are lost on purpose, to
 * show that the page finds out what was really saved.
 */
import type { Page } from '@playwright/test'
import { receiptIdOf } from '../../../backend/areas/parts/lines'
import { expect, openPage, sent, startAt, test } from '../../support/app'
import { answer, asks, button, choose, says, shown } from '../../support/screen'
import { addPhotoBy, close, linesOf, sheet, tapIn } from '../support'
import { block, card, fill, openParts, tapOn, tapParts } from './support'

// Grants the location in advance, so no permission prompt gets in the way and the position is the
// same in each run.
test.use({ permissions: ['geolocation'], geolocation: { latitude: 31.2286, longitude: 121.4518 } })

/**
 * Expects a form with the shipping fields to be open already. It leaves the submitting to the
 * caller, since receipts and returns end with different buttons.
 */
async function fillShipment(page: Page, waybill: string) {
  await choose(page, '物流发货商', '京东物流')
  await fill(page, '填写发货单号', waybill)
  await fill(page, '请填写发/收件人手机号', '13800010017')
}

test('an order can be closed once its local part is marked and returned', async ({
  page,
  server,
}) => {
  await startAt(page, 'orderparts', 'pages/module/workorder/detail', { id: { id: '30221' } })
  await button(page, '关单').click()
  await expect(shown(page)).toContainText('您有 1 件备件未标记换件')
  // The warning about the unmarked part can be put off, which leads back to the order without
  // closing it.
  await button(page, '稍后再说').click()
  await tapParts(page)

  const power = card(page, '350W 工控电源')
  // Needed twice: the first choice is thrown away by closing the sheet, the second is confirmed.
  const pickUnused = async () => {
    await tapOn(power, '请选择')
    await page.getByRole('option', { name: '好件未使用' }).click()
  }
  await pickUnused()
  await close(page, '好件未使用')
  await tapOn(power, '退返')
  // Closing the sheet must not save the type, so the return is still refused here.
  await says(page, '请先选择使用类型')
  await pickUnused()
  await tapIn(page, '好件未使用', '确定')
  await expect(sheet(page, '好件未使用')).toBeHidden()

  await tapOn(power, '退返')
  await expect(page.getByPlaceholder('请输入物料条码')).toHaveValue('SN270102')
  await fillShipment(page, 'JD8001')
  await button(page, '提交').click()
  // The shipping details alone are not enough; a photo of the nameplate is required before the
  // return is accepted.
  await says(page, '备件铭牌不能为空')
  await addPhotoBy(page, '备件铭牌')
  await button(page, '提交').click()
  const returned = block(page, '350W 工控电源', '退返')
  await expect(returned).toContainText(/JD8001.*【退返类型】好件退返/)
  await expect(returned.getByRole('button', { name: /^IMG_1/ })).toBeVisible()

  // Back on the order, the same button now leads to the closing form, as the part is both marked
  // and returned.
  await page.goBack()
  await button(page, '关单').click()
  await choose(page, '关单原因', '维修完成')
  await button(page, '保存').click()
  await answer(page)
  await asks(page, '当前单据关闭成功！')
  expect(server.world.incidents.find('30221').state).toBe('closed')
})

test('correcting a waybill number keeps the signing time and the photo', async ({
  page,
  server,
}) => {
  const line = linesOf(server, 213)[2]!
  // Values the correction must not touch. Months count from 0 in a Date, so the 4 is May. The
  // photo ids keep their places, with the two unused slots behind the first.
  const kept = {
    signed: new Date(2025, 4, 6, 7, 8),
    slotPhotoIds: [server.world.parts.samplePhotoId, '', ''],
  }
  // Done before the page opens, so that the form loads this signing time and photo and has to send
  // them back unharmed.
  Object.assign(line.back!, kept)
  await openParts(page, 213, 'detail', 'stockist')
  const returned = block(page, '350W 工控电源', '退返')

  server.fail('PAPRT_LOCAL_RETURN_MODIFY', { code: 500, msg: '系统繁忙' }, 1)
  // The refusal already hits the opening of the form, before anything has been changed. The retry
  // then loads it.
  await tapOn(returned, '编辑')
  await says(page, '系统繁忙')
  await button(page, '重试').click()
  await expect(shown(page)).toContainText('故障件须贴好挂签')
  await fill(page, '填写发货单号', 'JD8002')
  await button(page, '提交').click()
  await expect(returned).toContainText('JD8002')
  expect(line.back).toMatchObject(kept)

  await tapOn(returned, '删除')
  await asks(page, '是否删除当前退返信息?')
  await answer(page)
  await expect(returned).toHaveCount(0)
  // Deleting the return does not remove the part: its receipt remains and waits for a return
  // again.
  await expect(block(page, '350W 工控电源', '收件')).toContainText('【备件状态】待退返')
})

test('local and pre-positioned parts are added, signed for and deleted', async ({
  page,
  server,
}) => {
  await openParts(page, 222)
  await button(page, '添加备件').click()
  // The ampersand would cut the code short if it were put into a query without encoding.
  await fill(page, '请输入物料编码', 'RH-XL&01')
  await fill(page, '请输入物料名称', 'USB 延长线')
  await button(page, '确认添加').click()
  await expect(card(page, 'USB 延长线')).toContainText('编码：RH-XL&01')
  // The deletion may be carried out while its answer gets lost, so the page must still end with
  // the part gone and a message of success.
  server.fail('PARTS_LOCAL_REMOVE_BORROW', 'lose', 1)
  await tapOn(card(page, 'USB 延长线'), '删除')
  await answer(page)
  await says(page, '删除成功')
  await expect(shown(page)).toContainText('该工单暂无备件')

  await button(page, '添加前置备件').click()
  const units = sheet(page, '备件申请').getByRole('checkbox')
  await fill(page, '请输入关键字搜索', '触摸屏')
  await tapIn(page, '备件申请', '搜索')
  await expect(units).toHaveCount(2)
  // Emptying the field brings back all five units by itself, without another tap on the search
  // button.
  await fill(page, '请输入关键字搜索', '')
  await expect(units).toHaveCount(5)
  await units.nth(1).click()
  server.fail('localPartsSubmit', { code: 500, msg: '库房盘点中' }, 1)
  await tapIn(page, '备件申请', '确定')
  await says(page, '库房盘点中')
  // The refusal must leave the tick in place, as the next tap on 确定 relies on it.
  await expect(units.nth(1)).toBeChecked()
  server.fail('localPartsSubmit', 'lose', 1)
  await tapIn(page, '备件申请', '确定')
  await expect(sheet(page, '备件申请')).toBeHidden()
  await expect(card(page, '扫码枪')).toContainText(/SN270201.*待收货/)

  await tapOn(card(page, '扫码枪'), '编辑')
  // The barcode belongs to the unit taken from stock, so signing for it must not change it.
  await expect(page.getByPlaceholder('请输入物料条码')).not.toBeEditable()
  await fillShipment(page, 'JD8003')
  await button(page, '请选择日期').click()
  await tapIn(page, '选择日期', '确定')
  await button(page, '确认签收').click()
  await expect(card(page, '扫码枪')).toContainText(/京东物流.*JD8003.*待退返/)
})

test('the part detail page opens the receipt form, and shows what it saved', async ({
  page,
  server,
}) => {
  // The same line id serves as both the part and the relation id in the address of the page.
  const { id } = linesOf(server, 211)[0]!
  await startAt(page, 'stockist', 'pages/module/part/borrowPartDetail', {
    id: { partsId: id, relationId: id, partsType: '1' },
  })
  await button(page, '签收').click()
  await expect(page.getByPlaceholder('请输入物料名称')).toHaveValue('读卡器')
  await fillShipment(page, 'JD8004')
  // With the answer lost, the waybill on the detail page has to come from what the server really
  // holds.
  server.fail('PARTS_LOCAL_ADD_BORROW', 'lose', 1)
  await button(page, '确认签收').click()
  await expect(shown(page)).toContainText('【物流单号】JD8004')
})

test('the receipt form of a part without a receipt asks the server', async ({ page, server }) => {
  await startAt(page, 'stockist', 'pages/module/workorder/partWorker/partBorrowModify', {
    id: { incidentId: '30211', relationId: '1', borrowId: '', isOpenPartsSn: 0 },
  })
  await button(page, '确认签收').click()
  await says(page, '请输入物料编码')
  // Even without a receipt to load, the form fetches its list of shippers, and does so just once.
  expect(sent(server, 'PARTS_LOCAL_GET_SHIPPERS')).toHaveLength(1)
})

test('a part is kept with a reason, and then written off', async ({ page, server }) => {
  const line = linesOf(server, 213)[0]!
  await startAt(page, 'stockist', 'pages/module/part/returnPartDetail', {
    id: { partsId: line.id, relationId: line.id, partsType: '2', beiTabIndex: 1 },
  })
  await button(page, '不归还').click()
  await button(page, '提交').click()
  await says(page, '请填写原因')
  await fill(page, '请填写不归还原因', '银行要求留存')
  // Uses an element handle, so that the second tap can't hit the page below after this one has
  // closed.
  const submit = await button(page, '提交').elementHandle()
  await submit?.click()
  await asks(page, '当前单据不归还成功！')
  await answer(page)
  // Clicks through the page itself, since Playwright's own click would wait for a button that is
  // visible and in place. This second tap must not send another request.
  await submit?.evaluate((element: HTMLElement) => element.click())
  await expect(button(page, '更改为退返')).toBeVisible()
  expect(sent(server, 'PARTS_LOCAL_NORETUEN')).toHaveLength(1)
  expect(line.noReturnReason).toBe('银行要求留存')
  await button(page, '更改为退返').click()
  // Changing the mind opens the return form with the barcode recorded when the part was used.
  await expect(page.getByPlaceholder('请输入物料条码')).toHaveValue(line.use!.returnBarcode)

  // The receipt id is derived with the backend's own helper, so the test follows the same scheme
  // as the server.
  await openPage(page, 'pages/module/workorder/partWorker/partwriteOff', {
    id: { borrowPartId: receiptIdOf(line), partsApplyRelationId: line.id },
  })
  await fill(page, '请填写原因', '已报损')
  await button(page, '提交').click()
  await asks(page, '当前单据核销成功！')
  expect(line.writtenOff).toBe('已报损')
})
