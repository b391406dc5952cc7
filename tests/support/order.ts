import type { Page } from '@playwright/test'
import { expect, openPage, signIn } from './app'
import { answer, asks, button, shown } from './screen'

/* What an engineer does on the pages of an order. */

/** Takes a step and expects its success notice. */
export async function take(page: Page, name: string) {
  await button(page, name).click()
  await answer(page)
  await asks(page, '成功！')
  await answer(page)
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

/** Opens an entry of the "more" menu. */
export async function pickMore(page: Page, name: string) {
  await shown(page).getByRole('button', { name: '更多' }).click()
  await shown(page).getByRole('button', { name }).click()
}

/** Signs the engineer in and opens an order's detail page above the home tab. */
export async function openOrder(page: Page, id: string) {
  await signIn(page)
  await openPage(page, 'pages/module/workorder/detail', { id: { id } })
}

/** Picks today at 09:00 for the visit, in the form of the booking step. */
export async function pickVisitTime(page: Page) {
  await page.getByLabel('上门日期').click()
  await button(page, '确定').click()
  await page.getByLabel('上门时段').click()
  await page.getByRole('option', { name: '上午' }).click()
  await page.getByRole('option', { name: '09:00' }).click()
  await button(page, '确定').click()
}
