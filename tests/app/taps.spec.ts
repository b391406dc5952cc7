import type { Locator } from '@playwright/test'
import { expect, sent, startAt, test } from '../support/app'
import { openOrder } from '../support/order'
import { addPhoto, asks, button, shown } from '../support/screen'

/* Real touches, which come twice, or just as the screen changes. */

/** Taps several times in a row at the middle of the control, whatever lies there by then. */
async function tapQuickly(control: Locator, taps = 2) {
  const page = control.page()
  await control.click({ trial: true })
  const { x, y, width, height } = (await control.boundingBox())!
  for (let tap = 0; tap < taps; tap++) {
    if (tap) await page.waitForTimeout(250)
    await page.touchscreen.tap(x + width / 2, y + height / 2)
  }
}

test('a double tap acts only on what the user could see', async ({ page }) => {
  await openOrder(page, '30013')
  await tapQuickly(button(page, '挂起'))
  const remarks = page.getByPlaceholder('请输入内容')
  await expect(remarks).toBeVisible()

  await test.step('a wheel stays as it opens, and then takes quick taps', async () => {
    const selected = page.locator('.van-picker-column__item--selected')
    await tapQuickly(shown(page).getByText('计划解挂时间'))
    const now = new Date()
    await expect(selected.nth(2)).toHaveText(`${String(now.getDate()).padStart(2, '0')}日`)
    await tapQuickly(selected.first().locator('+ *'), 3)
    await expect(selected.first()).toHaveText(`${now.getFullYear() + 3}年`)
    await tapQuickly(button(page, '确定'))
    await expect(selected.first()).toBeHidden()
    await expect(remarks).toBeVisible()
  })

  await test.step('the picture viewer opens, and stays open', async () => {
    await addPhoto(page)
    await tapQuickly(page.getByRole('button', { name: /^IMG_1/ }))
    await page.waitForTimeout(500)
    await expect(page.locator('.van-image-preview img')).toBeVisible()
    await tapQuickly(page.locator('.van-image-preview img'), 1)
    await expect(page.locator('.van-image-preview img')).toBeHidden()
  })

  await tapQuickly(button(page, '取消'))
  await expect(remarks).toBeHidden()
  await button(page, '流程轨迹').click()
  await expect(page).toHaveTitle('流程轨迹')
  await tapQuickly(button(page, '返回'))
  await expect(page).toHaveTitle('工单详细')
})

test('a tap that meets a late question leaves it open', async ({ page, server }) => {
  await startAt(page, 'platform', 'pages/module/mine/judge/wallets/mywallet', { param: 1 })
  await shown(page).getByRole('checkbox').first().click()
  await button(page, '去提现(1)').click()
  await asks(page, '发现您的银行卡信息已变更')
  server.fail('gxSpBank', { late: 1000 })
  const confirm = page.getByRole('alertdialog').getByRole('button', { name: '确定' })
  const { x, y } = (await confirm.boundingBox())!
  const tap = () => page.touchscreen.tap(x + 20, y + 20)
  await tap()
  await page.waitForFunction(() => document.body.innerText.includes('确认提现吗'))
  await tap()
  await asks(page, '总计65元,确认提现吗')
  expect(sent(server, 'toWithdrawal')).toEqual([])
  await page.waitForTimeout(400)
  await tap()
  await expect.poll(() => sent(server, 'toWithdrawal')).toHaveLength(1)
})
