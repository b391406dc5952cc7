/*
 * Replaces the page's fetch so that JSON answers arrive stripped of fields outside a whitelist,
 * and keeps a count of open requests on window. The waiting helper polls that count, so the
 * replacement has to be installed before the page loads.
 */
import type { Page } from '@playwright/test'

/** Removes the texts, dates and amounts from every answer. Ids, codes and switches stay. */
export async function omitFromAnswers(page: Page) {
  await page.addInitScript(() => {
    const required =
      /^(code|msg|data|total|appkey|value|id|type|status|state|selected|hours|is[A-Z].*)$|(Id|Type|Status|State|Flag)$/
    const isNested = (value: unknown) => typeof value === 'object' && value !== null

    function thin(value: unknown): unknown {
      if (Array.isArray(value)) return value.map(thin)
      // Primitives in an array stay, since filtering goes by field name: { id: '1', name: 'x',
      // list: [{ type: '0', note: 'y' }] } becomes { id: '1', list: [{ type: '0' }] }.
      if (!isNested(value)) return value
      const kept = Object.entries(value).filter(
        ([key, field]) => isNested(field) || required.test(key),
      )
      return Object.fromEntries(kept.map(([key, field]) => [key, thin(field)]))
    }

    const { fetch } = window
    const activity = { open: 0, last: 0 }
    Object.assign(window, { activity })
    window.fetch = async (...request) => {
      activity.open++
      try {
        const response = await fetch(...request)
        if (!response.headers.get('content-type')?.includes('json')) return response
        return new Response(JSON.stringify(thin(await response.json())), response)
      } finally {
        activity.open--
        activity.last = performance.now()
      }
    }
  })
}

/** Waits until no such request has been under way for a moment; much quicker than "networkidle". */
export const answersShown = (page: Page) =>
  page.evaluate(async () => {
    const { activity } = window as unknown as { activity: { open: number; last: number } }
    // Starts the quiet period afresh, so a request sent within the next 80 ms is still waited for.
    activity.last = performance.now()
    do await new Promise(requestAnimationFrame)
    while (activity.open || performance.now() - activity.last < 80)
  })
