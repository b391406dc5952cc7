/*
 * Feeds the agreement page with HTML that tries to run scripts, cover the app or break its layout,
 * and checks that just the readable content gets through. A second pair of checks covers the same
 * kind of page when it has no text to show.
 */
import { expect, openPage, test } from '../support/app'

/**
 * The 20 cells make a table wider than a phone, for the check of the width below.
 */
const hostile = `
  <div style="transform: translateY(-100%); height: 100px">盖住标题</div>
  <p>正文 <a href="https://outside.example/more">详情</a> <a href="javascript:hacked()">领取</a></p>
  <img src="data:," onerror="hacked()"><svg onload="hacked()"></svg><script>hacked()</script>
  <iframe srcdoc="<script>parent.hacked()</script>"></iframe>
  <form action="/steal"><input name="password"></form>
  <style>.title-bar { display: none }</style>
  <div class="van-overlay" style="position: fixed; inset: 0; z-index: 99999">盖住整页</div>
  <table><tr>${'<td>很宽的表格</td>'.repeat(20)}</tr></table>`

test('external HTML shows its content, but cannot run scripts or affect the page', async ({
  page,
  context,
}) => {
  let hacked = 0
  // The function is available in frames too, so a script in the embedded document would also be
  // counted.
  await page.exposeFunction('hacked', () => hacked++)
  // Set on the context because the link opens a new page, which a route of the first page would
  // not cover.
  await context.route('https://outside.example/**', (route) => route.fulfill({ body: '' }))
  // Keeps the rest of the real answer and replaces just the list of agreements.
  await page.route('**/getYsProtocolList', async (route) => {
    const response = await route.fetch()
    const answer = (await response.json()) as { protocolList: object[] }
    answer.protocolList = [{ title: '服务协议', content: hostile }]
    await route.fulfill({ response, json: answer })
  })

  await page.goto('/')
  await page.getByRole('button', { name: '服务协议' }).click()
  const text = page.getByRole('main').filter({ hasText: '正文' })
  await expect(text).toBeVisible()
  await expect(text.locator('iframe, form, input')).toHaveCount(0)
  await page.getByText('领取').click()
  const opened = context.waitForEvent('page')
  await page.getByRole('link', { name: '详情' }).click()
  expect((await opened).url()).toBe('https://outside.example/more')
  // Comes after both links were clicked, so that a script started by loading or by a click would
  // have been counted.
  expect(hacked).toBe(0)

  expect(await text.evaluate((box) => box.scrollWidth - box.clientWidth)).toBe(0)
  // Playwright clicks a button only if nothing covers it. This proves that neither the overlay nor
  // the style rule has reached the title bar.
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page.getByRole('button', { name: '登录' })).toBeVisible()
})

test('an agreement page shows a notice when a reload has lost its text', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '隐私政策' }).click()
  await expect(page.getByText('我们收集的信息')).toBeVisible()
  await page.reload()
  const notice = page.getByText('内容已失效，请返回后重新打开')
  await expect(notice).toBeVisible()
  await openPage(page, 'pages/module/sms/xianyiInfo')
  await expect(page).toHaveTitle('协议内容')
  await expect(notice.last()).toBeVisible()
})
