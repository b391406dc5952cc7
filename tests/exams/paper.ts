/*
 * Holds the steps that the exam and certificate tests share on a question screen. `tick` and
 * `write` enter an answer and finish with `next`, which returns only when the question has
 * changed, so the caller can go straight on with the following one. Where a save should fail,
 * tests tap 下一题 themselves, because `next` would wait in vain.
 */
import type { Page } from '@playwright/test'
import { expect } from '../support/app'
import { button, shown } from '../support/screen'

/* Steps on the question screens. */

export const option = (page: Page, text: string) =>
  shown(page)
    .locator('[aria-checked]')
    .filter({ has: page.getByText(text, { exact: true }) })

export const textBox = (page: Page) => shown(page).getByPlaceholder('请输入正确答案')

export const shows = (page: Page, text: string | RegExp) => expect(shown(page)).toContainText(text)

/** Taps 下一题 and waits for the next screen. */
export async function next(page: Page) {
  // Read before the tap, since this text must disappear afterwards. If the following title
  // contained the same text, the wait would fail although the step had worked.
  const title = await shown(page).locator('.question__title').innerText()
  await button(page, '下一题').click()
  await expect(shown(page).getByText(title)).toBeHidden()
}

/** Answers a question with these options, and moves on. */
export async function tick(page: Page, ...texts: string[]) {
  for (const text of texts) await option(page, text).click()
  await next(page)
}

export async function write(page: Page, text: string) {
  await textBox(page).fill(text)
  await next(page)
}

export async function pickVideo(page: Page, control = '请上传视频答案') {
  await shown(page).getByText(control).click()
  // The listener comes before the tap that opens the chooser; the event could otherwise pass
  // unnoticed.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: '相册' }).click()
  const file = { name: 'answer.mp4', mimeType: 'video/mp4', buffer: Buffer.from('video') }
  await (await chooser).setFiles(file)
}

/** Sends the app to the background, or brings it back. */
export const setVisible = (page: Page, visible: boolean) =>
  page.evaluate((visible) => {
    // `configurable` allows the next call to define the properties again. They must be set before
    // the event, because listeners read them when it fires.
    Object.defineProperties(document, {
      hidden: { value: !visible, configurable: true },
      visibilityState: { value: visible ? 'visible' : 'hidden', configurable: true },
    })
    document.dispatchEvent(new Event('visibilitychange'))
  }, visible)
