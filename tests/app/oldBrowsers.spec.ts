/*
 * Simulates old browsers in a current one. The first test deletes newer functions and then uses
 * the app from signing in to viewing an invoice; the second makes feature checks fail and expects
 * a plain message in place of the app.
 */
import { newerApis } from '../../scripts/oldBrowsers.mjs'
import { expect, openPage, signInByForm, test } from '../support/app'
import { take } from '../support/order'
import { addPhoto, barItem, button, sheetsOfPdf, showsText } from '../support/screen'

/** For a page or a worker. */
const removeNewerApis = `
  for (const [owner, name] of ${JSON.stringify(newerApis())}) {
    const holder = owner === 'window' ? globalThis : globalThis[owner]
    for (const object of [holder, holder?.prototype]) {
      if (object) Reflect.deleteProperty(object, name)
    }
  }
`

test('the app works without the APIs that the oldest supported browsers lack', async ({
  page,
  server,
}) => {
  // Runs before the page's own scripts at every load, so the app cannot pick up a function before
  // it is deleted.
  await page.addInitScript(removeNewerApis)
  // An init script does not reach workers. The same code is therefore put in front of the worker's
  // own source.
  await page.route('**/assets/worker-*.js', async (route) => {
    const response = await route.fetch()
    await route.fulfill({ response, body: removeNewerApis + (await response.text()) })
  })
  await signInByForm(page)
  // Proves that the deletion worked, on a prototype and on the global object; otherwise the rest
  // would test a current browser.
  expect(await page.evaluate(() => ['toSorted' in [], 'structuredClone' in window])).toEqual([
    false,
    false,
  ])
  for (const name of ['工单', '备件', '我的']) await barItem(page, name).click()
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30001' } })
  await take(page, '接单')
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30021' } })
  await addPhoto(page)

  const { id } = server.world.paidOrders.list.find((order) => order.invoiceFileIds.length === 1)!
  await openPage(page, 'pages/module/warrantyOrder/invoiceDetail', { param: { id, type: 1 } })
  await button(page, '发票附件').click()
  await expect.poll(() => showsText(sheetsOfPdf(page))).toBe(true)
})

test('an older web view says what to update, and the splash screen goes', async ({ page }) => {
  const messages: unknown[] = []
  await page.exposeFunction('toShell', (text: string) => messages.push(JSON.parse(text)))
  // The bridge looks up toShell when it is called, and passes on messages as JSON text.
  await page.addInitScript(
    'CSS.supports = () => false; androidBridge = { postMessage: (text) => toShell(text) }',
  )
  await page.goto('/', { waitUntil: 'networkidle' })
  await expect(page.getByRole('alert')).toContainText('Android System WebView')
  await expect(page.getByRole('button')).toHaveCount(0)
  // The array must match in length too, so a second message to the shell would fail.
  expect(messages).toMatchObject([{ pluginId: 'SplashScreen', methodName: 'hide' }])
})
