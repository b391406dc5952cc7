/*
 * Gives the parts tests their shared steps: opening the parts tab as the stock holder, finding
 * cards, lines and sheets by their accessible names, and filling in the recurring forms. The
 * locators are lazy and look the element up again at each use, so they can be kept across reloads.
 * Only linesOf bypasses the screen and reads the server's data.
 */
import type { Page } from '@playwright/test'
import type { Backend } from '../../backend/server'
import { expect, startAt } from '../support/app'
import { choose, pickPhoto, shown } from '../support/screen'

/* What an engineer sees and does on the parts screens. */

export const startOnParts = (page: Page, subscriptIndex?: 1) =>
  startAt(page, 'stockist', 'pages/tabBar/parts/parts', subscriptIndex && { subscriptIndex })

/** The card of an order in the current list. */
export const orderCard = (page: Page, number: number) =>
  shown(page).getByRole('article', { name: `GD2600${number}` })

/**
 * Part of the name is enough, as in 固态硬盘 for the 512G disk.
 */
export const lineOf = (page: Page, number: number, partName: string) =>
  orderCard(page, number).locator('section').filter({ hasText: partName })

export const sheet = (page: Page, name: string) => page.getByRole('dialog', { name })

export async function tapIn(page: Page, sheetName: string, name: string) {
  // Without exact, 确认 would also match a longer label such as 确认退返.
  await sheet(page, sheetName).getByRole('button', { name, exact: true }).click()
}

export async function close(page: Page, sheetName: string) {
  await tapIn(page, sheetName, '关闭')
  await expect(sheet(page, sheetName)).toBeHidden()
}

/**
 * This is a click, so a second call removes the tick.
 */
export const tick = (page: Page, name: string) =>
  shown(page).getByRole('checkbox', { name, exact: true }).click()

export async function chooseUseType(page: Page, number: number, partName: string, name: string) {
  await lineOf(page, number, partName).locator('[aria-haspopup]').click()
  await page.getByRole('option', { name }).click()
}

/** Adds a photo by the add tile with this name, and waits for its upload. */
export async function addPhotoBy(page: Page, name: string) {
  await pickPhoto(page, { albumOnly: true, name })
  await expect(page.getByRole('button', { name: /^IMG_1/ }).last()).toBeVisible()
}

export async function fillCourier(page: Page) {
  await choose(page, '物流商', '京东物流', '次日达')
  await tapIn(page, '选择物流商', '确定')
  await page.getByPlaceholder('请填写物流单号').fill('JD7001')
}

/**
 * Number 210 stands for the order with id 30210. The array is the server's own, so changes to it
 * reach the next answer.
 */
export const linesOf = (server: Backend, number: number) =>
  server.world.incidents.find(String(30000 + number)).partLines
