/*
 * Follows parts through the pending lists, from 待收货 over 待退返 to 待核销 and the history, as the
 * engineer sees them. Tests prepare the server's world directly, act through the screen, and then
 * compare tab counts, cards and stored records. Many of them inject refusals, delays or lost
 * answers to check that input is neither lost nor sent twice, and that a late list answer does not
 * overwrite newer data. Preparation that the first list must show has to happen before
 * startOnParts, which loads the page.
 */
import type { Page } from '@playwright/test'
import { expect, fillSignIn, sent, test } from '../support/app'
import { holdBack } from '../support/network'
import { button, choose, pickPhoto, says, shown, tab } from '../support/screen'
import {
  addPhotoBy,
  chooseUseType,
  close,
  fillCourier,
  lineOf,
  linesOf,
  orderCard,
  sheet,
  startOnParts,
  tapIn,
  tick,
} from './support'

/**
 * The name is matched by a pattern because the button also carries the count that the tests read
 * from it.
 */
const badge = (page: Page) => page.getByRole('navigation').getByRole('button', { name: /备件/ })

test('a personal-stock part goes from its receipt to the history', async ({ page, server }) => {
  // Done before the page loads, so that the badge and tab counts below come from order 210 alone.
  for (const order of server.world.incidents.list) if (order.id !== '30210') order.partLines = []
  // This is the server's own object, not a copy: the check after saving sees what the screen
  // stored, and setting writtenOff further down changes what the server reports.
  const [disk] = linesOf(server, 210)
  await startOnParts(page)
  await expect(badge(page)).toContainText('2')
  await expect(tab(page, '待收货')).toHaveText('待收货1')
  await expect(button(page, '批量维护物流信息')).toHaveCount(0)

  await button(page, '批量签收').click()
  const receiving = sheet(page, '选择其他备件')
  // A refused quality mark must not stay on screen: the radio jumps to DOA and has to fall back to
  // 好件.
  server.fail('myMarkQuality', { code: 500, msg: '质检结果未保存' }, 1)
  await receiving.getByRole('radio', { name: 'DOA' }).first().click()
  await says(page, '质检结果未保存')
  await expect(receiving.getByRole('radio', { name: '好件' }).first()).toBeChecked()
  // Nothing is ticked yet, so the confirmation is refused and the sheet stays open for the tick
  // that follows.
  await tapIn(page, '选择其他备件', '确认')
  await says(page, '请选择备件')
  await tick(page, '512G 固态硬盘')
  await tapIn(page, '选择其他备件', '确认')
  await expect(tab(page, '待退返')).toHaveText('待退返1')
  await expect(badge(page)).toContainText('2')

  await tab(page, '待退返').click()
  await chooseUseType(page, 210, '固态硬盘', '换件需归还')
  await choose(page, '换上件条码')
  const spare = server.world.parts.stock.find(({ owner }) => owner === 'stockist')!.units[0]!
    .barcode
  await page.getByRole('radio', { name: spare }).click()
  await tapIn(page, '选择条码', '确认')
  await page.getByPlaceholder('请输入换下件条码').fill('OLD-1')
  await addPhotoBy(page, '添加照片')
  // The spaces around the text are deliberate; the stored description is expected without them.
  await page.getByPlaceholder('请输入故障描述').fill(' 无法识别 ')
  await tapIn(page, '换件需归还', '完成')
  await expect(sheet(page, '换件需归还')).toBeHidden()
  // The two barcodes change places: the line takes over the barcode of the spare that was fitted,
  // and the one of the removed part is kept as returnBarcode.
  expect(disk).toMatchObject({ barcode: spare, use: { desc: '无法识别', returnBarcode: 'OLD-1' } })

  await button(page, '批量退返').click()
  await tick(page, '512G 固态硬盘')
  await tapIn(page, '选择其他备件', '确认')
  await addPhotoBy(page, '快递面单')
  await fillCourier(page)
  await tapIn(page, '填写物流信息', '确认退返')
  await expect(tab(page, '待核销')).toHaveText('待核销1')
  // A string given to toHaveText must match the whole text, so an empty tab shows its bare name
  // without a 0. The badge falls from 2 to 1 because a part in 待核销 no longer counts there.
  await expect(tab(page, '待退返')).toHaveText('待退返')
  await expect(badge(page)).toContainText('1')

  await tab(page, '待核销').click()
  await lineOf(page, 210, '固态硬盘').click()
  await expect(shown(page)).toContainText(
    /【备件条码】OLD-1.*【物流商】京东物流.*【退返类型】坏件退返/,
  )
  // The write-off is set on the server's record, since no step on these screens does it. Going
  // back has to load the list again for the part to leave 待核销.
  disk!.writtenOff = '已入库'
  await page.goBack()
  await expect(tab(page, '待核销')).toHaveText('待核销')
  await button(page, '更多').click()
  await button(page, '历史备件').click()
  await lineOf(page, 210, '固态硬盘').click()
  await expect(page).toHaveURL(/oldPartDetail/)
  await expect(shown(page)).toContainText(/已核销.*【使用类型】换件需归还/)
})

