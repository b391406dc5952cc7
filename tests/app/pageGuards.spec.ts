/*
 * Covers pages that cannot do their work: records that cannot be read, components that throw, and
 * answers that arrive after the user has moved on. The last group holds back a request, opens
 * another order and then lets the answer through, to show that its follow-up leaves the new order
 * open.
 */
import type { Page } from '@playwright/test'
import { expect, openPage, signIn, test } from '../support/app'
import { answer, asks, button, choose, says, shown } from '../support/screen'

const folder = 'pages/module/workorder'
const openOrder = (page: Page, id: string) => openPage(page, `${folder}/detail`, { id: { id } })

test('a page with an unreadable route record says so and sends nothing', async ({
  page,
  server,
}) => {
  await signIn(page)
  await expect(page.getByText('GD2600001')).toBeVisible()
  // Three kinds of bad record: JSON that breaks off, an object without the expected fields, and no
  // record at all.
  for (const [path, id] of [
    ['sDetailPop/close', '{"incidentId":'],
    ['sDetailPop/resign', {}],
    ['detail', undefined],
  ] as const) {
    await openPage(page, `${folder}/${path}`, { id })
    await expect(shown(page).getByText('内容已失效，请返回后重新打开')).toBeVisible()
    await shown(page).locator('header').getByRole('button', { name: '返回' }).click()
    await expect(page).toHaveURL(/tabBar\/home/)
  }
  // Deliberately broad: a request fails the test if its key merely contains one of these words, in
  // upper or lower case.
  const aboutAnOrder = /close|receiver|detail|kpi/i
  expect(server.requests.filter(({ key }) => aboutAnOrder.test(key))).toEqual([])
})

test.describe('a page that throws', () => {
  test.use({ expectedErrors: /broken page/ })

  for (const [phase, component] of [
    ['setup', '{ setup: () => (failOnce(), () => "已恢复") }'],
    ['rendering', '{ render: () => (failOnce(), "已恢复") }'],
  ]) {
    test(`in its ${phase} can be tried again`, async ({ page }) => {
      // The counter belongs to the module, which the browser evaluates once, so it outlives the
      // failed component. The first run sees 0 and throws; the second sees 1 and shows the text.
      const body = `let runs = 0
        const failOnce = () => { if (!runs++) throw new Error('broken page') }
        export default ${component}`
      await page.route('**/xianyiInfo-*.js', (route) =>
        route.fulfill({ contentType: 'text/javascript', body }),
      )
      // Listens before the page opens, since the error may be logged before the notice is visible.
      const logged = page.waitForEvent('console', (line) => line.text().includes('broken page'))
      await openPage(page, 'pages/module/sms/xianyiInfo')
      await expect(page.getByText('加载失败')).toBeVisible()
      await logged
      await button(page, '重试').click()
      await expect(page.getByText('已恢复')).toBeVisible()
    })
  }
})

test.describe('a late answer does not close an order that the user has opened since', () => {
  test.use({ permissions: ['geolocation'], geolocation: { latitude: 31.19, longitude: 121.43 } })

  /** Holds back the request that `submit` causes until another order is open. */
  async function switchOrderDuring(page: Page, submit: () => Promise<void>) {
    // The promise's callback runs at once and replaces this empty function, so release works from
    // the next line on.
    let release: () => void = () => undefined
    const released = new Promise<void>((resolve) => (release = resolve))
    // The route serves a single request and is then gone, so the POST must be the first request
    // after this point. Later ones, such as those of the other order, pass unhindered.
    await page.route(
      '**/*',
      async (route) => {
        if (route.request().method() === 'POST') await released
        await route.fallback()
      },
      { times: 1 },
    )
    const posted = page.waitForRequest((request) => request.method() === 'POST')
    await submit()
    await posted
    // Back to the tab, past any open dialog.
    await expect(async () => {
      // Going back may merely close a dialog. The short timeout lets the block try again until the
      // tab is reached.
      await page.goBack()
      await expect(page).toHaveURL(/tabBar\/home/, { timeout: 1000 })
    }).toPass()
    await openOrder(page, '30013')
    await expect(shown(page).getByText('GD2600013')).toBeVisible()
    release()
  }

  test('after a refusal', async ({ page }) => {
    // Timers must be under the test's control before the app sets them.
    await page.clock.install()
    await signIn(page)
    await openOrder(page, '30008')
    await button(page, '拒单').click()
    await choose(page, '拒单原因', '其他')
    await page.getByPlaceholder('请填写拒单原因').fill('车辆故障')
    await switchOrderDuring(page, () => button(page, '确定').click())
    await says(page, '拒单成功')
    // The message above shows that the late answer has arrived. Now any timer due within three
    // seconds fires, such as one that would leave the page.
    await page.clock.runFor(3000)
    await expect(page).toHaveURL(/30013/)
  })

  test('after closing', async ({ page }) => {
    await page.clock.install()
    await signIn(page)
    await openOrder(page, '30026')
    await button(page, '关单').click()
    await choose(page, '关单原因', '维修完成')
    await button(page, '保存').click()
    await switchOrderDuring(page, () => answer(page))
    await asks(page, '当前单据关闭成功！')
    // Confirms the message about the first order while the second is open; this must not close the
    // second.
    await answer(page)
    await page.clock.runFor(3000)
    await expect(page).toHaveURL(/30013/)
  })
})
