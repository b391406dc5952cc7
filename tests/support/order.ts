import type { Page } from '@playwright/test'
import { expect } from './app'

/** What an engineer does on the pages of an order. */

export const shown = (page: Page) => page.locator('.page:visible')
export const button = (page: Page, name: string) =>
  shown(page).getByRole('button', { name, exact: true })

/** Answers the question or notice of the app. */
export const answer = (page: Page, name = '确定') =>
  page.getByRole('alertdialog').getByRole('button', { name, exact: true }).click()
export const asks = (page: Page, text: string) =>
  expect(page.getByRole('alertdialog')).toContainText(text)
export const says = (page: Page, text: string) =>
  expect(page.getByRole('status').filter({ hasText: text })).toBeVisible()

/** Takes a step and reads that it is done. */
export async function take(page: Page, name: string) {
  await button(page, name).click()
  await answer(page)
  await asks(page, '成功！')
  await answer(page)
}

/** Picks an entry of a form's row. */
export async function choose(page: Page, row: string, ...entries: string[]) {
  await shown(page).getByText(row, { exact: true }).click()
  for (const name of entries) await page.getByRole('option', { name }).click()
}

const pixel =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR4nGNgaPj/HwAEggKB8Tqd3wAAAABJRU5ErkJggg=='

export async function pickPhoto(page: Page) {
  await button(page, '添加照片').click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: '选择相册' }).click()
  const buffer = Buffer.from(pixel, 'base64')
  await (await chooser).setFiles({ name: 'IMG_1.png', mimeType: 'image/png', buffer })
}
export async function addPhoto(page: Page) {
  await pickPhoto(page)
  await expect(page.getByRole('button', { name: /^IMG_1/ })).toBeVisible()
}

/** Lets the customer read the statement and sign. */
export async function sign(page: Page) {
  await page.getByText('签名', { exact: true }).click()
  await page.getByText('已知悉').click()
  const pad = await page.getByLabel('签名区').boundingBox()
  if (!pad) throw new Error('The panel for the signature is not there')
  await page.mouse.move(pad.x + 40, pad.y + 40)
  await page.mouse.down()
  await page.mouse.move(pad.x + 160, pad.y + 90, { steps: 8 })
  await page.mouse.up()
  await button(page, '保存签名').click()
  await expect(page.getByText('重签')).toBeVisible()
}