test('local parts are received once they have shipping data and a signing time', async ({
  page,
  server,
}) => {
  await startOnParts(page)
  await lineOf(page, 211, '传动皮带').click()
  await button(page, '签收').click()
  // The belt is the second line of order 211. Signing for it leads to the form for its shipping
  // data, with the id of that line in the address, instead of receiving it at once.
  await expect(page).toHaveURL(new RegExp(`partBorrowModify.*${linesOf(server, 211)[1]!.id}`))
  await page.goBack()
  await expect(page).toHaveURL(/borrowPartDetail/)
  await page.goBack()

  await orderCard(page, 211).getByRole('button', { name: '批量维护物流信息' }).click()
  await tick(page, '读卡器')
  await tapIn(page, '选择其他备件', '确认')
  await choose(page, '发货商', '中通快递')
  await page.getByPlaceholder('请输入发货单号').fill('ZT1')
  await page.getByPlaceholder('请输入手机号').fill('13800010016')
  // The delayed answer keeps the first request open while the second click of the double click
  // lands. Without a guard in the page, two requests would be counted below.
  server.fail('editShippingInfoBatch', { late: 500 })
  await button(page, '补充物流信息').dblclick()
  await says(page, '补充物流信息成功')
  expect(sent(server, 'editShippingInfoBatch')).toHaveLength(1)

  await orderCard(page, 211).getByRole('button', { name: '批量签收' }).click()
  await tick(page, '读卡器')
  await tapIn(page, '选择其他备件', '确认')
  await button(page, '确认批量签收').click()
  await expect(lineOf(page, 211, '读卡器')).toHaveCount(0)
  // The belt was not part of the batch and still has no shipping data, so it has to stay in 待收货
  // while the card reader moves on to 待退返.
  await expect(lineOf(page, 211, '传动皮带')).toBeVisible()
  await tab(page, '待退返').click()
  await expect(lineOf(page, 211, '读卡器')).toContainText('待退返')
})

test('a batch return needs its required photo, and keeps its input when refused', async ({
  page,
  server,
}) => {
  await startOnParts(page, 1)
  await button(page, '批量退返').click()
  await tick(page, '出钞模块')
  await tick(page, '定影组件')
  // A batch may hold parts of one project only. The second tick is refused, and the batch
  // continues with the first part and the belt.
  await says(page, '请选择同一个项目')
  await tick(page, '传动皮带')
  await tapIn(page, '选择其他备件', '确认')

  await choose(page, '发货商', '顺丰速运')
  // Typing key by key exposes any clean-up that runs during input: trimming after each key would
  // swallow the inner space. The stored number is "SF 1&2", with the full-width ＆ turned into &
  // and the trailing space removed.
  await page.getByPlaceholder('请输入发货单号').pressSequentially('SF 1＆2 ')
  await page.getByPlaceholder('请输入手机号').fill('13800010016')
  await button(page, '确认批量退返').click()
  await says(page, '备件铭牌不能为空')
  // The missing photo must be caught before anything is sent; the message alone would not prove
  // that.
  expect(sent(server, 'savePartsReturnInfoBatch')).toHaveLength(0)

  await addPhotoBy(page, '备件铭牌')
  server.fail('savePartsReturnInfoBatch', { code: 500, msg: '库房盘点中' }, 1)
  await button(page, '确认批量退返').click()
  await says(page, '库房盘点中')
  // Nothing is filled in again after the refusal, so this second attempt succeeds only if the form
  // kept its input and its photo.
  await button(page, '确认批量退返').click()
  await says(page, '批量退返成功')
  await expect(orderCard(page, 213)).toHaveCount(0)
  // The last file on the server is the photo just added. Both returned lines must refer to it in
  // the first of their three slots, with the unused slots stored as empty strings.
  const photo = server.world.files.list.at(-1)!
  for (const { back } of linesOf(server, 213).slice(0, 2)) {
    expect(back).toMatchObject({ logisticsNo: 'SF 1&2', slotPhotoIds: [photo.id, '', ''] })
  }
})

