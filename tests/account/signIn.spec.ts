import type { Page } from '@playwright/test'
import { expect, openPage, signInByForm, test } from '../support/app'

const home = /pages\/tabBar\/home\/home/

async function typeSignIn(page: Page, username: string) {
  await page.getByPlaceholder('请输入用户名').fill(username)
  await page.getByPlaceholder('请输入密码').fill(username)
  await page.getByRole('checkbox').check()
}

test('a wrong password can be mended, and the right one leads home', async ({ page }) => {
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

test('who is signed in starts at home', async ({ page }) => {
  await signInByForm(page, 'coordinator')
  await page.goto('about:blank')
  await page.goto('/')
  await expect(page).toHaveURL(home)
})

test('the keyboard leads through the form, and an ended sign key is renewed', async ({
  page,
  server,
}) => {
  await page.goto('/')
  await page.getByRole('checkbox').check()
  server.world.service.signKeys.clear()
  await page.getByPlaceholder('请输入用户名').fill('engineer')
  await page.keyboard.press('Enter')
  await page.keyboard.type('engineer')
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(home)
})

test('a second tap sends no second sign-in', async ({ page, server }) => {
  await page.goto('/')
  await typeSignIn(page, 'engineer')
  server.fail('QW_API_LOGIN_POST', { late: 500 })
  await page.getByRole('button', { name: '登录' }).dblclick()
  await expect(page.getByRole('button', { name: '登录中' })).toBeVisible()
  await expect(page.getByRole('button', { name: '忘记密码' })).toBeDisabled()
  await expect(page).toHaveURL(home)
  expect(server.requests.filter(({ key }) => key === 'QW_API_LOGIN_POST')).toHaveLength(1)
})

test('a notice is shown to be read, and lets nobody in', async ({ page }) => {
  await page.goto('/')
  await typeSignIn(page, 'expired')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page.getByRole('alertdialog')).toContainText('您的密码已过期')
  await page.getByRole('button', { name: '确定' }).click()
  await page.goto('/')
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible()
})

test('a sign-in that ends half-way leaves nobody signed in', async ({ page, server }) => {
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
    server.heal(key)
  }
  await page.goto('about:blank')
  await page.goto('/')
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible()
})

test('the next user finds nothing of the one whose login ended', async ({ page, server }) => {
  await signInByForm(page, 'engineer')
  await openPage(page, 'pages/module/my/info/changePassword')
  // Opened directly, so that no other page sends a request.
  await page.reload()
  server.world.accounts.sessions.clear()
  await page.getByPlaceholder('请输入旧密码').fill('engineer')
  await page.getByPlaceholder('请输入新密码').fill('Secret-1')
  await page.getByPlaceholder('请再次输入新密码').fill('Secret-1')
  await page.getByRole('button', { name: '确定修改' }).click()
  await expect(page.getByText('登录失效，请重新登录！')).toBeVisible()

  await typeSignIn(page, 'provider')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page).toHaveURL(home)
  const kept = await page.evaluate(() => JSON.stringify(localStorage))
  expect(kept).toContain('马俊杰')
  expect(kept).not.toMatch(/engineer|陈志远/)
})

test('a page that asked for the sign-in is opened after it', async ({ page }) => {
  const requestPath = '/pages/module/workorder/progress-hui-Bao-Page/qiwei-reply'
  await openPage(page, 'pages/module/login/login', { requestPath, isJump: 2, recordId: '5' })
  await typeSignIn(page, 'engineer')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page).toHaveURL(/qiwei-reply\?recordId=5$/)
})
