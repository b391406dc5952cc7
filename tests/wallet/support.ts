import type { Page } from '@playwright/test'
import { expect } from '../support/app'
import { button, shown } from '../support/screen'

/* Steps of the real-name form and the card form. */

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

export async function fill(page: Page, entries: Record<string, string>) {
  for (const [placeholder, text] of Object.entries(entries)) {
    await shown(page).getByPlaceholder(placeholder).fill(text)
  }
}

/** Completes the real-name form of an engineer whose name and mobile number are filled in. */
export async function verifyIdentity(page: Page, photo: Buffer) {
  await fill(page, { 请输入身份证号码: '31010419950708123X' })
  await addIdPhoto(page, '头像面', photo)
  await addIdPhoto(page, '国徽面', photo)
  await addSignature(page)
  await button(page, '提交认证').click()
  await expect(page.getByText('已认证')).toBeVisible()
}

/** From the real-name page, submits a new card that ends in 5566. */
export async function submitNewCard(page: Page) {
  await shown(page).getByRole('tab', { name: '我的银行卡' }).click()
  await button(page, '添加银行卡').click()
  await fill(page, {
    请填写银行卡号: '6222021001005566',
    请选择开户银行: '江南银行',
    请填写开户支行: '徐汇支行',
    请填写开户城市: '上海',
    请填写预留手机号: '13800012201',
  })
  await button(page, '提交').click()
}
