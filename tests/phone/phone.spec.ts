/*
 * Runs the phone build against scripted plugins and a test server, and checks both what the page
 * shows and what the app asked of the plugins. A test typically scripts a plugin's answer or a
 * server failure, acts in the page, then reads `phone.asked`, `phone.files` or the requests the
 * server recorded. Answers can come later than the action that caused them, so many expectations
 * poll. Camera, scanner and position calls reject by default, until a test scripts them.
 */
import type { Page } from '@playwright/test'
import type { Backend } from '../../backend/server'
import { expect, openPage, sent, signInByForm, startAt } from '../support/app'
import {
  addPhoto,
  answer,
  asks,
  button,
  cardWith,
  says,
  sheetsOfPdf,
  showsText,
  shown,
} from '../support/screen'
import { rejects } from './plugins'
import { test } from './shell'

// One worker runs them all, so the phone bundle is built once.
test.describe.configure({ mode: 'default' })

const detail = 'pages/module/workorder/detail'
const openStepForm = (page: Page) => startAt(page, 'engineer', detail, { id: { id: '30021' } })

test('the app starts, signs in and notices when it is hidden', async ({ page, phone }) => {
  await signInByForm(page)
  expect(phone.asked('SplashScreen.hide')).toHaveLength(1)
  expect(phone.asked('ScreenOrientation.lock')).toHaveLength(1)
  expect(phone.asked('CapacitorHttp.request').length).toBeGreaterThan(2)

  // A permission dialog pauses the app, but doesn't hide it.
  await phone.emit('pause')
  await phone.emit('appStateChange', { isActive: true })
  await phone.emit('appStateChange', { isActive: false })
  // The hidden state is what clears the badge, and the call crosses from the page to the test
  // process, so it is awaited by polling.
  await expect.poll(() => phone.asked('Badge.clear')).toHaveLength(1)
})

test('the back key closes the sheet, then the page, then leaves the app', async ({
  page,
  phone,
}) => {
  await openStepForm(page)
  await button(page, '添加照片').click()
  await expect(page.getByRole('menu')).toBeVisible()
  // `canGoBack` is what the phone says of the web view's history. An open sheet comes first: the
  // key closes it, and the button behind it shows that the page has stayed.
  await phone.emit('backButton', { canGoBack: true })
  await expect(page.getByRole('menu')).toBeHidden()
  await expect(button(page, '添加照片')).toBeVisible()

  await phone.emit('backButton', { canGoBack: true })
  await expect(shown(page).getByText('首页', { exact: true })).toBeVisible()
  // Checked before the last key press, so that the call found below can come from that press
  // alone.
  expect(phone.asked('App.minimizeApp')).toEqual([])
  await phone.emit('backButton', { canGoBack: false })
  await expect.poll(() => phone.asked('App.minimizeApp')).toHaveLength(1)
})

test('the password is remembered, and a fingerprint can replace it', async ({ page, server }) => {
  await signInByForm(page)
  // Without the token the app has to ask for a sign-in again. What the plugins stored lives in the
  // test process, not in the page, so SecureStorage keeps its values over the reload.
  await page.evaluate(() => localStorage.removeItem('token'))
  // Leaving the app's page first makes the next goto load the app afresh, so nothing held in the
  // page's memory can fill the form.
  await page.goto('about:blank')
  await page.goto('/')
  await expect(page.getByPlaceholder('请输入用户名')).toHaveValue('engineer')
  await expect(page.getByPlaceholder('请输入密码')).toHaveValue('engineer')
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page).toHaveURL(/pages\/tabBar\/home\/home/)

  // The server identifies a phone by its push client id, which this one lacks.
  server.fail('saveUserLoginMethod', { code: 0, msg: '' })
  await openPage(page, 'pages/module/my/info/Biounlock/Biounlock')
  const finger = page.getByRole('switch', { name: '指纹绑定' })
  await finger.click()
  await expect(page.getByText('绑定成功')).toBeVisible()
  // The second click would undo the binding, but the question is answered with cancel, so the
  // switch has to stay on.
  await finger.click()
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  await expect(finger).toBeChecked()
  const saved = server.requests.filter(({ key }) => key === 'saveUserLoginMethod')
  // toMatchObject compares the length of a list too: one request for the binding, and none for the
  // cancelled change.
  expect(saved.map(({ body }) => body)).toMatchObject([{ isFingerprint: '1', isFace: '0' }])
})

