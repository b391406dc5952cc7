/*
 * Checks the delivery address of an order and the courier return of personal stock. The address
 * tests go from the parts page to the address list and then into the application for parts, which
 * has to carry the address saved last. They prepare addresses directly in server.world and delay
 * or refuse single answers to catch the page using an outdated one. The last test walks through
 * the return sheets and ends with a lost answer.
 */
import { expect, sent, test } from '../../support/app'
import { holdBack } from '../../support/network'
import { button, says, shown } from '../../support/screen'
import { addPhotoBy, fillCourier, sheet, tapIn } from '../support'
import { block, openParts } from './support'

test('the tapped address is the saved one after a second page has loaded', async ({
  page,
  server,
}) => {
  // Adds enough addresses for the list to need a second page, which is loaded only by scrolling.
  for (let number = 1; number <= 12; number++) {
    const given = { regionId: '310104', mobile: '13800010017', isDefault: 0 }
    server.world.addresses.put('orderparts', { ...given, address: `虹漕路 ${number} 号` })
  }
  // Finds a row by part of its name. The space before the number keeps 虹漕路 2 号 from matching 虹漕路
  // 12 号 too.
  const row = (name: string) => shown(page).getByRole('checkbox', { name })
  await openParts(page, 223)
  await button(page, '维护收货地址').click()
  await expect(row('桂平路')).toBeChecked()
  // Tapping the ticked row clears it, and confirming with no address chosen must be refused.
  await row('桂平路').click()
  await button(page, '确认').click()
  await says(page, '请选择备件收货地址')

  await row('虹漕路 2 号').click()
  await row('虹漕路 9 号').scrollIntoViewIfNeeded()
  // Bringing the end of the list into view loads the next page. The earlier tap must survive that,
  // with exactly one box ticked.
  await shown(page).locator('.scroller__end').scrollIntoViewIfNeeded()
  await expect(row('虹漕路 12 号')).toBeVisible()
  await expect(shown(page).getByRole('checkbox', { checked: true })).toHaveCount(1)

  await button(page, '新增收货地址').click()
  await expect(page).toHaveURL(/gongEditAddress.*orderparts/)
  await page.goBack()

  server.fail('incReceiverAddressChooseSave', { code: 500, msg: '备件已发货' }, 1)
  await button(page, '确认').click()
  await says(page, '备件已发货')
  // The second tap follows the refusal without a new choice, so address 2 must still be the one
  // selected.
  await button(page, '确认').click()
  const address = shown(page).getByRole('region', { name: '收货地址' })
  // The asterisks are escaped because the screen shows the phone number with its middle four
  // digits masked.
  await expect(address).toContainText(/虹漕路 2 号.*马文斌138\*{4}0017/)

  await button(page, '申请备件').click()
  await expect(page).toHaveURL(new RegExp(`applyPart.*${encodeURIComponent('虹漕路')}`))
  await shown(page).getByRole('tab', { name: '基础备件物料' }).click()
  await row('投影机灯泡').click()
  await button(page, '确认申请').click()
  await tapIn(page, '申请备件(GD2600223)', '确认申请')
  await expect(block(page, '投影机灯泡', '收件')).toContainText('待收货')
})

test('the address that is confirmed is the present default', async ({ page, server }) => {
  // Without an address of its own the order falls back on the engineer's default, which is ticked
  // in advance.
  server.world.orderParts.addresses.delete('30223')
  await openParts(page, 223)
  await button(page, '维护收货地址').click()
  await expect(shown(page).getByRole('checkbox', { name: '桂平路' })).toBeChecked()
  await button(page, '新增收货地址').click()
  await expect(page).toHaveURL(/gongEditAddress/)
  const given = { regionId: '310104', mobile: '13800010017', isDefault: 1 }
  server.world.addresses.put('orderparts', { ...given, address: '虹漕路 1 号' })
  // Delays the next list by 1.5 seconds, so that 确认 is tapped while the old default may still be
  // on screen. The new default, added meanwhile, is the one that must be saved.
  server.fail('incReceiverAddressChooseList', { late: 1500 }, 1)
  await page.goBack()
  await button(page, '确认').click()
  await expect(shown(page).getByRole('region', { name: '收货地址' })).toContainText('虹漕路')
})

test('the application opens only with the address as it is now', async ({ page, server }) => {
  server.world.orderParts.addresses.delete('30223')
  await openParts(page, 223)
  await button(page, '维护收货地址').click()
  await expect(shown(page).getByRole('checkbox', { name: '桂平路' })).toBeChecked()
  // Keeps the parts page from refreshing after the address is saved, so the next tap finds it with
  // outdated data.
  const release = await holdBack(page, 'app/inc/getParts')
  server.fail('getEngineerAddress', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '确认').click()

  await button(page, '申请备件').click()
  release()
  // If the current address cannot be fetched, the application must stay closed instead of opening
  // with the old one. The next tap asks again and succeeds.
  await says(page, '系统繁忙')
  await button(page, '申请备件').click()
  await expect(page).toHaveURL(new RegExp(`applyPart.*${encodeURIComponent('桂平路')}`))
})

test('a marked personal-stock part is returned by courier', async ({ page, server }) => {
  const title = '选择退返件(GD2600212)'
  await openParts(page, 212, 'detail', 'stockist')
  await button(page, '去退返').click()
  await tapIn(page, title, '下一步')
  // Going on without a tick is refused, even though a returnable part is listed.
  await says(page, '暂无退返件')
  const part = sheet(page, title).getByRole('checkbox')
  await expect(part).toContainText(/备件1YH-DY220.*换件需归还.*坏件条码/)
  await part.click()
  await tapIn(page, title, '下一步')
  await addPhotoBy(page, '快递面单')
  await fillCourier(page)
  // The answer is lost, but the part has left the list of returnable parts.
  server.fail('batchReturnByIncident', 'lose', 1)
  await tapIn(page, '填写物流信息', '确认退返')
  await says(page, '批量退返成功')
  await expect(block(page, '定影组件', '退返')).toContainText(/远航保险上海备件库.*JD7001/)
  // The array must match in length as well, so the lost answer may not cause a second return
  // request.
  expect(sent(server, 'batchReturnByIncident')).toMatchObject([{ incidentCode: 'GD2600212' }])
})