test('an impatient tap while a return form loads does not drop the chosen parts', async ({
  page,
}) => {
  await startOnParts(page, 1)
  // Holding back this answer keeps the return form in its loading state until release is called,
  // which gives the impatient tap a moment to land in.
  const release = await holdBack(page, /getProConfig/)
  await button(page, '批量退返').click()
  await tick(page, '传动皮带')
  await tapIn(page, '选择其他备件', '确认')
  await says(page, '加载中...')
  // With force, Playwright skips its actionability checks, so the click is sent even if the
  // loading display covers the button.
  await button(page, '批量退返').click({ force: true })
  release()
  await expect(button(page, '确认批量退返')).toBeVisible()
})

test('a part that is marked again starts with its present barcode', async ({ page, server }) => {
  const [disk] = linesOf(server, 210)
  const use = { type: 4, desc: '客户留用', returnBarcode: '', photoIds: [] } as const
  // Puts the part straight into 待核销 as received and marked, so the test can begin with changing an
  // existing mark.
  Object.assign(disk!, { received: new Date(), use })
  const { barcode: spare } = server.world.parts.stock.find(({ owner }) => owner === 'stockist')!
    .units[0]!
  await startOnParts(page)
  await tab(page, '待核销').click()
  await chooseUseType(page, 210, '固态硬盘', '使用不归还')
  await choose(page, '换件条码')
  await page.getByRole('radio', { name: spare }).click()
  await tapIn(page, '选择条码', '确认')
  await page.getByPlaceholder('请输入使用不归还原因').fill('客户留用')
  // Slows down the reload after the save, so the next use type is chosen while the list may still
  // hold the old barcode. The sheet must show the spare's barcode regardless.
  server.fail('getIncForDhxPartsList', { late: 1000 }, 1)
  await tapIn(page, '使用不归还', '完成')

  await chooseUseType(page, 210, '固态硬盘', '好件未使用')
  await expect(sheet(page, '好件未使用')).toContainText(spare)
})

test('an unsaved use type is taken back, and does not allow a return', async ({ page, server }) => {
  await startOnParts(page, 1)
  await chooseUseType(page, 213, '出钞模块', '好件未使用')
  await expect(sheet(page, '好件未使用')).toContainText('收件名称：出钞模块')
  // The line shows the choice while its sheet is still open. Closing without 完成 has to bring back
  // the earlier type.
  await expect(lineOf(page, 213, '出钞模块')).toContainText('好件未使用')
  await close(page, '好件未使用')
  await expect(lineOf(page, 213, '出钞模块')).toContainText('换件需归还')

  await lineOf(page, 214, '触摸屏').getByRole('heading').click()
  await button(page, '请选择').click()
  await page.getByRole('option', { name: '到货即损' }).click()
  await page.getByPlaceholder('请输入故障描述').fill('屏幕碎裂')
  await close(page, '到货即损')
  // The type was picked and described but never saved, so the part still counts as unmarked. The
  // return is refused and no use type has reached the server.
  await button(page, '退返').click()
  await says(page, '请先标记换件使用类型')
  expect(sent(server, 'editExchangeUseType')).toHaveLength(0)

  await button(page, '请选择').click()
  await page.getByRole('option', { name: '到货即损' }).click()
  // Input discarded by closing the sheet must not come back. This differs from input interrupted
  // by an expired login, which the next test expects to survive.
  await expect(page.getByPlaceholder('请输入故障描述')).toHaveValue('')
  await page.getByPlaceholder('请输入故障描述').fill('外壳变形')
  await tapIn(page, '到货即损', '完成')
  await expect(shown(page)).toContainText('【故障描述】外壳变形')
  await button(page, '退返').click()
  await expect(page).toHaveURL(/partReturnModify/)
})

