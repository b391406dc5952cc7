import type { Page } from '@playwright/test'
import { startAt } from '../../support/app'
import { shown } from '../../support/screen'

export const tapParts = (page: Page) =>
  shown(page).getByRole('button', { name: '备件信息' }).click()

/** Opens the parts of an order from its working or its read-only screen. */
export async function openParts(
  page: Page,
  number: number,
  screen = 'detail',
  user = 'orderparts',
) {
  await startAt(page, user, `pages/module/workorder/${screen}`, {
    id: { id: String(30000 + number) },
  })
  await tapParts(page)
}

export const card = (page: Page, name: string) => shown(page).getByRole('article', { name })

/** One block of a part's card, by its badge. */
export const block = (page: Page, name: string, badge: string) =>
  card(page, name).getByRole('region', { name: badge })

export const tapOn = (part: ReturnType<typeof card>, name: string) =>
  part.getByRole('button', { name, exact: true }).click()

export const fill = (page: Page, placeholder: string, text: string) =>
  shown(page).getByPlaceholder(placeholder).fill(text)
