/*
 * Tests the customer's signature from reading the service statement to the stored file. Strokes
 * are made with real mouse movement on the pad, and the saved picture is judged by its pixels,
 * because a blank image would also count as a visible one. Several tests make the server fail or
 * change the statement between two visits, to show when a signature must be kept and when it must
 * be given again. Most use the same order, whose step asks for a signature.
 */
import type { Page } from '@playwright/test'
import { setVisible } from '../exams/paper'
import { expect, openPage, sent, signIn, test } from '../support/app'
import { openOrder, pickMore, sign } from '../support/order'
import { shown } from '../support/screen'

/** An order whose step asks for the customer's signature under the service statement. */
const order = '30021'

async function openSignature(page: Page) {
  await signIn(page)
  await openPage(page, 'pages/module/workorder/detail', { id: { id: order } })
  await page.getByText('签名', { exact: true }).click()
  await expect(page.getByRole('heading', { name: '客户服务声明', level: 1 })).toBeVisible()
}

/** Draws on the signature pad. Without movement it is a tap. */
async function draw(page: Page, way = 160) {
  // `boundingBox` waits for the pad to appear, so callers need no wait of their own.
  const box = await page.getByLabel('签名区').boundingBox()
  const [x, y] = [(box?.x ?? 0) + 40, (box?.y ?? 0) + 60]
  await page.mouse.move(x, y)
  await page.mouse.down()
  // The default goes 160 to the right and 40 down in 20 moves, enough to form a line. With `way` 0
  // the pointer stays on its spot.
  await page.mouse.move(x + way, y + way / 4, { steps: 20 })
  await page.mouse.up()
}

/** How many pixels of the shown signature are drawn on. */
const ink = (page: Page) =>
  page.getByAltText('客户签名').evaluate(async (image: HTMLImageElement) => {
    // Before decoding has finished, the natural size may be 0 and the canvas would be empty.
    await image.decode()
    const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight)
    const context = canvas.getContext('2d')
    context?.drawImage(image, 0, 0)
    const { data } = context?.getImageData(0, 0, canvas.width, canvas.height) ?? { data: [] }
    // The data holds four values per pixel, and the fourth is its opacity. Index 3, 7, 11 and so
    // on are looked at, so each pixel with any ink counts once.
    return data.filter((value, index) => index % 4 === 3 && value > 0).length
  })

test('the service statement shows how much of it is still to be read', async ({ page }) => {
  await openSignature(page)
  const statement = page.getByRole('region', { name: '服务声明' }).last()
  const marker = page.locator('.statement__marker').last()
  // Distance from the marker's lower edge to that of the statement. A statement from 100 to 300
  // with a marker ending at 200 gives 100; read to the end, both edges meet and it is 0.
  const gap = async () => {
    const [box, bar] = [await statement.boundingBox(), await marker.boundingBox()]
    return Math.round((box?.y ?? 0) + (box?.height ?? 0) - (bar?.y ?? 0) - (bar?.height ?? 0))
  }
  await expect(marker).toBeVisible()
  expect(await gap()).toBeGreaterThan(0)
  await statement.evaluate((box) => box.scrollTo(0, box.scrollHeight))
  await expect.poll(gap).toBe(0)
})

