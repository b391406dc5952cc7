import { newerApis } from '../../scripts/oldBrowsers.mjs'
import { expect, openPage, signInByForm, test } from '../support/app'
import { take } from '../support/order'
import { addPhoto, barItem } from '../support/screen'

test('the app works without the APIs that the oldest supported browsers lack', async ({ page }) => {
  await page.addInitScript((apis) => {
    const globals = window as unknown as Record<string, { prototype?: object } | undefined>
    for (const [owner, name] of apis) {
      for (const holder of [globals[owner], globals[owner]?.prototype]) {
        if (holder) Reflect.deleteProperty(holder, name)
      }
    }
  }, newerApis())
  await signInByForm(page)
  expect(await page.evaluate(() => ['toSorted' in [], 'structuredClone' in window])).toEqual([
    false,
    false,
  ])
  for (const name of ['工单', '备件', '我的']) await barItem(page, name).click()
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30001' } })
  await take(page, '接单')
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30021' } })
  await addPhoto(page)
})

test('an older web view says what to update, and the splash screen goes', async ({ page }) => {
  const messages: unknown[] = []
  await page.exposeFunction('toShell', (text: string) => messages.push(JSON.parse(text)))
  await page.addInitScript(
    'CSS.supports = () => false; androidBridge = { postMessage: (text) => toShell(text) }',
  )
  await page.goto('/', { waitUntil: 'networkidle' })
  await expect(page.getByRole('alert')).toContainText('Android System WebView')
  await expect(page.getByRole('button')).toHaveCount(0)
  expect(messages).toMatchObject([{ pluginId: 'SplashScreen', methodName: 'hide' }])
})
