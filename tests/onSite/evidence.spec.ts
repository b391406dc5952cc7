/*
 * Checks what is recorded on site for a work order: clock-ins, signatures, the trajectory,
 * attachments and the screens around them. A test opens an order by its id, acts in the browser,
 * and compares the page with the backend's data and the requests received. Several attachment
 * tests lose, hold or refuse the answers to saving, listing or deleting, and expect the list to
 * match what the backend really holds.
 */
import type { Page } from '@playwright/test'
import { attach } from '../../backend/areas/files/files'
import { dateText } from '../../src/core/values/dates'
import { expect, openPage, sent, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { sign, take } from '../support/order'
import { answer, asks, button, cardWith, pickPhoto, row, says, shown } from '../support/screen'

const folder = 'pages/module/workorder'
/**
 * The page takes one parameter, `id`, which is itself an object; hence the nesting.
 */
const openOrder = (page: Page, username: string, id: string) =>
  startAt(page, username, `${folder}/detail`, { id: { id } })
/**
 * The anchor and the space keep a node from being found by a word further on in another node's
 * text.
 */
const node = (page: Page, name: string) =>
  shown(page).getByRole('button', { name: new RegExp(`^${name} `) })

test.use({ permissions: ['geolocation'], geolocation: { latitude: 31.237, longitude: 121.505 } })

test('a clock-in and a signature appear in their histories and the trajectory', async ({
  page,
  server,
}) => {
  const order = server.world.incidents.find('30019')
  order.visitTime = new Date()
  // The phone's clock is a day behind.
  await page.clock.install({ time: Date.now() - 86_400_000 })
  await openOrder(page, 'engineer', order.id)
  await page.getByText('打卡', { exact: true }).click()
  await expect(page.getByText('已打卡')).toBeVisible()
  // `dateText()` runs in the test process, where the time is right. A date taken from the phone
  // would be yesterday's and fail here.
  await expect(shown(page)).toContainText(`打卡时间：${dateText()}`)
  await take(page, '到达现场')
  await sign(page)

  await button(page, '历史打卡').click()
  await expect(shown(page)).toContainText(`打卡人:陈志远打卡地点:${order.customer.address}`)
  await page.goBack()

  await row(page, '客户签名').click()
  await expect(cardWith(page, '操作人:陈志远')).toContainText('签名前请您确认')
  // An image that has not loaded, or is broken, has a `naturalWidth` of 0.
  await expect(shown(page).getByAltText('客户签名')).not.toHaveJSProperty('naturalWidth', 0)
  await page.goBack()

  await button(page, '流程轨迹').click()
  await node(page, '到达现场').click()
  await expect(shown(page)).toContainText(`打卡人:陈志远打卡地址:${order.customer.address}`)
})

test('a node asks for its detail once, and again only after a failure', async ({
  page,
  server,
}) => {
  const key = 'getIncProcessTrajectoryActivityInfo'
  await openOrder(page, 'onsite', '30150')
  await button(page, '流程轨迹').click()
  await expect(shown(page).getByRole('heading', { level: 2 })).toHaveText([
    '第1次',
    '第2次',
    '第3次',
    '第4次',
  ])
  await expect(node(page, '创建工单')).toBeDisabled()
  await expect(page.getByText('!历经不到1分钟')).toBeVisible()

  const transfer = node(page, '转派')
  server.fail(key, { code: 500, msg: '系统繁忙' }, 1)
  await transfer.click()
  await says(page, '系统繁忙')
  await expect(transfer).toHaveAttribute('aria-expanded', 'false')

  // The answer is 300 ms late so that the second click of the double click falls into the wait. It
  // must neither send another request nor close the node again.
  server.fail(key, { late: 300 }, 1)
  await transfer.dblclick()
  await expect(shown(page)).toContainText('转派详情:由周斌派给杨帆')
  await transfer.click()
  await expect(shown(page)).not.toContainText('转派详情')
  await transfer.click()

  await node(page, '现场处理').click()
  await expect(shown(page).getByAltText('主板故障位置')).toBeVisible()
  await expect(transfer).toHaveAttribute('aria-expanded', 'true')
  // Five clicks on 转派 lead to two requests, the refused one and its repeat; closing and reopening
  // uses the detail already loaded. The third request is for 现场处理.
  expect(sent(server, key)).toMatchObject([{ nodeFlag: '3' }, { nodeFlag: '3' }, { nodeFlag: '0' }])
})

test('attachments are added, downloaded, played and deleted; a refused deletion keeps its row', async ({
  page,
  server,
}) => {
  await openOrder(page, 'onsite', '30150')
  await row(page, '附件信息').click()
  await pickPhoto(page, { name: '新增附件' })
  const photo = cardWith(page, 'IMG_1')
  await expect(photo).toBeVisible()

  // The wait is set up before the click, or a quick download could be missed.
  const download = page.waitForEvent('download')
  await cardWith(page, '检测报告').getByLabel('下载').click()
  expect((await download).suggestedFilename()).toBe('自助报到机检测报告.pdf')
  await cardWith(page, '修复后试机').getByText('预览').click()
  await expect(shown(page).locator('video')).toBeVisible()
  await page.goBack()

  server.fail('QW_API_INC_SERVER_FILE_DEL', { code: 500, msg: '附件已被引用' }, 1)
  // The deletion is refused once, but the list stays unreachable for the rest of the test. The row
  // must survive the failed reload, and after the second deletion it must go without a fresh list.
  server.fail('QW_API_INC_GET_ATTACHMENT', 'drop')
  await photo.getByLabel('删除').click()
  await answer(page)
  await expect.poll(() => sent(server, 'QW_API_INC_GET_ATTACHMENT').length).toBeGreaterThan(2)
  await expect(page.getByText('加载中...')).toBeHidden()
  await expect(photo).toBeVisible()

  await photo.getByLabel('删除').click()
  await asks(page, '是否要删除附件')
  await answer(page)
  await expect(photo).toBeHidden()
  expect(server.world.files.of('30150').map(({ name }) => name)).not.toContain('IMG_1')
})

test('the list of attachments shows what has become of every upload', async ({ page, server }) => {
  const [report, list] = ['QW_API_INC_saveFilesByOss', 'QW_API_INC_GET_ATTACHMENT'] as const
  const photos = cardWith(page, 'IMG_1')
  await startAt(page, 'onsite', `${folder}/attachment/attachment`, { id: { incidentId: '30151' } })
  // The photo is saved but the response is lost. The list shows it, so no retry is offered.
  server.fail(report, 'lose', 1)
  await pickPhoto(page, { name: '新增附件' })
  await expect(photos).toHaveCount(1)
  await expect(row(page, '重试')).toHaveCount(0)

  server.fail(report, 'lose', 1)
  // Now the list fails too, so the page cannot tell whether the photo was saved and offers a
  // retry. That retry finds it without saving again: two photos, two save requests.
  server.fail(list, { code: 500, msg: '系统繁忙' }, 1)
  await pickPhoto(page, { name: '新增附件' })
  await row(page, '重试').click()
  await expect(photos).toHaveCount(2)
  await expect(row(page, '重试')).toHaveCount(0)
  expect(sent(server, report)).toHaveLength(2)

  const release = await holdBack(page, 'saveFilesByOss')
  await pickPhoto(page, { name: '新增附件' })
  await expect(page.getByText('保存中')).toBeVisible()
  // Removing the row does not take back the save already on its way; once released, the third
  // photo is listed.
  await shown(page).locator('.uploads').getByRole('button', { name: '删除' }).click()
  release()
  await expect(photos).toHaveCount(3)
})

test('the attachments of a closed order are read-only, and unknown types are not listed', async ({
  page,
  server,
}) => {
  const { files } = server.world
  attach(files.add('日志.zip', '.zip', Buffer.from('zip')), '30150')
  await startAt(page, 'onsite', `${folder}/attachment/attachment`, {
    id: { incidentId: '30150', isGuanDan: '1' },
  })
  // Counting the articles first makes sure that the list has loaded, since the counts of 0 below
  // would also pass on an empty page. The zip file added above is not among the three.
  await expect(shown(page).getByRole('article')).toHaveCount(3)
  await expect(button(page, '下载')).toHaveCount(2)
  await expect(cardWith(page, '检测报告').getByLabel('下载')).toHaveCount(0)
  await expect(shown(page).getByRole('button', { name: /删除|新增附件/ })).toHaveCount(0)
})

test('the detail screen opens the service plan, the equipment and the pre-dispatch information', async ({
  page,
  server,
}) => {
  await openOrder(page, 'onsite', '30151')
  await button(page, '服务方案').click()
  await expect(shown(page).getByRole('listitem').first()).toHaveText('影像科工作站无法开机')
  await page.goBack()
  await button(page, '设备详情').click()
  await expect(cardWith(page, '商用台式机')).toContainText('型号：DT-730')
  await expect(cardWith(page, '商用台式机').locator('header')).toHaveCSS(
    'border-bottom-width',
    '1px',
  )
  await page.goBack()
  await row(page, '预派单信息').click()
  await expect(shown(page)).toContainText('身份证号：310104199001010000')
  await expect(shown(page)).toContainText('所在地区：上海市杨浦区')

  server.world.incidents.find('30151').coordination!.provideProveState = 1
  await openPage(page, `${folder}/yuPaiDan/yuPaiDanDetail`, { id: { id: '30151', flag: 2 } })
  await expect(shown(page).getByRole('heading')).toHaveText(['上门及收货地址', '备件收货地址'])
})

test('the attachment reader, the web video and the QR code show what they are given', async ({
  page,
  server,
}) => {
  await startAt(page, 'onsite', `${folder}/attachment/attachmentRead`, {
    id: { incidentId: '30150' },
  })
  await expect(cardWith(page, '主板故障位置.png')).toContainText('上传人:杨帆')
  await expect(cardWith(page, '检测报告')).not.toContainText('预览')
  // The address comes from the reader, so the next page is given a file that the backend really
  // serves.
  const url = (await cardWith(page, '修复后试机').locator('video').getAttribute('src'))!
  const download = page.waitForEvent('download')
  await cardWith(page, '主板故障位置').getByRole('button', { name: '下载' }).click()
  expect((await download).suggestedFilename()).toBe('主板故障位置.png')

  await openPage(page, `${folder}/attachment/webVideo`, { url: { url } })
  await expect(shown(page).frameLocator('iframe').locator('video')).toHaveAttribute(
    'src',
    `${url}?fullfilename=4234324.mp4`,
  )
  expect(sent(server, 'preview')).toHaveLength(1)

  // A space, `&` and `%` have a meaning of their own in a URL, so the text comes out unchanged
  // only if encoding and decoding match.
  await openPage(page, `${folder}/erweima/erweima`, { id: { orderNum: 'GD 26&5%' } })
  await expect(shown(page).getByRole('img', { name: '二维码' })).toBeVisible()
  await expect(shown(page).getByText('GD 26&5%')).toBeVisible()
})
