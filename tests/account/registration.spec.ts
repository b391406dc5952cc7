/*
 * Exercises the registration form: the SMS code with its countdown, the agreements that must be
 * read before the box can be ticked, the choice of a city, and the submission. The first test goes
 * through the whole form against the back end and compares the stored application. Others replace
 * single answers with `page.route`, to reach cases such as missing agreements or an answer that
 * comes after the user has left.
 */
import type { Route } from '@playwright/test'
import { expect, openPage, test } from '../support/app'

test('a registration needs the right SMS code, and a wrong one keeps the input', async ({
  page,
  server,
}) => {
  await page.goto('/')
  await page.getByRole('button', { name: '注册' }).click()
  // The stored application has the name without these spaces.
  await page.getByPlaceholder('请输入姓名').fill(' 王小明 ')
  const mobile = page.getByPlaceholder('请输入手机号')
  await mobile.fill('13800010001')
  await page.getByRole('button', { name: '发送验证码' }).click()
  await expect(page.getByText('该手机号已注册')).toBeVisible()
  await mobile.fill('13912345678')
  await page.getByRole('button', { name: '重新发送' }).click()
  // Matches 200 to 299 seconds. It is checked again after the wrong code, so a refusal must not
  // reset the countdown, and the steps in between have to finish before it falls below 200.
  const countdown = page.getByRole('button', { name: /^2\d\d秒$/ })
  await expect(countdown).toBeDisabled()

  const accept = page.getByRole('checkbox')
  // A plain click, because `check()` would fail when the box stays unticked, as it must until both
  // agreements have been opened.
  await accept.click()
  await expect(page.getByText('请阅读《平台入驻协议》、《信息安全承诺书》')).toBeVisible()
  for (const name of ['平台入驻协议', '信息安全承诺书']) {
    await page.getByRole('button', { name }).click()
    await expect(page.getByRole('heading', { name: '协议内容' })).toBeVisible()
    await page.goBack()
  }
  await accept.check()

  const submit = page.getByRole('button', { name: '提交注册' })
  await page.getByPlaceholder('请输入验证码').fill('000000')
  await submit.click()
  await expect(page.getByText('城市不能为空')).toBeVisible()
  await page.getByText('请选择城市').click()
  await page.getByRole('option', { name: '江苏省' }).click()
  await page.getByRole('option', { name: '南京市' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await submit.click()
  // From here the test refills just the code. The name, number, city and tick must have survived
  // the refusal, or the next submission would not succeed.
  await expect(page.getByText('验证码错误或已失效')).toBeVisible()
  await expect(countdown).toBeDisabled()
  await page.getByPlaceholder('请输入验证码').fill(server.world.sms.at(-1)?.code ?? '')
  await submit.click()
  await expect(page.getByText('注册成功')).toBeVisible()
  expect(server.world.registration.applications).toEqual([
    { name: '王小明', mobile: '13912345678', city: '320100' },
  ])
})

test('where the partner platform takes new users, its code and contact are shown', async ({
  page,
  server,
}) => {
  server.world.registration.isHuichengjie = 1
  await page.goto('/')
  await page.getByRole('button', { name: '注册' }).click()
  await expect(page.getByText('联系方式：010-55500100')).toBeVisible()
  const picture = page.getByRole('img', { name: '匠途通小程序注册二维码' })
  // A picture with a broken source can still count as visible. Its natural width stays 0 until the
  // image has loaded, hence the polling.
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeGreaterThan(0)
})

// `data` is null in one answer and absent in the other. The answer is part of the title because
// Playwright demands distinct titles within a file.
for (const answer of [{ code: 0, data: null }, { code: 0 }]) {
  test(`the agreement box can be ticked when there are no agreements: ${JSON.stringify(answer)}`, async ({
    page,
  }) => {
    await page.route('**/getSysProtocolList*', (route) => route.fulfill({ json: answer }))
    await openPage(page, 'pages/module/sms/register')
    // The tick is refused until the list has arrived, so it is tried repeatedly. The short timeout
    // ends a failed attempt quickly.
    await expect(() => page.getByRole('checkbox').check({ timeout: 1000 })).toPass()
  })
}

test('a success that arrives after the user has left is still reported', async ({ page }) => {
  await page.route('**/getSysProtocolList*', (route) =>
    route.fulfill({ json: { code: 0, data: [] } }),
  )
  // The handler is `resolve` itself: it hands the route to the test and leaves the request
  // unanswered until `fulfill` is called below.
  const sent = new Promise<Route>((resolve) => void page.route('**/submitRegistration', resolve))
  await page.goto('/')
  await page.getByRole('button', { name: '注册' }).click()
  await page.getByPlaceholder('请输入姓名').fill('王小明')
  await page.getByPlaceholder('请输入手机号').fill('13912345678')
  await page.getByPlaceholder('请输入验证码').fill('123456')
  await page.getByText('请选择城市').click()
  await page.getByRole('option', { name: '江苏省' }).click()
  await page.getByRole('option', { name: '南京市' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '提交注册' }).click()
  const request = await sent
  await page.goBack()
  // Makes sure that the form is gone before the answer arrives; otherwise the test would show
  // nothing about a late success.
  await expect(page.getByPlaceholder('请输入姓名')).toHaveCount(0)
  await request.fulfill({ json: { code: 0 } })
  await expect(page.getByRole('alertdialog')).toContainText('注册成功')
})
