import type { Locator, Page } from '@playwright/test'
import { expect } from '../support/app'
import { holdBack } from '../support/network'
import { shown } from '../support/screen'

export const monitor = 'pages/module/monitor'

export const dialog = (page: Page, name: string | RegExp) => page.getByRole('dialog', { name })
export const card = (page: Page, name: string) =>
  shown(page).getByRole('region', { name, exact: true })
export const tap = (within: Locator, name: string | RegExp) =>
  within.getByRole('button', { name, exact: true }).click()

/** The count of a cell (0), or one of its sub-counts (1 and 2). */
export const countButton = (within: Locator, label: string, part = 0) =>
  within.getByRole('group', { name: label, exact: true }).getByRole('button').nth(part)

export async function numberIn(count: Locator): Promise<number> {
  await expect(count).toHaveText(/^\s*\d/)
  return parseInt(await count.innerText())
}

/** Scrolls a list to its end and expects this number of orders. */
export async function expectOrders(list: Locator, count: number) {
  await expect(async () => {
    await list.getByRole('status').scrollIntoViewIfNeeded({ timeout: 1000 })
    await expect(list.getByText('没有更多数据了')).toBeVisible({ timeout: 500 })
  }).toPass()
  await expect(list.locator('article')).toHaveCount(count)
}

/** Taps a count, and expects a list with its title and as many orders. */
export async function openCount(page: Page, count: Locator, title: string): Promise<Locator> {
  const number = await numberIn(count)
  await count.click()
  const list = dialog(page, `${title} (${number})`)
  await expectOrders(list, number)
  return list
}

/** Holds the matching requests back until the returned function is called. */
export async function hold(page: Page, url: RegExp): Promise<() => Promise<void>> {
  const release = await holdBack(page, url)
  return async () => {
    const answered = page.waitForResponse(url)
    release()
    await (await answered).finished()
  }
}
