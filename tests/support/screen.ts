import type { Locator, Page } from '@playwright/test'
import { expect } from './app'

/* What a user sees and does on any screen. */

/** What holds the page in front, also while its code is loading. */
export const frontSlot = '.page-slot:not([aria-hidden])'
/**
 * The page in front, with its pop-ups, once its code is there: until then its back button already
 * works, but the page itself can't say what it does.
 */
export const shown = (page: Page) => page.locator(`${frontSlot} > .page:not(:has(> main > .wait))`)
export const button = (page: Page, name: string) =>
  shown(page).getByRole('button', { name, exact: true })
/** A button whose name contains `name`, such as a row of a list. */
export const row = (page: Page, name: string | RegExp) => shown(page).getByRole('button', { name })
export const tab = (page: Page, name: string) => shown(page).getByRole('tab', { name })
/** An entry of the app's tab bar. */
export const barItem = (page: Page, name: string) =>
  shown(page).getByRole('navigation').getByRole('button', { name })
export const cardWith = (page: Page, hasText: string) =>
  shown(page).getByRole('article').filter({ hasText })

/** Taps a button of the app's modal. */
export const answer = (page: Page, name = '确定') =>
  page.getByRole('alertdialog').getByRole('button', { name, exact: true }).click()
/** Expects a modal with this text. */
export const asks = (page: Page, text: string) =>
  expect(page.getByRole('alertdialog')).toContainText(text)
/** Expects a toast with this text. */
export const says = (page: Page, text: string) =>
  expect(page.getByRole('status').filter({ hasText: text })).toBeVisible()

/** Picks an entry of a form's row. */
export async function choose(page: Page, row: string, ...entries: string[]) {
  await shown(page).getByText(row, { exact: true }).click()
  for (const name of entries) await page.getByRole('option', { name }).click()
}

/** Pulls the page down with a finger, from this height. The finger rests during `midway`. */
export async function pullDown(page: Page, top: number, midway?: () => Promise<unknown>) {
  const devtools = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...y: number[]) =>
    devtools.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: y.map((y) => ({ x: 195, y })),
    })
  await touch('touchStart', top)
  for (let y = top + 20; y <= top + 100; y += 20) await touch('touchMove', y)
  await midway?.()
  for (let y = top + 120; y <= top + 200; y += 20) await touch('touchMove', y)
  await touch('touchEnd')
}

const pixel =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR4nGNgaPj/HwAEggKB8Tqd3wAAAABJRU5ErkJggg=='
export const photo = {
  name: 'IMG_1.png',
  mimeType: 'image/png',
  buffer: Buffer.from(pixel, 'base64'),
}

export async function pickPhoto(page: Page, { albumOnly = false, name = '添加照片' } = {}) {
  const chooser = page.waitForEvent('filechooser')
  await button(page, name).click()
  if (!albumOnly) await page.getByRole('menuitem', { name: '选择相册' }).click()
  await (await chooser).setFiles(photo)
}
export async function addPhoto(page: Page) {
  await pickPhoto(page)
  await expect(page.getByRole('button', { name: /^IMG_1/ })).toBeVisible()
}

export const sheetsOfPdf = (page: Page) =>
  shown(page).getByRole('document', { name: '文档内容' }).locator('> div')

/** Whether a page of a PDF has been drawn, and isn't blank. */
export const showsText = (sheet: Locator) =>
  sheet.locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
    const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height)
    return new Uint32Array(data.buffer).includes(0xff000000)
  })
