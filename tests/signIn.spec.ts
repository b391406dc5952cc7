/*
 * Checks both ways to the home tab: through the form, where a refused password stays in its field
 * to be corrected, and through a stored sign-in.
 */
import { expect, signIn, test } from './app'

test('a wrong password can be mended, and the right one leads home', async ({ page }) => {
  await page.goto('/')
  await page.getByPlaceholder('请输入用户名').fill('engineer')
  const password = page.getByPlaceholder('请输入密码')
  await password.fill('engineer1')
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page.getByText('用户名或密码错误')).toBeVisible()
  await expect(password).toHaveValue('engineer1')
  await password.fill('engineer')
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page).toHaveURL(/tabBar\/home/)
})

test('who is signed in starts at home', async ({ page }) => {
  await signIn(page, 'coordinator')
  // Leaves the app, so that the next visit is a fresh start that has to find the stored sign-in.
  await page.goto('about:blank')
  await page.goto('/')
  await expect(page).toHaveURL(/tabBar\/home/)
})
