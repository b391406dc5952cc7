import { test as base, expect, type Page } from '@playwright/test'
import { startBackend, type Backend } from '../../backend/server'
import { formatAddress, type Query } from '../../src/platform/pages/address'

export { expect }

interface Fixtures {
  /** The test's own back end, with a fresh world; it serves the built app too. */
  server: Backend
  /** What the pages may write to the console as an error: `test.use({ expectedErrors: /…/ })`. */
  expectedErrors: RegExp
  noErrors: undefined
}

export const test = base.extend<Fixtures>({
  server: async ({}, use) => {
    const server = await startBackend({ app: process.env.APP_FOLDER })
    await use(server)
    await server.close()
  },
  page: async ({ page }, use) => {
    await use(page)
    // A request that a test has taken over may still be under way when it ends.
    await page.unrouteAll({ behavior: 'ignoreErrors' })
  },
  baseURL: ({ server }, use) => use(server.address),
  expectedErrors: [/^$/, { option: true }],
  noErrors: [
    async ({ context, server, expectedErrors }, use) => {
      const errors: string[] = []
      let failing = false
      const { fail } = server
      server.fail = (...asked) => {
        failing = true
        fail(...asked)
      }
      context.on('weberror', (event) => errors.push(String(event.error().stack)))
      context.on('console', (message) => {
        const text = `${message.text()} ${message.location().url}`
        const asked = failing && text.startsWith('Failed to load resource')
        if (message.type() === 'error' && !asked && !expectedErrors.test(text)) errors.push(text)
      })
      await use(undefined)
      expect(errors, 'errors of the pages').toEqual([])
    },
    { auto: true },
  ],
})

/** Opens the app, signs in as a person would, and waits for the home tab. */
export async function signIn(page: Page, username = 'engineer', password = username) {
  await page.goto('/')
  await fillSignIn(page, username, password)
}

/** The same on the sign-in page that is open. */
export async function fillSignIn(page: Page, username = 'engineer', password = username) {
  await page.getByPlaceholder('请输入用户名').fill(username)
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page).toHaveURL(/pages\/tabBar\/home\/home/)
}

/** Opens a page above the present one, or the app at that page. */
export async function openPage(page: Page, path: string, query?: Query) {
  await page.goto(`/#/${formatAddress(path, query)}`)
}
