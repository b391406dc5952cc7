/*
 * Exercises the password pages in a browser: the reset by SMS code, the change while signed in,
 * and the mail password under enterprise WeChat. The tests act through visible labels and then
 * read `server.world` for what the back end has sent or stored, such as the latest SMS code or an
 * account's password. `server.fail` makes one endpoint misbehave until `server.heal` or until its
 * count runs out, so it has to stand just before the click that it should affect. The two mail
 * tests also depend on the way in which the authorisation code comes back in the address.
 */
import { expect, openPage, signInByForm, test } from '../support/app'

test('a forgotten password is reset with the SMS code', async ({ page, server }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '忘记密码' }).click()
  const send = page.getByRole('button', { name: '获取验证码' })
  await send.click()
  await expect(page.getByText('请输入正确的用户名')).toBeVisible()
  // The sign-in form has a field with the same placeholder, so `.last()` picks the later match in
  // the document.
  await page.getByPlaceholder('请输入用户名').last().fill('expired')
  await page.getByPlaceholder('请输入手机号').fill('13800010001')
  await send.click()
  await expect(page.getByText('用户名与手机号不匹配')).toBeVisible()
  await page.getByPlaceholder('请输入手机号').fill('13800010006')
  await send.click()

  const code = page.getByPlaceholder('请输入验证码')
  await code.fill('000000')
  // `/`, `?`, `#` and `%2F` have a meaning in an address. If one of the two requests cut or
  // decoded the password and the other didn't, the sign-in at the end would fail.
  await page.getByPlaceholder('请输入新密码').fill('a/b?c#%2F1')
  await page.getByPlaceholder('确认密码').fill('a/b?c#%2F1')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('验证码错误或已失效')).toBeVisible()
  await code.fill(server.world.sms.at(-1)?.code ?? '')
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('button', { name: '去登录' }).click()
  await signInByForm(page, 'expired', 'a/b?c#%2F1')
})

test('the SMS code can be requested again', async ({ page, server }) => {
  await openPage(page, 'pages/module/sms/sms')
  await page.getByPlaceholder('请输入用户名').fill('expired')
  await page.getByPlaceholder('请输入手机号').fill('13800010006')
  await page.getByRole('button', { name: '获取验证码' }).click()
  await expect(page).toHaveTitle('验证成功')
  await openPage(page, 'pages/module/sms/code')
  await expect(page.getByText('验证码已发送至13800010006')).toBeVisible()
  await page.getByRole('button', { name: '重新获取' }).click()
  await expect(page.getByText('验证码已经重新发送')).toBeVisible()
  expect(server.world.sms).toHaveLength(2)
  await page.getByPlaceholder('请输入短信验证码').fill('1234')
  await page.getByRole('button', { name: '下一步' }).click()
  await expect(page).toHaveTitle('验证成功')

  // A reload forgets whom the code was sent to.
  await page.reload()
  // The code page can't go on without the number, so the user is back at the first step. Going
  // back from there must lead to the sign-in page, not to the code page.
  await expect(page).toHaveTitle('找回密码')
  await page.goBack()
  await expect(page).toHaveTitle('登录')
})