test.describe('clocking in', () => {
  // The two places differ by 0.0001 degrees, enough to tell from the request which source the app
  // used: 31.237 is the plugin's latitude, 31.2371 the web view's.
  const byGps = { latitude: 31.237, longitude: 121.505 }
  const byWebView = { latitude: 31.2371, longitude: 121.5051 }
  test.use({ permissions: ['geolocation'], geolocation: byWebView })

  async function clockIn(page: Page, server: Backend) {
    // The visit time is set in the server's data before the page opens, because the app reads the
    // work order from there.
    server.world.incidents.find('30019').visitTime = new Date()
    await startAt(page, 'engineer', detail, { id: { id: '30019' } })
    await page.getByText('打卡', { exact: true }).click()
  }

  // setTimeout passes its third argument to resolve, so after one second the promise yields `{
  // coords: byGps }`.
  const slowGps = () => new Promise((resolve) => setTimeout(resolve, 1000, { coords: byGps }))
  // The three cases are a plugin that is slow, one that rejects and one whose promise never
  // settles. In the last the app can't wait for an answer and has to turn to the web view by
  // itself.
  for (const [title, plugin, place] of [
    ["prefers the plugin's position, although it comes later", slowGps, byGps],
    ["uses the web view's position when the plugin fails", rejects('OS-PLUG-GLOC-0002'), byWebView],
    [
      "uses the web view's position when the plugin finds none",
      () => new Promise(() => undefined),
      byWebView,
    ],
  ] as const) {
    test(title, async ({ page, server, phone }) => {
      phone.script('Geolocation.getCurrentPosition', plugin)
      await clockIn(page, server)
      // The long timeout leaves room for the plugin that never answers, where the app first has to
      // give up waiting.
      await expect(page.getByText('已打卡')).toBeVisible({ timeout: 15_000 })
      // The coordinates travel as strings, such as '31.237', and the list of one also proves that
      // a late second position causes no second clock-in.
      expect(sent(server, 'QW_API_activityClockIn')).toMatchObject([
        { latitude: String(place.latitude), longitude: String(place.longitude) },
      ])
      expect(phone.asked('Geolocation.getCurrentPosition').pop()).toMatchObject({
        maximumAge: 30_000,
      })
    })
  }

  test('takes the approximate position where the user allows no other', async ({
    page,
    server,
    phone,
  }) => {
    // The precise position could still be asked for, but the approximate one is granted. The app
    // has to be content with that and show no permission dialog.
    phone.script('Geolocation.checkPermissions', () => ({
      location: 'prompt-with-rationale',
      coarseLocation: 'granted',
    }))
    phone.script('Geolocation.getCurrentPosition', () => ({ coords: byGps }))
    await clockIn(page, server)
    await expect(page.getByText('已打卡')).toBeVisible()
    expect(phone.asked('Geolocation.requestPermissions')).toEqual([])
    // The plugin would ask for the precise position.
    expect(phone.asked('Geolocation.getCurrentPosition')).not.toContainEqual(
      expect.objectContaining({ enableHighAccuracy: true }),
    )
  })

  test("offers the app's settings when the permission is denied", async ({
    page,
    server,
    phone,
  }) => {
    const denied = () => ({ location: 'denied', coarseLocation: 'denied' })
    phone.script('Geolocation.checkPermissions', denied)
    // Both answers must deny: the check makes the app ask, and the request then refuses. With the
    // default answer the request would grant the position.
    phone.script('Geolocation.requestPermissions', denied)
    await clockIn(page, server)
    await asks(page, '未获取到您的GPS定位信息')
    await answer(page)
    await expect
      .poll(() => phone.asked('NativeSettings.openAndroid'))
      .toEqual([{ option: 'application_details' }])
    // Without a position nothing may be sent, even after the user was led to the settings.
    expect(sent(server, 'QW_API_activityClockIn')).toEqual([])
  })
})

test('a photo is cancelled, denied, taken, and picked from the album', async ({
  page,
  server,
  phone,
}) => {
  const takePhoto = async () => {
    await button(page, '添加照片').click()
    await page.getByRole('menuitem', { name: '拍摄照片' }).click()
  }
  await openStepForm(page)
  await takePhoto()
  // This first attempt meets the default answer, a rejection. The poll makes sure that the call
  // has been made before the script below changes the permission.
  await expect
    .poll(() => phone.asked('Camera.takePhoto'))
    .toEqual([{ targetWidth: 1920, targetHeight: 1920 }])

  phone.script('Camera.requestPermissions', () => ({ camera: 'denied', photos: 'granted' }))
  // Cancelling is no error, so no message may appear for it.
  expect(await page.getByText('无法打开').count()).toBe(0)
  await takePhoto()
  await says(page, '没有相机权限')

  const uri = '/data/user/0/qingwu.yunxiu/cache/PIC_1.png'
  // The picture is put where the camera would have left it, under the same path that `uri` names.
  phone.files.set(uri, server.world.files.addPicture('机柜').bytes)
  phone.script('Camera.requestPermissions', () => ({ camera: 'granted', photos: 'granted' }))
  // The app loads the photo by `webPath`. The route in startShell cuts that address off after
  // `_capacitor_file_`, which leaves /data/user/0/qingwu.yunxiu/cache/PIC_1.png, the key set
  // above.
  phone.script('Camera.takePhoto', () => ({
    type: 0,
    uri,
    webPath: `${server.address}/_capacitor_file_${uri}`,
    saved: false,
  }))
  await takePhoto()
  // An image that failed to load has a natural width of 0, so another value proves that the bytes
  // got from the phone's storage into the page.
  await expect(page.getByRole('img', { name: /^PIC_1/ })).not.toHaveJSProperty('naturalWidth', 0)

  // Waits for the web view's own file chooser.
  await addPhoto(page)
})

