/*
 * Brings the app up from an empty browser and checks what comes before the sign-in button: a sign
 * key, a check for a newer package, a known address and a small download. The tests steer the
 * server through `fail`, `heal` or `server.world`, and then read the screen or `server.requests`.
 * The visible sign-in button marks the end of a start, so requests are counted only after it.
 */
import { gzipSync } from 'node:zlib'
import { expect, openPage, signInByForm, test } from '../support/app'

const signInButton = { name: '登录', exact: true }

test('the sign key is fetched once and kept for the next start', async ({ page, server }) => {
  const fetches = () => server.requests.filter(({ key }) => key === 'QW_API_SIGN_GET').length
  await page.goto('/')
  await expect(page.getByRole('button', signInButton)).toBeVisible()
  await page.reload()
  // Leaves the app's document altogether, so the key has to outlast a reload as well as a fresh
  // visit.
  await page.goto('about:blank')
  await page.goto('/')
  await expect(page.getByRole('button', signInButton)).toBeVisible()
  expect(fetches()).toBe(1)
})

test('a start without a sign key offers to try again', async ({ page, server }) => {
  server.fail('QW_API_SIGN_GET', { code: 1, msg: '' })
  await page.goto('/')
  const retry = page.getByRole('button', { name: '重试' })
  await expect(retry).toBeVisible()
  server.heal('QW_API_SIGN_GET')
  await retry.click()
  await expect(page.getByRole('button', signInButton)).toBeVisible()
})

test('a request with an expired sign key is sent again with a new one', async ({
  page,
  server,
}) => {
  await page.goto('/')
  await expect(page.getByRole('button', signInButton)).toBeVisible()
  // The server forgets its keys while the page still holds one, and the page learns of it only
  // from the answer to its next request.
  server.world.service.signKeys.clear()
  await signInByForm(page)
  const signs = server.requests
    .filter(({ key }) => key === 'QW_API_LOGIN_POST')
    .map(({ body }) => (body as { sign: string }).sign)
  expect(signs).toHaveLength(2)
  expect(new Set(signs).size).toBe(2)
})

test('a newer package is offered at the start', async ({ page, server }) => {
  Object.assign(server.world.service.update, { isUpdate: 1, note: '修复了若干问题' })
  await page.goto('/')
  const prompt = page.getByRole('alertdialog', { name: '更新提示' })
  await expect(prompt).toContainText('修复了若干问题')
  await prompt.getByRole('button', { name: '取消' }).click()
  await expect(prompt).toBeHidden()
})

test('an unknown address leads to the start page', async ({ page }) => {
  await openPage(page, 'pages/module/nowhere')
  await expect(page.getByRole('button', signInButton)).toBeVisible()
  await expect(page).toHaveURL(/login\/login/)
})

test('the sign-in page shows after at most 120 KB have loaded', async ({ page }) => {
  // By address: a lazily loaded file is fetched, and then read again from the cache.
  const sizes = new Map<string, Promise<number>>()
  page.on('response', (answer) => {
    // The entry is made before the body has been read, so a second response from the same address
    // is skipped even meanwhile. A body that cannot be read counts as 0.
    if (sizes.has(answer.url())) return
    sizes.set(
      answer.url(),
      answer.body().then(
        (body) => gzipSync(body).length,
        () => 0,
      ),
    )
  })
  await page.goto('/')
  await expect(page.getByRole('button', signInButton)).toBeVisible()
  await page.waitForLoadState('networkidle')
  const total = (await Promise.all(sizes.values())).reduce((sum, size) => sum + size, 0)
  expect(total).toBeLessThan(120_000)
})