test('a signature survives every refusal, and a press on back, until it is saved', async ({
  page,
  server,
}) => {
  await openSignature(page)
  const save = page.getByRole('button', { name: '保存签名' })
  const says = (text: string) => expect(page.getByRole('status').getByText(text)).toBeVisible()

  await draw(page)
  await save.click()
  await says('请您仔细阅读相关服务声明并勾选')
  await page.getByText('已知悉《服务声明》').click()
  await page.getByRole('button', { name: '重写' }).click()
  // The pad was just cleared, so this tap is all there is, and a tap must not pass as a signature.
  await draw(page, 0)
  await save.click()
  await says('请在白色面板签名')

  await draw(page)
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toContainText('签名尚未保存')
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  // As the "back" of WebKit does after a while without a tap.
  await page.evaluate(() => history.go(-2))
  await expect(page.getByRole('alertdialog')).toContainText('签名尚未保存')
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  // Three failures in a row, each for one request: the upload is refused, then the report is
  // refused with a reason, then the report claims success without returning any data. The last
  // must count as a failure too.
  server.fail('oss', { status: 403 }, 1)
  await save.click()
  await says('服务器未接收文件')
  server.fail('QW_API_INC_saveFilesByOss', { code: 1, msg: '工单已流转' }, 1)
  await save.click()
  await says('工单已流转')
  server.fail('QW_API_INC_saveFilesByOss', { code: 0, msg: '操作成功' }, 1)
  await save.click()
  await says('签名保存失败，请重试')
  expect(server.world.files.of(order)).toHaveLength(0)

  // Nothing has been drawn since the refusals, so the ink counted below comes from the stroke made
  // before them.
  await save.click()
  await expect(page.getByText('重签')).toBeVisible()
  expect(await ink(page)).toBeGreaterThan(500)
  expect(server.world.files.of(order)).toMatchObject([{ link: { moduleName: 'CSF' } }])
})

test('a statement that was ticked without a signature is not accepted', async ({ page }) => {
  await openSignature(page)
  await page.getByText('已知悉《服务声明》').click()
  await page.goBack()
  await page.getByText('签名', { exact: true }).click()
  await expect(page.getByRole('checkbox', { name: '已知悉' })).not.toBeChecked()
})

test('the customer signs the statement that is sent', async ({ page, server }) => {
  // The route reads this on each request, so a new value appears in the next answer for the detail
  // page.
  let fee = 300
  await page.route('**/inc/detail', async (route) => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: { incActivityInfo: object } }
    Object.assign(answer.data.incActivityInfo, { serviceStatement: `特费${fee}元` })
    await route.fulfill({ json: answer })
  })
  const reload = async () => {
    await pickMore(page, '特费申请')
    // Set after leaving the detail page, so that the one slow answer is the one requested on
    // return.
    server.fail('workDetail', { late: 1500 }, 1)
    await page.goBack()
  }
  await openOrder(page, order)
  await sign(page)
  fee = 800
  await reload()
  await page.getByText('重签').click()
  await expect(shown(page)).toContainText('特费800元')
  await expect(shown(page).getByRole('checkbox', { name: '已知悉' })).not.toBeChecked()
  await page.goBack()
  // The signature was given for 300, so it no longer holds for a statement that says 800.
  await expect(page.getByText('重签')).toBeHidden()

  await sign(page)
  await reload()
  // One request for opening and one for each reload. Waiting for the third keeps the next checks
  // from passing on the old content.
  await expect.poll(() => sent(server, 'workDetail').length).toBe(3)
  await expect(page.getByText('加载中...')).toBeHidden()
  await expect(page.getByText('重签')).toBeVisible()
})

test('after a rest, the customer can sign without a connection', async ({ page, server }) => {
  await page.clock.install()
  await openOrder(page, order)
  await expect(page.getByText('签名', { exact: true })).toBeVisible()
  server.fail('workDetail', 'drop')
  await setVisible(page, false)
  // Moves the clock by two hours without running timers, so the app learns of the gap when it
  // becomes visible again.
  await page.clock.setSystemTime(Date.now() + 2 * 3_600_000)
  await setVisible(page, true)
  await page.getByText('签名', { exact: true }).click()
  // Drawing is the check: it needs the pad, which must open although the order can't be fetched.
  await draw(page)
})

test('a signature for the real-name check belongs to no order', async ({ page, server }) => {
  await signIn(page)
  await openPage(page, 'pages/module/workorder/sDetailParams/qainMInPage/qainMInPage', {
    param: { shiMingImg: true },
  })
  await expect(page.getByRole('heading', { name: '客户签名', level: 1 })).toBeVisible()
  await draw(page)
  await page.getByRole('button', { name: '保存签名' }).click()
  await expect(page).toHaveURL(/tabBar\/home/)
  const report = server.requests.find(({ key }) => key === 'QW_API_INC_saveFilesByOss')?.body
  expect(report).toEqual({
    sign: expect.any(String),
    cusSign: '',
    sysFiles: [expect.objectContaining({ oldFileName: expect.stringMatching(/^_CSF_.*\.png$/) })],
  })
})
