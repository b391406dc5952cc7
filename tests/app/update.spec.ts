/*
 * Opens the update page while the server has a newer version, has none, or drops the request, and
 * checks what the page offers.
 */
import { expect, openPage, test } from '../support/app'

test('the update page offers a newer version, also after it was declined once', async ({
  page,
  context,
  server,
}) => {
  server.world.service.update = {
    // Only the number 1 triggers the prompt at launch.
    isUpdate: 2,
    note: '1. 照片上传更稳定',
    iOS: 'https://store.example/ios',
    Android: 'https://store.example/android',
    serverVersionView: 'V1.0.8',
  }
  // Answers for the store, so the popup gets an address without any real page being loaded.
  await context.route('https://store.example/**', (route) => route.fulfill({ body: '' }))
  await openPage(page, 'pages/module/update/update')
  await page.getByRole('button', { name: '取消升级' }).click()
  await page.getByRole('button', { name: '升级到最新版本：V1.0.8' }).click()
  // The declined one may still be fading out beside it.
  await expect(page.getByRole('alertdialog')).toContainText('照片上传更稳定')
  // Not awaited yet: the wait has to begin before the click that opens the popup.
  const store = page.waitForEvent('popup')
  await page.getByRole('button', { name: '立即升级' }).click()
  expect((await store).url()).toBe('https://store.example/android')
})

test('the update page offers nothing without a newer version', async ({ page, server }) => {
  await openPage(page, 'pages/module/update/update')
  await expect(page.getByText('(当前版本：V1.0.7)')).toBeVisible()
  await expect(page.getByText('升级到最新版本')).toHaveCount(0)

  // A failed check must look like no newer version, with the installed one still shown.
  server.fail('update', 'drop')
  await page.reload()
  await expect(page.getByText('(当前版本：V1.0.7)')).toBeVisible()
  await expect(page.getByText('升级到最新版本')).toHaveCount(0)
})
