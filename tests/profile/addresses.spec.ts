/*
 * Checks how delivery addresses are listed, edited and saved, both in the user's own address list
 * and in the form that a work order opens. The tests fill in the form, let the server fail or
 * answer late at chosen points, and compare the page or the recorded requests with what should
 * have been saved. `enterAddress` supplies the same region and street to several of them.
 */
import type { Page } from '@playwright/test'
import { expect, sent, startAt, test } from '../support/app'
import { answer, asks, button, choose, says, shown } from '../support/screen'

async function enterAddress(page: Page) {
  // This city is chosen without a district below it, which is why the last test expects an empty
  // `countyId`.
  await choose(page, '所在地区', '广东省', '东莞市')
  await button(page, '确定').click()
  await page.getByPlaceholder('街道、楼牌号').fill('松山湖科苑路 8 号')
}

test('addresses are added, edited and deleted, and only one is the default', async ({ page }) => {
  const rows = shown(page).getByRole('article')
  await startAt(page, 'engineer', 'pages/tabBar/my/my')
  await button(page, '地址管理').click()
  await button(page, '新增收货地址').click()
  await expect(page.getByPlaceholder('请填写收货人手机号')).toHaveValue('13800010001')
  await enterAddress(page)
  await page.getByRole('switch').click()
  // A double click must save once: the list grows to three rows, not four.
  await button(page, '保存').dblclick()
  await expect(rows).toHaveCount(3)
  // The text is matched strictly against a single row, so a second row marked as default would
  // fail here too.
  await expect(rows.filter({ hasText: '默认' })).toHaveText(
    '广东省东莞市松山湖科苑路 8 号陈志远138****0001默认',
  )

  await rows.first().getByRole('button', { name: '编辑' }).click()
  await expect(shown(page).getByText('广东省-东莞市', { exact: true })).toBeVisible()
  await page.getByPlaceholder('请填写收货人手机号').fill('13900020002')
  await button(page, '保存').click()
  // The list masks the middle of the number: 13900020002 is shown as 139****0002.
  await expect(rows.first()).toContainText('139****0002默认')

  await rows.first().getByRole('button', { name: '删除' }).click()
  await answer(page)
  await says(page, '删除成功')
  await expect(rows).toHaveCount(2)
})

test('an address is edited as it is now, also while the list still reloads', async ({
  page,
  server,
}) => {
  const rows = shown(page).getByRole('article')
  const street = page.getByPlaceholder('街道、楼牌号')
  await startAt(page, 'engineer', 'pages/module/mine/aboutus/addressList')
  await button(page, '编辑').first().click()
  await street.fill('新街 1 号')
  // The list's next answer comes 1.5 seconds late, so the form is opened again while the list is
  // still waiting for it. The new street must be there already.
  server.fail('getShouHuoAddressList', { late: 1500 }, 1)
  await button(page, '保存').click()
  await expect(rows).toHaveCount(2)
  await button(page, '编辑').first().click()
  await expect(street).toHaveValue('新街 1 号')

  await page.goBack()
  // Both deletions answer a second late. `rows.all()` yields locators by position, so the first
  // row has to stay while the second is being deleted; a list that had shrunk by then would leave
  // the second locator without a row.
  server.fail('removeShouHuoAddressList', { late: 1000 }, 2)
  for (const address of await rows.all()) {
    await address.getByRole('button', { name: '删除' }).click()
    await answer(page)
  }
  await expect(rows).toHaveCount(0)
})

test('a new address waits for the profile of its receiver', async ({ page, server }) => {
  // This failure has no count, so the form opens without a profile and the number has to be typed
  // by hand.
  server.fail('userInfo', { code: 500, msg: '系统繁忙' })
  await startAt(page, 'engineer', 'pages/module/mine/aboutus/addAndEditAddress', {
    id: { newFlag: 'myAddAddress' },
  })
  await page.getByPlaceholder('请填写收货人手机号').fill('13900020002')
  await enterAddress(page)
  // Replaces the lasting failure by a single one with another message. Seeing that message proves
  // that saving asks for the profile again; the save after it finds the profile.
  server.fail('userInfo', { code: 500, msg: '仍然繁忙' }, 1)
  await button(page, '保存').click()
  await says(page, '仍然繁忙')
  await button(page, '保存').click()
  await says(page, '保存成功')
  // One request in all: the attempt without a profile sent no address.
  expect(sent(server, 'saveShouHuoAddressList')).toMatchObject([
    { engineerId: 'engineer', engineerName: '陈志远', mobile: '13900020002' },
  ])
})

test('an address whose city has no name is saved with its own ids', async ({ page, server }) => {
  // A copy, so that the empty name changes the form's input and not the server's data.
  const id = { ...server.world.addresses.of('engineer')[0]!, cityName: '' }
  await startAt(page, 'engineer', 'pages/module/mine/aboutus/addAndEditAddress', { id })
  await button(page, '保存').click()
  await says(page, '保存成功')
  // The ids come from the address itself. Looking them up by the empty city name would find
  // nothing.
  expect(sent(server, 'modifyShouHuoAddressList')).toMatchObject([
    { provinceId: '310000', cityId: '310100', countyId: '310104' },
  ])
})

test("the work order's form saves for the receiver that it was opened with", async ({
  page,
  server,
}) => {
  // The id differs from that of the signed-in user, so the request shows whose address is saved.
  const receiver = { engineerId: '7', engineerName: '陈志远', mobile: '13800010001' }
  await startAt(page, 'engineer', 'pages/module/mine/aboutus/gongEditAddress', { id: receiver })
  await enterAddress(page)
  // After a 502 the app can't know whether the server saved the address, so it asks before it
  // sends the form again.
  server.fail('doAddEngineerAddress', { status: 502 }, 1)
  await button(page, '保存').click()
  await says(page, '网络错误')
  await button(page, '保存').click()
  await asks(page, '上次提交可能已成功，是否再次提交？')
  await answer(page)
  await says(page, '保存成功')
  const region = { provinceId: '440000', cityId: '441900', countyId: '' }
  const fields = { ...receiver, ...region, address: '松山湖科苑路 8 号', isDefault: 0 }
  // toEqual on both requests: the second attempt repeats the first in full, and no field is added
  // or lost.
  expect(sent(server, 'doAddEngineerAddress')).toEqual([fields, fields])
})
