import type { Page } from '@playwright/test'
import { expect } from '../support/app'
import { button, shown } from '../support/screen'

/* Steps of the real-name form. */

export async function addIdPhoto(page: Page, side: string, buffer: Buffer) {
  const tile = page.getByRole('group', { name: side })
  const chooser = page.waitForEvent('filechooser')
  await tile.getByRole('button', { name: '添加照片' }).click()
  await (await chooser).setFiles({ name: 'id.png', mimeType: 'image/png', buffer })
  await expect(tile.getByRole('img', { name: 'id' })).toBeVisible()
}

export async function addSignature(page: Page) {
  await shown(page).getByText('签名', { exact: true }).click()
  await page.getByLabel('签名区').hover()
  await page.mouse.down()
  await page.getByLabel('签名区').hover({ position: { x: 40, y: 40 } })
  await page.mouse.up()
  await button(page, '保存签名').click()
}
