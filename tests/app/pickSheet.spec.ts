/*
 * Tests a sheet for picking service stations, mounted alone in a small host that prints the
 * confirmed ids in its output element. The tests rely on rows being loaded in portions and on the
 * search narrowing the list, because both can separate the visible rows from the chosen ones.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/app'
import { showComponent } from '../support/component'

const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
/**
 * The words around the number keep station 2 from matching 12 or 20.
 */
const station = (page: Page, id: number) => page.getByText(`服务站${id}号`)

async function openSheet(page: Page, given: { start: number[]; multiple?: boolean }) {
  await showComponent(page, '../tests/app/PickSheetHost.vue', given)
  await tap(page, '选择')
}
async function searchFor(page: Page, text: string) {
  await page.getByPlaceholder('请输入服务站搜索').fill(text)
  await tap(page, '搜索')
}

test('a preselected row that loads later does not replace the row that the user has tapped', async ({
  page,
}) => {
  await openSheet(page, { start: [45] })
  await station(page, 2).click()
  // Scrolls in steps, since a later row exists only once the earlier portions are loaded. Row 45
  // is the preselected one.
  for (const id of [10, 20, 30, 40, 45]) await station(page, id).scrollIntoViewIfNeeded()
  await expect(page.getByRole('radio', { checked: true })).toHaveText('服务站2号')
  await tap(page, '确认')
  await expect(page.locator('output')).toHaveText('2')

  await tap(page, '选择')
  await expect(page.getByRole('radio', { checked: true })).toHaveText('服务站2号')
  // A tick that the search has hidden is not confirmed.
  await searchFor(page, '站3')
  // Station 2 does not match the search, so this confirms nothing and the sheet stays open for the
  // next tap.
  await tap(page, '确认')
  await station(page, 31).click()
  await tap(page, '确认')
  await expect(page.locator('output')).toHaveText('31')
})

test('a multiple choice keeps rows that are not loaded, and closing changes nothing', async ({
  page,
}) => {
  await openSheet(page, { start: [59, 1], multiple: true })
  await station(page, 1).click()
  await searchFor(page, '站4')
  await station(page, 41).click()
  await tap(page, '确认')
  // The tap removed 1 and the search added 41 at the end, while 59 stayed although its row was
  // never loaded.
  await expect(page.locator('output')).toHaveText('59,41')

  await tap(page, '选择')
  await station(page, 3).click()
  await tap(page, '关闭')
  await expect(page.locator('output')).toHaveText('59,41')

  await tap(page, '选择')
  await searchFor(page, '站6')
  await page.getByRole('checkbox', { name: '全选' }).click()
  await tap(page, '确认')
  // Select all covers the rows found, 6 and 60, and the result no longer contains the earlier 59
  // and 41.
  await expect(page.locator('output')).toHaveText('6,60')
})
