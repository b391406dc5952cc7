/*
 * Checks that the app's pages and the browser's history stay in step through back, forward,
 * reload, typed addresses and prompts. The document title or the address tells which page is in
 * front, and elapsed time reveals a navigation that got stuck. The last two tests look beneath the
 * screen through the DevTools protocol, one at memory, the other at the accessibility tree.
 */
import type { Page } from '@playwright/test'
import { expect, fillSignIn, openPage, signInByForm, test } from '../support/app'
import { button } from '../support/screen'

const name = (page: Page) => page.getByPlaceholder('请输入用户名')

test('pages below keep what was typed, and follow back, forward and reload', async ({ page }) => {
  await page.goto('/')
  await name(page).fill('someone')
  await page.getByRole('button', { name: '忘记密码' }).click()
  await expect(page).toHaveTitle('找回密码')

  await page.goBack()
  await expect(page).toHaveTitle('登录')
  await expect(name(page)).toHaveValue('someone')

  await page.goForward()
  await expect(page).toHaveTitle('找回密码')
  // A reload discards everything held in memory, so both the page and its way back to the sign-in
  // have to be restored.
  await page.reload()
  await expect(page).toHaveTitle('找回密码')
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page).toHaveTitle('登录')
})

test('back from a page opened by a link leads to the start page', async ({ page }) => {
  const param = { title: '保养提醒', urlData: '<p>请清洁散热口。</p>' }
  // This is the first page of the app in this tab, so no entry of the app lies before it to return
  // to.
  await openPage(page, 'pages/module/home/homeTopList/banner', { param })
  await expect(page).toHaveTitle('保养提醒')
  await page.getByRole('button', { name: '返回' }).click()
  await expect(page).toHaveTitle('登录')
})

test('back still works after an address is typed over a page with a back handler', async ({
  page,
}) => {
  await signInByForm(page)
  await expect(page.getByText('GD2600001')).toBeVisible()
  for (const id of ['30013', '30014', '30018']) {
    await openPage(page, 'pages/module/workorder/detail', { id: { id } })
    // The last two digits of the id end the order number: "30013" gives GD2600013. The number may
    // also stand on a page below, hence `last()`.
    await expect(page.getByText(`GD26000${id.slice(3)}`).last()).toBeVisible()
  }
  await page.goBack()
  await expect(page).toHaveURL(/30014/)
  const start = Date.now()
  // The app's own button leads to the home page, although the entry of another order still lies
  // before this one.
  await button(page, '返回').click()
  await expect(page).toHaveURL(/tabBar\/home/)
  // A history move to a missing entry times out after three seconds.
  expect(Date.now() - start).toBeLessThan(2500)
})

test('forward reopens no page from before the sign-in, and blocks no later navigation', async ({
  page,
}) => {
  await page.goto('/')
  await page.getByRole('button', { name: '忘记密码' }).click()
  await expect(page).toHaveTitle('找回密码')
  await page.goBack()
  await fillSignIn(page)
  // The page for a lost password was left by going back, so its entry may still lie ahead. Whether
  // or not the browser finds one, the next tap must work.
  await page.goForward()
  const start = Date.now()
  await page.getByRole('navigation').getByRole('button', { name: '工单' }).click()
  await expect(page).toHaveURL(/workorderlist/)
  expect(Date.now() - start).toBeLessThan(2500)
})

test('back closes a prompt before it leaves the page', async ({ page }) => {
  await page.goto('/')
  await page.getByRole('button', { name: '忘记密码' }).click()
  await page.goBack()
  await name(page).fill('expired')
  await page.getByPlaceholder('请输入密码').fill('expired')
  await page.getByRole('checkbox').check()
  const signInButton = page.getByRole('button', { name: '登录', exact: true })
  await signInButton.click()
  const prompt = page.getByRole('alertdialog')
  await expect(prompt).toBeVisible()
  // This step back is used up by the prompt. The name that is still in its field shows that the
  // page below was not left.
  await page.goBack()
  await expect(prompt).toBeHidden()
  await expect(name(page)).toHaveValue('expired')

  // The second tap of a double tap hits a prompt that has been answered already.
  await signInButton.click()
  await prompt.getByRole('button', { name: '确定' }).dblclick()
  await expect(prompt).toBeHidden()
})

test('opening and leaving a page leaks nothing', async ({ page }) => {
  const devtools = await page.context().newCDPSession(page)
  // Garbage is collected first, so the figures count only what something still holds on to.
  const measure = async () => {
    await devtools.send('HeapProfiler.collectGarbage')
    const { metrics } = await devtools.send('Performance.getMetrics')
    const value = (key: string) => metrics.find((metric) => metric.name === key)?.value ?? 0
    return { nodes: value('Nodes'), listeners: value('JSEventListeners') }
  }
  // The whole loop runs inside the page, which saves a round trip per tap. The function is
  // serialised, so the count must be passed as an argument.
  const visit = (times: number) =>
    page.evaluate(async (times) => {
      const tap = async (label: string, title: string) => {
        // Elements that aren't displayed have no `offsetParent`, which leaves out the buttons of
        // hidden pages.
        const buttons = [...document.querySelectorAll('button')].filter((one) => one.offsetParent)
        // The label for screen readers wins over the text. If no button matches, nothing is
        // clicked and the loop below waits until the test times out.
        buttons.find((one) => (one.ariaLabel ?? one.textContent?.trim()) === label)?.click()
        while (document.title !== title) await new Promise(requestAnimationFrame)
        await new Promise(requestAnimationFrame)
      }
      for (let time = 0; time < times; time++) {
        await tap('忘记密码', '找回密码')
        await tap('返回', '登录')
      }
    }, times)
  await devtools.send('Performance.enable')
  await page.goto('/')
  await expect(name(page)).toBeVisible()
  // Ten rounds to warm up: code and caches that are loaded once must not count as a leak.
  await visit(10)
  const before = await measure()
  // The browser itself refuses more than 200 navigations in ten seconds.
  await visit(50)
  const after = await measure()
  // Over 50 visits, a single node kept per visit would add 50 and fail. For listeners the limit is
  // tighter still: one per visit would add 50 where fewer than 20 are allowed.
  expect(after.nodes - before.nodes).toBeLessThan(50)
  expect(after.listeners - before.listeners).toBeLessThan(20)
})

test('a covered page is out of reach of focus and screen readers', async ({ page }) => {
  await page.goto('/')
  const covered = name(page).first()
  await covered.focus()
  await openPage(page, 'pages/module/sms/sms')
  await expect(page).toHaveTitle('找回密码')
  await expect(covered).toBeHidden()
  await expect(covered).not.toBeFocused()
  // A script must not be able to focus the covered field either, not just the user.
  await covered.evaluate((input) => input.focus())
  await expect(covered).not.toBeFocused()

  const devTools = await page.context().newCDPSession(page)
  const { nodes } = await devTools.send('Accessibility.getFullAXTree')
  // A node without a name becomes the text "undefined", which equals neither title.
  const spoken = nodes.filter(({ ignored }) => !ignored).map((node) => String(node.name?.value))
  // Finding the front page's title proves that the tree was filled, so the absence checked next
  // means something.
  expect(spoken).toContain('找回密码')
  expect(spoken).not.toContain('忘记密码')
})
