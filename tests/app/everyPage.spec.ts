import type { Page } from '@playwright/test'
import { readdirSync } from 'node:fs'
import { pages } from '../../src/pages'
import { expect, openPage, startAt, test } from '../support/app'
import { shown } from '../support/screen'

/*
 * Opens every page by its bare address on the narrowest phone. The fixture fails a test on any page
 * error and on any request that the local back end doesn't serve.
 */

test.use({ viewport: { width: 320, height: 568 } })

const paths = Object.keys(pages)
const pagesWithoutContent = ['pages/weiLogin/weiXinInitPage', 'pages/module/mine/bank/bank']
const pagesPerTest = 20

test('the route table and the page files match', () => {
  const files = readdirSync('src/pages', { recursive: true, encoding: 'utf8' })
    .map((file) => `pages/${file.replaceAll('\\', '/')}`)
    .filter((file) => file.endsWith('.vue') && !file.includes('/ui/'))
  expect(files.sort()).toEqual(paths.map((path) => `${path}.vue`).sort())
})

for (let first = 0; first < paths.length; first += pagesPerTest) {
  const batch = paths.slice(first, first + pagesPerTest)
  test(`pages ${first + 1} to ${first + batch.length} open by their address`, async ({ page }) => {
    test.slow()
    await startAt(page, 'supervisor', 'pages/tabBar/my/my')
    for (const path of batch) {
      await test.step(path, async () => {
        await page.goto('about:blank')
        await openPage(page, path)
        await page.waitForLoadState('networkidle')
        // The mail-password pages first send the browser to enterprise WeChat for authorisation.
        if (page.url().includes('/oauth2/authorize')) await page.getByRole('link').first().click()
        const content = shown(page).locator('main.page__content')
        const expected = pagesWithoutContent.includes(path) ? '' : /\S/
        await expect.soft(content, `${path} shows its content`).toHaveText(expected)
        expect.soft(await tooWide(page), `${path} fits the screen`).toEqual([])
      })
    }
  })
}

/** The texts that the screen's edge cuts off, except in containers that scroll or clip sideways. */
const tooWide = (page: Page) =>
  shown(page).evaluate((frame) => {
    const isClipped = (element: Element): boolean => {
      const parent = element.parentElement
      if (!parent || parent.matches('.page, .page__content')) return false
      return getComputedStyle(parent).overflowX !== 'visible' || isClipped(parent)
    }
    return [...frame.querySelectorAll('*')]
      .filter((element) => element.getBoundingClientRect().right > innerWidth + 1)
      .filter((element) => !isClipped(element))
      .map((element) => `${element.className} ${element.textContent}`.slice(0, 60))
  })
