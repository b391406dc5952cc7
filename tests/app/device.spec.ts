import { expect, openPage, signInByForm, test } from '../support/app'
import { button } from '../support/screen'

/* A phone whose clock, storage, position or window isn't what the app expects. */

test.describe('the storage', () => {
  for (const [title, refuse] of [
    [
      'full',
      () =>
        (Storage.prototype.setItem = () => {
          throw new DOMException('', 'QuotaExceededError')
        }),
    ],
    [
      'blocked',
      () =>
        Object.defineProperty(window, 'localStorage', {
          get: () => {
            throw new DOMException('', 'SecurityError')
          },
        }),
    ],
  ] as const) {
    test(`a sign-in lasts although the storage is ${title}`, async ({ page }) => {
      await page.addInitScript(refuse)
      await signInByForm(page)
      await openPage(page, 'pages/module/workorder/detail', { id: { id: '30001' } })
      await expect(button(page, '接单')).toBeVisible()
    })
  }
})
