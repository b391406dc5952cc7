import { test as base, expect, type Page } from '@playwright/test'
import type { EndpointKey } from '../../backend/api'
import { startBackend, type Backend } from '../../backend/server'
import { formatAddress, type Query } from '../../src/platform/pages/address'
import { openInApp } from './history'
import { identityOf } from './identity'
import { startNervousFinger } from './nervousFinger'
import { frontSlot } from './screen'

export { expect }

interface Fixtures {
  /** The folder of the build under test. */
  appFolder: string | undefined
  /** Every answer takes one to three seconds. */
  slowLine: boolean
  /** The test's own back end, with a fresh world; it serves the built app too. */
  server: Backend
  /** What the pages may write to the console as an error: `test.use({ expectedErrors: /…/ })`. */
  expectedErrors: RegExp
  noErrors: undefined
  /** Taps a second time wherever a click has changed what lies there. */
  nervousFinger: boolean
}

const serverOf = new WeakMap<Page, Backend>()

export const test = base.extend<Fixtures>({
  appFolder: ({}, use) => use(process.env.APP_FOLDER),
  slowLine: [false, { option: true }],
  server: async ({ appFolder, slowLine }, use) => {
    const server = await startBackend({ app: appFolder, slowLine })
    await use(server)
    await server.close()
  },
  nervousFinger: [false, { option: true }],
  page: async ({ page, server, nervousFinger }, use) => {
    serverOf.set(page, server)
    const stopFinger = nervousFinger ? startNervousFinger(page) : undefined
    await use(page)
    stopFinger?.()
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

/** The bodies that an endpoint has received, in order. */
export const sent = (server: Backend, asked: EndpointKey) =>
  server.requests.filter(({ key }) => key === asked).map(({ body }) => body)

/** Starts the app on the home tab, signed in without the form. A second call changes the user. */
export async function signIn(page: Page, username = 'engineer') {
  await startAt(page, username, 'pages/tabBar/home/home')
  await expect(page.getByText('首页', { exact: true })).toBeVisible()
}

/** Starts the app signed in, directly on the given page. */
export async function startAt(page: Page, username: string, path: string, query?: Query) {
  const server = serverOf.get(page)
  if (!server) throw new Error('Use the page fixture, or otherBrowser()')
  // The script runs at every load, but must not undo what the app stores later.
  await page.addInitScript(
    ({ origin, identity }) => {
      const marker = `started ${identity.token}`
      if (window !== top || location.origin !== origin || sessionStorage.getItem(marker)) return
      sessionStorage.setItem(marker, '1')
      for (const [key, value] of Object.entries(identity)) {
        localStorage.setItem(key, JSON.stringify(value))
      }
    },
    { origin: server.address, identity: await identityOf(server, username) },
  )
  if (page.url() !== 'about:blank') await page.goto('about:blank')
  await openPage(page, path, query)
}

/** A second browser on the same back end, for a second user at the same time. */
export async function otherBrowser(page: Page): Promise<Page> {
  const server = serverOf.get(page)
  const browser = page.context().browser()
  if (!server || !browser) throw new Error('Use the page fixture')
  const other = await browser.newPage({ baseURL: server.address })
  serverOf.set(other, server)
  // After a worker's last test, the browser may shut down before this page has closed.
  page.on('close', () => void other.close().catch(() => undefined))
  return other
}

/** Opens the app, signs in as a person would, and waits for the home tab. */
export async function signInByForm(page: Page, username = 'engineer', password = username) {
  await page.goto('/')
  await fillSignIn(page, username, password)
}

/** The same on the sign-in page that is open, which leads to the page that a link has asked for. */
export async function fillSignIn(
  page: Page,
  username = 'engineer',
  password = username,
  next = /pages\/tabBar\/home\/home/,
) {
  await page.getByPlaceholder('请输入用户名').fill(username)
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page).toHaveURL(next)
}

/** Follows a link from outside: above the present page, or as the start of the app. */
export async function followLink(page: Page, path: string, query?: Query) {
  await page.goto(`/#/${formatAddress(path, query)}`)
}

/**
 * Opens a page above the present one, or the app at that page, with the history entry that the
 * app's own navigation would write.
 */
export async function openPage(page: Page, path: string, query?: Query) {
  const trusted = formatAddress(path, query)
  if (page.url() === 'about:blank') {
    await page.addInitScript((trusted) => {
      if (history.state || location.hash !== `#/${trusted}`) return
      const paths = [trusted.split('?')[0]]
      history.replaceState({ run: 'test', depth: 0, trusted, paths }, '')
    }, trusted)
    return followLink(page, path, query)
  }
  await page.waitForFunction(() => history.state !== null)
  const before = await page.$(frontSlot)
  await openInApp(page, trusted)
  // Until then a search for a button may find the one of the page before.
  await page.waitForFunction(([slot, before]) => document.querySelector(slot) !== before, [
    frontSlot,
    before,
  ] as const)
}
