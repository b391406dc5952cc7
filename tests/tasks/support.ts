import type { Page } from '@playwright/test'
import { button, shown } from '../support/screen'

export const taskCenter = 'pages/module/task/taskCenter'
export const boardPage = 'pages/module/task/subtask'
export const teamBoard = { id: '12', name: '季度巡检', boardType: 'team' }

/** Taps the button whose name contains the text. */
export const tap = (page: Page, name: string | RegExp) =>
  shown(page).getByRole('button', { name }).first().click()
export const tab = (page: Page, name: string) =>
  shown(page).getByRole('tab', { name }).last().click()
export const column = (page: Page, name: string) => shown(page).getByRole('region', { name })

/** Picks an item of the menu of a board, team, column or sub-task. */
export async function rowMenu(page: Page, row: string, item: string) {
  await button(page, `${row}的操作`).click()
  await page.getByRole('menuitem', { name: item }).click()
}
