/*
 * Exercises the sign-in form: wrong and expired passwords, the keyboard, double taps, failing
 * requests and the return to the page that asked for the login. `typeSignIn` fills the form
 * without sending it, so a test can still change a field or set up a failure first. Signing in
 * takes two requests, and a failure of either must leave the user signed out. Tests reload the app
 * to see whether a login was stored.
 */
import type { Page } from '@playwright/test'
import { expect, openPage, signInByForm, test } from '../support/app'

const home = /pages\/tabBar\/home\/home/

async function typeSignIn(page: Page, username: string) {
  await page.getByPlaceholder('请输入用户名').fill(username)
  // The test accounts have their user name as password.
  await page.getByPlaceholder('请输入密码').fill(username)
  await page.getByRole('checkbox').check()
}

test('a wrong password can be corrected, and the right one opens the home tab', async ({
  page,
}) => {
  await page.goto('/')
  await typeSignIn(page, 'engineer')
  const password = page.getByPlaceholder('请输入密码')
  await password.fill('engineer1')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page.getByText('用户名或密码错误')).toBeVisible()
  await expect(password).toHaveValue('engineer1')
  await password.fill('engineer')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page).toHaveURL(home)
})

test('a signed-in user starts on the home tab', async ({ page }) => {
  await signInByForm(page, 'coordinator')
  // Leaves the app, so that the home tab can come only from the stored login and not from a page
  // still open.
  await page.goto('about:blank')
  await page.goto('/')
  await expect(page).toHaveURL(home)
})

test('the keyboard leads through the form, and an expired sign key is renewed', async ({
  page,
  server,
}) => {
  await page.goto('/')
  await page.getByRole('checkbox').check()
  // Cleared after the page has loaded, so a key fetched until then is no longer known to the back
  // end. The sign-in must still succeed without a second attempt by the user.
  server.world.service.signKeys.clear()
  await page.getByPlaceholder('请输入用户名').fill('engineer')
  // Moves the focus to the password field, where the following keys go. The second Enter submits,
  // so the box has to be ticked beforehand.
  await page.keyboard.press('Enter')
  await page.keyboard.type('engineer')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(home)
})

test('a second tap sends no second sign-in', async ({ page, server }) => {
  await page.goto('/')
  await typeSignIn(page, 'engineer')
  // Keeps the first request open for half a second. The second click falls into this time, and the
  // disabled state lasts long enough to be seen.
  server.fail('QW_API_LOGIN_POST', { late: 500 })
  await page.getByRole('button', { name: '登录' }).dblclick()
  await expect(page.getByRole('button', { name: '登录中' })).toBeVisible()
  await expect(page.getByRole('button', { name: '忘记密码' })).toBeDisabled()
  await expect(page).toHaveURL(home)
  expect(server.requests.filter(({ key }) => key === 'QW_API_LOGIN_POST')).toHaveLength(1)
})

test('an expired password is reported in a modal, and the user stays signed out', async ({
  page,
}) => {
  await page.goto('/')
  await typeSignIn(page, 'expired')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('您的密码已过期')
  await page.getByRole('button', { name: '确定' }).click()
  await page.goto('/')
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible()
})

test('a sign-in that fails at either request leaves nobody signed in', async ({ page, server }) => {
  // The request, how it fails and the message expected. The last two rows let the first request
  // succeed and fail the second; the empty `msg` there calls for the page's own text.
  const failures = [
    ['QW_API_LOGIN_POST', 'drop', '登录异常'],
    ['QW_API_LOGIN_POST', { status: 502 }, '网络请求失败'],
    ['getLoginInfoApi', 'drop', '网络异常，请重新连接网络'],
    ['getLoginInfoApi', { code: 500, msg: '' }, '用户账号或密码不正确'],
  ] as const
  await page.goto('/')
  await typeSignIn(page, 'engineer')
  for (const [key, how, text] of failures) {
    server.fail(key, how)
    await page.getByRole('button', { name: '登录' }).click()
    await expect(page.getByText(text)).toBeVisible()
    // A first request that kept failing would prevent the later rows from reaching the second one.
    server.heal(key)
  }
  await page.goto('about:blank')
  await page.goto('/')
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible()
})

test('a page that asked for the sign-in is opened after it', async ({ page }) => {
  const requestPath = '/pages/module/workorder/progress-hui-Bao-Page/qiwei-reply'
  await openPage(page, 'pages/module/login/login', { requestPath, isJump: 2, recordId: '5' })
  await typeSignIn(page, 'engineer')
  await page.getByRole('button', { name: '登录' }).click()
  // `recordId` is handed on to the page, while `isJump` is not: the address must end right after
  // the 5.
  await expect(page).toHaveURL(/qiwei-reply\?recordId=5$/)
})
