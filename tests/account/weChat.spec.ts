/*
 * Exercises the sign-in through WeChat, where the app redirects to an authorisation page at the
 * start and returns with a code. Each link on that page stands for a WeChat user: one is already
 * bound to an account, the other is not and has to use the form. The tests follow the code through
 * the address, the stored state and the back end, including the cases in which the state doesn't
 * fit or the exchange fails.
 */
import { expect, test } from '../support/app'

// "MicroMessenger" is the mark by which WeChat's browser is recognised.
test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 14) Chrome/130 Mobile MicroMessenger/8.0.50' })

test('WeChat signs in its bound user and leads to the linked work order', async ({ page }) => {
  await page.goto('/?isGoPath=detail&orderId=7')
  await page.getByRole('link', { name: '志远' }).click()
  // The link's own query survives the detour, and "#" follows directly after the 7, so `code` and
  // `state` have been removed.
  await expect(page).toHaveURL(/\/\?isGoPath=detail&orderId=7#\/pages\/module\/workorder\/detail/)
  await page.goBack()
  await expect(page).toHaveURL(/tabBar\/home/)
})

test('a code that the app did not request is ignored, and a new WeChat user binds an account', async ({
  page,
  server,
}) => {
  // No state was stored, so "1" doesn't fit and the code is dropped. As it doesn't start with "2",
  // the app asks for a new code, and the authorisation page appears.
  await page.goto('/?code=stolen&state=1')
  await page.getByRole('link', { name: '晴朗' }).click()
  await page.getByPlaceholder('请输入用户名').fill('provider')
  await page.getByPlaceholder('请输入密码').fill('provider')
  await page.getByRole('checkbox', { name: '绑定' }).check()
  await page.getByRole('checkbox', { name: '同意' }).check()
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page.getByText('绑定成功')).toBeVisible()
  await expect(page).toHaveURL(/tabBar\/home/)
  expect(server.world.accounts.find('provider')?.openid).toBe('o-qinglang')
  expect(JSON.stringify(server.requests)).not.toContain('stolen')
})

test('an account that cannot be bound signs in without binding', async ({ page, server }) => {
  await page.goto('/')
  await page.getByRole('link', { name: '晴朗' }).click()
  await page.getByPlaceholder('请输入用户名').fill('engineer')
  await page.getByPlaceholder('请输入密码').fill('engineer')
  await page.getByRole('checkbox', { name: '绑定' }).check()
  await page.getByRole('checkbox', { name: '同意' }).check()
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page.getByText('该账号已绑定其他微信')).toBeVisible()
  // The refusal unticks the box, so the next click signs in without trying to bind again.
  await expect(page.getByRole('checkbox', { name: '绑定' })).not.toBeChecked()
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page).toHaveURL(/tabBar\/home/)
  expect(server.world.accounts.find('engineer')?.openid).toBe('o-zhiyuan')
})

test('a failed exchange ends on the sign-in page with the reason', async ({ page, server }) => {
  server.fail('QW_API_getWechatOpenid', { code: 500, msg: '微信服务繁忙' })
  await page.goto('/')
  await page.getByRole('link', { name: '志远' }).click()
  await expect(page.getByText('微信服务繁忙')).toBeVisible()
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible()
})

test('a browser that loses the authorisation state is not redirected in a loop', async ({
  page,
}) => {
  await page.goto('/')
  // First round: the state "1…" comes back, finds nothing stored and leads to a second request
  // with "2…". Second round: that state doesn't fit either, but its "2" ends the attempts, and the
  // sign-in page opens with the message.
  for (let asked = 0; asked < 2; asked++) {
    await expect(page.getByRole('link', { name: '志远' })).toBeVisible()
    // Has to happen between the redirect, which stores the state, and the return, which reads it.
    await page.evaluate(() => localStorage.clear())
    await page.getByRole('link', { name: '志远' }).click()
  }
  await expect(page.getByText('微信授权未完成')).toBeVisible()
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible()
})
