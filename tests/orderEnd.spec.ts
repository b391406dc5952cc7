/*
 * Closes a work order while the server fails in different ways, and checks that the long
 * description is still there after each failure. The test goes from refusals through an expired
 * login to a final save that is tapped twice during text composition. The helpers look only at the
 * visible page, and sent reads the request log of the server, which keeps growing over the whole
 * test. The last checks therefore count from a position noted just before the final confirmation.
 */
import type { Page } from '@playwright/test'
import type { Backend } from '../backend/server'
import type { EndpointKey } from '../backend/api'
import { expect, fillSignIn, openPage, signIn, test } from './app'

/** Where an order leaves its engineer: it is closed, or somebody else gets it. */

test.use({ permissions: ['geolocation'], geolocation: { latitude: 31.19, longitude: 121.43 } })

/**
 * Pages lower in the navigation stack can stay in the document, so the visible one has to be
 * singled out.
 */
const shown = (page: Page) => page.locator('.page:visible')
const button = (page: Page, name: string) => shown(page).getByRole('button', { name, exact: true })
const answer = (page: Page, name = '确定') =>
  page.getByRole('alertdialog').getByRole('button', { name, exact: true }).click()
const says = (page: Page, text: string) =>
  expect(page.getByRole('status').filter({ hasText: text })).toBeVisible()
const asks = (page: Page, text: string) => expect(page.getByRole('alertdialog')).toContainText(text)
const sent = (server: Backend, asked: EndpointKey) =>
  server.requests.filter(({ key }) => key === asked).map(({ body }) => body)

/** From the screen of the order, by its main button. */
async function openEnd(page: Page, id: string, name: '关单' | '分派') {
  await openPage(page, 'pages/module/workorder/detail', { id: { id } })
  await button(page, name).click()
}
async function choose(page: Page, row: string, entry: string) {
  await shown(page).getByText(row, { exact: true }).click()
  await page.getByRole('option', { name: entry }).click()
}

test('a long description survives every refusal, and then closes the order', async ({
  page,
  server,
}) => {
  // The sentence has 22 characters, so 90 copies give 1980, of which 1795 are kept. The two
  // characters composed later bring the description to 1797.
  const text = '更换显示器后，色彩与亮度已经校准 100%。'.repeat(90).slice(0, 1795)
  const describe = page.getByLabel('关单描述')
  await signIn(page)
  await openEnd(page, '30026', '关单')
  await describe.fill(text)
  await button(page, '保存').click()
  await says(page, '请选择关单原因')
  await choose(page, '关单原因', '更换备件后恢复')

  const failures = [
    ['drop', '数据异常'],
    [{ status: 502 }, '网络请求失败'],
    [{ code: 1, msg: '请先联系客户' }, '请先联系客户'],
  ] as const
  // Each failure is met only after the confirmation has been answered. The next round starts from
  // the same page, without choosing the reason or typing the text again.
  for (const [failure, reason] of failures) {
    server.fail('QW_API_INC_NEXT_STEP', failure)
    await button(page, '保存').click()
    await answer(page)
    await says(page, reason)
    await expect(describe).toHaveValue(text)
  }

  server.fail('QW_API_INC_NEXT_STEP', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '保存').click()
  await answer(page)
  await expect(page).toHaveURL(/login/)
  await fillSignIn(page)
  await openEnd(page, '30026', '关单')
  await expect(describe).toHaveValue(text)

  // The last word is still being composed when the button is tapped.
  await describe.press('End')
  // Playwright's own keyboard has no unfinished composition, so the browser's debugging protocol
  // is used, which ties this test to Chromium.
  const keyboard = await page.context().newCDPSession(page)
  const word = { text: '完毕', selectionStart: 2, selectionEnd: 2 }
  await keyboard.send('Input.imeSetComposition', word)
  // Both clicks run in one go inside the page, with no time for Playwright to wait in between.
  // They must lead to a single confirmation and a single write.
  await button(page, '保存').evaluate((save: HTMLElement) => {
    save.click()
    save.click()
  })
  await asks(page, '请确认是否关闭当前工单?')
  // Noted while the confirmation is still open, so the failed attempts are left out and the slice
  // below holds only what the final answer sends.
  const before = sent(server, 'QW_API_INC_NEXT_STEP').length
  await answer(page)
  await asks(page, '当前单据关闭成功！')
  await answer(page)
  await expect(page).toHaveURL(/pages\/tabBar/)
  await expect(page.getByRole('alertdialog')).toHaveCount(0)

  expect(server.world.incidents.find('30026').state).toBe('closed')
  // Counted over the whole test: five confirmed saves, four of them failed, may add up to just one
  // such request.
  expect(sent(server, 'QW_API_INC_saveHangdown')).toHaveLength(1)
  const posts = sent(server, 'QW_API_INC_NEXT_STEP').slice(before)
  // The reason was chosen once, before the first failure, so its presence here shows that it was
  // restored along with the description after the sign-in.
  expect(posts).toMatchObject([
    {
      closeReason: '更换备件后恢复',
      solvePeople: 'engineer',
      describe: `${text}完毕`,
      incidentReturn: '0',
    },
  ])
})