test('a use type outlives an expired login, and counts as saved once a reload shows it', async ({
  page,
  server,
}) => {
  const use = { type: 4, desc: '客户留用', returnBarcode: '', photoIds: [] } as const
  Object.assign(linesOf(server, 210)[0]!, { received: new Date(), use })
  const description = page.getByPlaceholder('请输入故障描述')
  // Used before the login expires and again after signing in, so both passes reach the sheet in
  // the same way.
  async function markDamaged() {
    await tab(page, '待核销').click()
    await chooseUseType(page, 210, '固态硬盘', '到货即损')
  }
  await startOnParts(page)
  await markDamaged()
  await choose(page, '换件条码')
  await page.getByRole('radio').first().click()
  await tapIn(page, '选择条码', '确认')
  await description.fill('外壳开裂')
  // The refusal leads to the sign-in form. The description and the chosen barcode must both be
  // there when the sheet is opened again.
  server.fail('editExchangeUseType', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await tapIn(page, '到货即损', '完成')
  await fillSignIn(page, 'stockist')
  await badge(page).click()
  await markDamaged()
  await expect(description).toHaveValue('外壳开裂')
  await expect(sheet(page, '到货即损')).not.toContainText('请选择备件条码')

  // A 502 leaves the save undone, so the sheet stays open with its text for another attempt.
  server.fail('editExchangeUseType', { status: 502 }, 1)
  await tapIn(page, '到货即损', '完成')
  await says(page, '网络错误')
  await expect(description).toHaveValue('外壳开裂')

  // Here the server stores the mark but its answer is lost. The reloaded list shows the new type,
  // so the app reports success and closes the sheet instead of an error.
  server.fail('editExchangeUseType', 'lose', 1)
  await tapIn(page, '到货即损', '完成')
  await says(page, '提交成功')
  await expect(sheet(page, '到货即损')).toBeHidden()
  await expect(tab(page, '待核销')).toHaveText('待核销2')
})

test('a slot photo that meets an expired login returns to its slot, and can be retried', async ({
  page,
  server,
}) => {
  async function openReturn() {
    await tab(page, '待退返').click()
    await button(page, '批量退返').click()
    await tick(page, '出钞模块')
    await tapIn(page, '选择其他备件', '确认')
  }
  await startOnParts(page)
  await openReturn()
  // The upload reports the expired login with code 500, whereas the use type above gets code 1
  // with the same message. Both have to lead to the sign-in form.
  server.fail('QW_API_INC_saveFilesByOss', { code: 500, msg: '登录失效，请重新登录！' }, 1)
  await pickPhoto(page, { albumOnly: true, name: '备件铭牌' })
  await fillSignIn(page, 'stockist')
  await badge(page).click()
  await openReturn()
  // The tap lands in the middle of the small tile, which the delete button must leave free.
  await sheet(page, '退返备件').getByRole('button', { name: '重试' }).click()
  await expect(sheet(page, '退返备件').getByRole('button', { name: /^IMG_1/ })).toBeVisible()
  // An add tile disappears once its slot is filled, so this proves that the photo went back to
  // 备件铭牌 and not to another slot.
  await expect(button(page, '备件铭牌')).toHaveCount(0)
})

test('the use types can be loaded again from their picker', async ({ page, server }) => {
  // Both failures must be used up before 重试 is tapped, because that single tap has to bring the
  // four options.
  server.fail('commonInterface', { code: 500, msg: '系统繁忙' }, 2)
  await startOnParts(page, 1)
  await says(page, '系统繁忙')
  await lineOf(page, 214, '触摸屏').locator('[aria-haspopup]').click()
  await tapIn(page, '选择使用类型', '重试')
  await expect(page.getByRole('option')).toHaveCount(4)
})

test('after lost answers the receiving sheet shows what was stored, and keeps its ticks', async ({
  page,
  server,
}) => {
  await startOnParts(page)
  await orderCard(page, 210).getByRole('button', { name: '批量签收' }).click()
  const receiving = sheet(page, '选择其他备件')
  await tick(page, '512G 固态硬盘')
  // The mark is stored although its answer is lost, so DOA must stay selected. Compare the refused
  // mark in the first test, where the radio falls back.
  server.fail('myMarkQuality', 'lose', 1)
  await receiving.getByRole('radio', { name: 'DOA' }).first().click()
  // This receipt is not booked, so the part stays in the sheet and its tick must survive the
  // reload.
  server.fail('myReceiver', { status: 502 }, 1)
  await tapIn(page, '选择其他备件', '确认')
  await says(page, '网络错误')
  await expect(receiving.getByRole('radio', { name: 'DOA' }).first()).toBeChecked()
  await expect(receiving.getByRole('checkbox', { name: '512G 固态硬盘' })).toBeChecked()

  // This time the receipt is booked and only the answer is lost. The part has left the reloaded
  // list, which the app takes as success.
  server.fail('myReceiver', 'lose', 1)
  await tapIn(page, '选择其他备件', '确认')
  await says(page, '提交成功')
  await expect(receiving).toBeHidden()
  await expect(lineOf(page, 210, '固态硬盘')).toHaveCount(0)
})

test('a return from a part keeps the place in the list', async ({ page, server }) => {
  const { list } = server.world.incidents
  const order = server.world.incidents.find('30214')
  // Twelve more orders make the list long enough to scroll. The copies are shallow: they share the
  // partLines array of order 30214, so a change to its line shows in every copy.
  for (let number = 901; number <= 912; number++) {
    list.push({ ...order, id: `30${number}`, code: `GD2600${number}` })
  }
  await startOnParts(page, 1)
  const cards = shown(page).getByRole('article')
  await cards.nth(9).scrollIntoViewIfNeeded()
  await cards.nth(13).getByRole('heading').first().click()
  await expect(page).toHaveURL(/returnPartDetail/)
  // A new material object replaces the old one, so anything else that refers to that material
  // keeps its name. The new name on the card proves that the list was reloaded, not just displayed
  // again.
  linesOf(server, 214)[0]!.material = { ...linesOf(server, 214)[0]!.material, name: '新触摸屏' }
  await page.goBack()
  await expect(orderCard(page, 214)).toContainText('新触摸屏')
  // The index counts from zero, so this is the fourteenth card, the one that was opened.
  await expect(cards.nth(13)).toBeInViewport()
})

test('a list answer that predates a save does not bring the old attachments back', async ({
  page,
  server,
}) => {
  await startOnParts(page, 1)
  const open = () => orderCard(page, 213).getByRole('button', { name: '上传附件' }).click()
  await expect(orderCard(page, 213)).toContainText('上传附件(1)')
  let release = () => {}
  // The executor of a promise runs at once, so release already holds the real resolve function
  // when the route is set up.
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route(
    '**/getIncForDtfPartsList',
    async (route) => {
      // The order matters: the answer is fetched first, with one attachment in it, and handed over
      // only after release. It is therefore out of date by the time the page gets it.
      const response = await route.fetch()
      await released
      await route.fulfill({ response })
    },
    { times: 1 },
  )
  // The wait starts before the tap that causes the request; started afterwards, it could miss it.
  const outdated = page.waitForRequest('**/getIncForDtfPartsList')
  await tab(page, '待处理备件').click()
  const request = await outdated

  await open()
  await addPhotoBy(page, '添加照片')
  await expect(orderCard(page, 213)).toContainText('上传附件(2)')
  release()
  // Waits until the outdated answer has fully arrived. Without this the next steps could run ahead
  // of it and pass without testing anything.
  await (await request.response())?.finished()
  await close(page, '上传附件')
  await open()
  await pickPhoto(page, { albumOnly: true })
  // One old attachment and two new ones make 3. If the outdated answer had restored the old list,
  // the count would stop at 2.
  await expect(orderCard(page, 213)).toContainText('上传附件(3)')
  expect(server.world.parts.returnFiles.get('30213')).toHaveLength(3)
})

test('attachments whose save failed say so, and can be saved again', async ({ page, server }) => {
  await startOnParts(page, 1)
  const open = () => orderCard(page, 213).getByRole('button', { name: '上传附件(1)' }).click()
  await open()
  server.fail('QW_API_INC_updateIncPartReturnFile', { code: 500, msg: '系统繁忙' }, 1)
  await addPhotoBy(page, '添加照片')
  await says(page, '系统繁忙')
  await close(page, '上传附件')
  // Closing the sheet must not drop the unsaved change: reopened, it offers 重试, and the count
  // rises from 1 to 2 without picking the photo again.
  await open()
  await expect(sheet(page, '上传附件')).toContainText('附件的修改尚未保存')
  await tapIn(page, '上传附件', '重试')
  await expect(orderCard(page, 213)).toContainText('上传附件(2)')
  await expect(sheet(page, '上传附件')).not.toContainText('尚未保存')
})

test('a photo reaches its own order although the list reloads during the upload', async ({
  page,
  server,
}) => {
  // Keeps the upload running while the list changes underneath it.
  const release = await holdBack(page, 'oss/')
  await startOnParts(page, 1)
  await orderCard(page, 213).getByRole('button', { name: '上传附件(1)' }).click()
  await pickPhoto(page, { albumOnly: true })
  await expect(sheet(page, '上传附件').getByRole('progressbar')).toBeVisible()
  await close(page, '上传附件')

  // Every order moves up one row, and the sheet is opened for the order that now fills that row.
  linesOf(server, 212).length = 0
  await tab(page, '待处理备件').click()
  await expect(orderCard(page, 212)).toHaveCount(0)
  await orderCard(page, 214).getByRole('button', { name: '上传附件(0)' }).click()
  release()

  // The photo must follow the order it was picked for, not the row or the sheet now open: 213 goes
  // from 1 to 2, and the open sheet of 214 shows nothing new.
  await expect(orderCard(page, 213)).toContainText('上传附件(2)')
  await expect(sheet(page, '上传附件').getByRole('button', { name: /^IMG_1/ })).toHaveCount(0)
  const { returnFiles } = server.world.parts
  // A single key proves that no attachments were written for any other order.
  expect([...returnFiles.keys()]).toEqual(['30213'])
  expect(returnFiles.get('30213')?.map(({ name }) => name)).toEqual(['换下件', 'IMG_1'])
  expect(returnFiles.get('30213')?.[1]?.link?.incidentId).toBe('30213')
})

test('the tags of an order are listed and downloaded', async ({ page }) => {
  await startOnParts(page, 1)
  await orderCard(page, 213).getByRole('button', { name: '挂签单' }).click()
  await expect(sheet(page, '部件故障挂签')).toContainText('备件名称：出钞模块')
  // The listener has to be in place before the click, or a quick download could be missed.
  const download = page.waitForEvent('download')
  await button(page, '下载装箱单').click()
  expect((await download).suggestedFilename()).toMatch(/\.pdf$/)
})

test('one applied filter holds for both top tabs, also when it is handed over', async ({
  page,
  server,
}) => {
  await startOnParts(page)
  await button(page, '搜索').click()
  await page.getByPlaceholder('备件编码、名称、工单号等').fill('皮带')
  await close(page, '备件搜索')
  await tab(page, '我的库存').click()
  // Closing the search without 立即搜索 applies nothing, so all five stock entries remain. The text is
  // kept, though, and the next 立即搜索 uses it without typing, leaving one.
  await expect(shown(page).getByRole('checkbox')).toHaveCount(5)
  await button(page, '搜索').click()
  await button(page, '立即搜索').click()
  await expect(shown(page).getByRole('checkbox')).toHaveCount(1)
  await tab(page, '待处理备件').click()
  await expect(shown(page)).toContainText('搜索条件：皮带')
  await expect(tab(page, '待收货')).toHaveText('待收货1')
  await button(page, '清除搜索条件').click()
  await expect(tab(page, '待收货')).toHaveText('待收货3')

  await tab(page, '我的库存').click()
  await page.getByRole('navigation').getByText('工单').click()
  await expect(page).toHaveURL(/workorderlist/)
  // The page reads this record when it is shown, takes over its order number as filter and its
  // tab, and removes it. The last check proves the removal, without which the filter would return
  // on a later visit.
  const handedOver = JSON.stringify({ workOrderNum: 'GD2600214', subscriptIndex: 1 })
  await page.evaluate((record) => localStorage.setItem('cachePartInfo', record), handedOver)
  server.fail('getIncForDtfPartsList', { code: 500, msg: '系统繁忙' }, 1)
  await badge(page).click()
  // The unfiltered orders must not stay under the banner of the new filter.
  await button(page, '重试').click()
  await expect(tab(page, '待退返')).toHaveText('待退返1')
  await expect(orderCard(page, 214)).toBeInViewport()
  expect(await page.evaluate(() => localStorage.getItem('cachePartInfo'))).toBeNull()
})
