/*
 * Puts text into fields the way a keyboard, an input method or a clipboard does, and checks the
 * value that the app leaves there. `paste` inserts text without key presses. A composition needs
 * DevTools, which can show unfinished text first and commit it later.
 */
import type { Page } from '@playwright/test'
import { expect, openPage, startAt, test } from '../support/app'
import { openOrder } from '../support/order'
import { button, shown } from '../support/screen'

/* What keyboards, input methods and the clipboard put into the fields. */

const paste = (page: Page, text: string) => page.keyboard.insertText(text)

test('number fields take full-width digits, and a composition only when it has ended', async ({
  page,
}) => {
  await openOrder(page, '30011')
  const count = page.getByLabel('故障设备数量')
  await count.focus()
  // Goes in character by character, so the field may rewrite its value each time. The full-width 1
  // and the Chinese full stop end up as `1` and `.`.
  for (const key of '１2。5') await paste(page, key)
  await expect(count).toHaveValue('12.5')

  // The caret now stands before the 5, so 3 and 4 give `12.345`. If rewriting the value sent the
  // caret to the end, the result would be `12.354`.
  await count.press('ArrowLeft')
  await paste(page, '３')
  await paste(page, '4')
  await expect(count).toHaveValue('12.345')

  await count.fill('')
  const keyboard = await page.context().newCDPSession(page)
  const composed = { text: '１２', selectionStart: 2, selectionEnd: 2 }
  await keyboard.send('Input.imeSetComposition', composed)
  await expect(count).toHaveValue('１２')
  await keyboard.send('Input.insertText', composed)
  await expect(count).toHaveValue('12')
})

test('a copied mobile number fits its field', async ({ page }) => {
  await startAt(page, 'engineer', 'pages/module/mine/aboutus/addAndEditAddress', {
    id: { newFlag: 'myAddAddress' },
  })
  const mobile = page.getByPlaceholder('请填写收货人手机号')
  await expect(mobile).toHaveValue('13800010001')
  // Blanks, hyphens, the country code and full-width digits all have to go before the number is
  // cut to its 11 digits.
  for (const text of ['138 0013 8000', '+86 138-0013-8000', '１３８００１３８０００']) {
    await mobile.fill('')
    await paste(page, text)
    await expect(mobile).toHaveValue('13800138000')
  }
  await openPage(page, 'pages/module/my/info/mobile', { id: { itCode: 'engineer', mobile: '' } })
  const own = shown(page).getByRole('textbox', { name: '手机', exact: true })
  await own.focus()
  await paste(page, '１３８ ００１３ ８０００')
  await expect(own).toHaveValue('13800138000')
})

test('the blank after a suggested user name does not count', async ({ page }) => {
  await page.goto('/')
  await page.getByPlaceholder('请输入用户名').fill('engineer ')
  await page.getByPlaceholder('请输入密码').fill('engineer')
  await page.getByRole('checkbox').check()
  await button(page, '登录').click()
  await expect(page).toHaveURL(/pages\/tabBar\/home\/home/)
})