test('the password page closes only after the change is accepted', async ({ page, server }) => {
  await signInByForm(page)
  await openPage(page, 'pages/module/my/info/changePassword')
  const old = page.getByPlaceholder('请输入旧密码')
  // Wrong on purpose: the password is `engineer`, in lower case, and is corrected at the last
  // attempt.
  await old.fill('Engineer')
  // Has two kinds of characters, letters in lower case and a digit, where the dialog demands
  // three. The repeated field already holds the valid `Engineer-1`, so the test later corrects
  // just this one.
  await page.getByPlaceholder('请输入新密码').fill('engineer1')
  await page.getByPlaceholder('请再次输入新密码').fill('Engineer-1')
  const change = page.getByRole('button', { name: '确定修改' })
  await change.click()
  await expect(page.getByRole('alertdialog')).toContainText('至少三种以上类型')
  // Without `exact`, the name would also match the button "确定修改", because Playwright looks for a
  // part of the name.
  await page.getByRole('button', { name: '确定', exact: true }).click()
  await page.getByPlaceholder('请输入新密码').fill('Engineer-1')
  await change.click()
  await expect(page.getByText('旧密码不正确')).toBeVisible()
  // After the lost connection, the test refills nothing but the old password. The success that
  // follows therefore also shows that the page stayed open with its input.
  server.fail('QW_API_MODIFY_PASSWORD', 'drop')
  await change.click()
  await expect(page.getByText('加载失败')).toBeVisible()
  server.heal('QW_API_MODIFY_PASSWORD')
  await old.fill('engineer')
  await change.click()
  await expect(page.getByText('修改成功')).toBeVisible()
  await expect(page).toHaveURL(/tabBar\/home/)
  expect(server.world.accounts.find('engineer')?.password).toBe('Engineer-1')
})

test('the mail password is set only for the user authorised by enterprise WeChat', async ({
  page,
  server,
}) => {
  const closed: string[] = []
  // Calls in the browser reach the array in the test through this function. It and the init script
  // outlast navigations, which matters because the authorisation leaves the page and returns.
  await page.exposeFunction('callBridge', (name: string) => closed.push(name))
  await page.addInitScript('window.WeixinJSBridge = { call: (name) => callBridge(name) }')
  const fill = async (username: string) => {
    // The authorisation page comes first each time, and this link chooses who is authorised. The
    // user name typed afterwards may be a different one, as in the first call.
    await page.getByRole('link', { name: '马俊杰' }).click()
    await page.getByPlaceholder('请输入用户名').fill(username)
    await page.getByPlaceholder('请输入新密码').fill('mail pass.')
    await page.getByPlaceholder('确认密码').fill('mail pass.')
    await page.getByRole('button', { name: '确定' }).click()
  }
  await openPage(page, 'pages/module/email/passwordByitCode')
  await fill('engineer')
  await expect(page.getByText('修改邮箱密码失败，请重试！')).toBeVisible()
  // The code is used up, so the page asks for another.
  server.fail('restEmailPwd', 'lose', 1)
  await fill('provider')
  await expect(page.getByText('新密码可能已经生效')).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').click()
  await fill('provider')
  await expect(page.getByText('修改邮箱密码成功！')).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').click()
  // The window closes once, after the success has been confirmed. The dialog about the uncertain
  // result must not close it, or the list would have two entries.
  await expect.poll(() => closed).toEqual(['closeWindow'])
  expect(server.world.accounts.find('provider')?.mailPassword).toBe('mail pass.')
  expect(page.url()).not.toContain('code=')
})

test('an authorisation code behind the "#" is read', async ({ page, server }) => {
  server.world.weChat.codes.set('code-1', { id: 'provider', exchanged: false })
  // Plays the authorisation page. `redirect_uri` already contains "#/pages/…", so the appended
  // "?code=code-1&state=…" lands behind the "#". The state is echoed because a made-up one would
  // be rejected.
  await page.route('**/connect/oauth2/authorize*', (route) => {
    const asked = new URL(route.request().url()).searchParams
    const location = `${asked.get('redirect_uri')}?code=code-1&state=${asked.get('state')}`
    return route.fulfill({ status: 302, headers: { location } })
  })
  // Set up before `goto`, or the request could pass unnoticed. The load event is awaited after
  // that request, so it belongs to the way back.
  const returned = page
    .waitForRequest('**/connect/oauth2/authorize*')
    .then(() => page.waitForEvent('load'))
  // The app replaces this page while it is starting, so waiting for its load event could be cut
  // short by the redirect.
  await page.goto('/#/pages/module/email/password', { waitUntil: 'commit' })
  await returned
  await page.getByPlaceholder('请输入新密码').fill('mail pass.')
  await page.getByPlaceholder('确认密码').fill('mail pass.')
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('修改邮箱密码成功！')).toBeVisible()
  expect(page.url()).not.toContain('code=')
})