test('a scan fills the field; a cancelled or denied one keeps its text', async ({
  page,
  phone,
}) => {
  const serial = page.getByLabel('设备序列号')
  async function scan(result: () => unknown) {
    // Earlier scans stay in the list, so each scan waits for one call more than before. That way
    // the next script can't replace an answer that is still to be fetched.
    const before = phone.asked('CapacitorBarcodeScanner.scanBarcode').length
    phone.script('CapacitorBarcodeScanner.scanBarcode', result)
    await button(page, '扫码').click()
    await expect
      .poll(() => phone.asked('CapacitorBarcodeScanner.scanBarcode'))
      .toHaveLength(before + 1)
  }
  await openStepForm(page)
  await scan(rejects('OS-PLUG-BARC-0006'))
  await scan(() => ({ ScanResult: 'PF2XK7M9', format: 5 }))
  await expect(serial).toHaveValue('PF2XK7M9')
  // The first scan was rejected as well, but with the code of a cancellation. It must not have
  // shown the message that the other code brings below.
  expect(await page.getByText('无法打开相机').count()).toBe(0)

  await scan(rejects('OS-PLUG-BARC-0007'))
  await says(page, '无法打开相机')
  await expect(serial).toHaveValue('PF2XK7M9')
})

test('a document is saved under its name and opened; a refusal is not saved', async ({
  page,
  server,
  phone,
}) => {
  const download = () => cardWith(page, '检测报告').getByRole('button', { name: '下载' }).click()
  await startAt(page, 'onsite', 'pages/module/workorder/attachment/attachmentRead', {
    id: { incidentId: '30150' },
  })
  // Without a count the failure lasts until `heal`.
  server.fail('QW_API_INC_SERVER_URL', { code: 500, msg: '文件不存在' })
  await download()
  await says(page, '保存失败')
  // Whatever the download wrote before the refusal was noticed must be gone again.
  expect(phone.files.size).toBe(0)

  server.heal('QW_API_INC_SERVER_URL')
  await download()
  await says(page, '保存成功')
  // Exactly one file may remain, so a temporary one left beside the document would show up in
  // `others`.
  const [path = '', ...others] = phone.files.keys()
  expect(others).toEqual([])
  expect(path).toMatch(/\/files\/\d+_自助报到机检测报告.*\.pdf$/)
  expect(phone.files.get(path)?.toString()).toMatch(/^%PDF/)
  await expect(page.getByText(`保存成功，路径为${path}`, { exact: true })).toBeVisible()
  expect(phone.asked('FileViewer.openDocumentFromLocalPath')).toHaveLength(1)

  // The viewer now refuses. Saving is a step of its own, so the app reports the missing viewer
  // instead of a failed download.
  phone.script('FileViewer.openDocumentFromLocalPath', rejects('OS-PLUG-FLVW-0010'))
  await download()
  await says(page, '无法打开，请安装')
})

test('an invoice is shown, and only from a web address', async ({ page, server, phone }) => {
  const order = server.world.paidOrders.list.find(
    ({ invoiceFileIds }) => invoiceFileIds.length === 1,
  )
  await startAt(page, 'engineer', 'pages/module/warrantyOrder/invoiceDetail', {
    param: { id: order?.id, type: 1 },
  })
  const localFile = { code: 0, msg: '', data: ['file:///data/token.pdf'] }
  // The count of 1 spends this answer on the first opening; the second one gets the server's real
  // address.
  server.fail('QW_warrantyOrder_get_queryInvoice', localFile, 1)
  await button(page, '发票附件').click()
  await expect(page.getByText('无法打开此地址')).toBeVisible()
  expect(phone.asked('FileTransfer.downloadFile')).toEqual([])

  await button(page, '返回').click()
  await button(page, '发票附件').click()
  await expect.poll(() => showsText(sheetsOfPdf(page))).toBe(true)
  // Showing an invoice leaves no file behind, unlike saving a document.
  expect(phone.files.size).toBe(0)
})

test('copying works although the web view refuses the clipboard API', async ({ page, context }) => {
  // The permission serves the test's own readText below; the app doesn't need it to copy.
  await context.grantPermissions(['clipboard-read'])
  await openStepForm(page)
  await page.evaluate(() => {
    // With writeText rejecting, the text can reach the clipboard only by another way of copying.
    navigator.clipboard.writeText = () => Promise.reject(new DOMException('', 'NotAllowedError'))
  })
  await button(page, '复制工单编号').click()
  await says(page, '复制成功')
  expect(await page.evaluate(() => navigator.clipboard.readText())).toMatch(/^GD\d+$/)
})
