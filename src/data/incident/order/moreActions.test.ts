/*
 * Runs the steps of the action table on a sample order and compares what kind of effect each has.
 */
import { expect, test } from 'vitest'
import { pages } from '@/pages'
import { moreActionOf } from './moreActions'
import { sampleIncident } from './sampleIncident'

test('every known action leads to a page of the app, a request or a dialog', () => {
  const steps = Array.from({ length: 11 }, (_, index) =>
    moreActionOf({ buttonType: String(index + 1) }).stepOf?.(sampleIncident()),
  )
  // Position follows the button type: the fourth is the request, the tenth the dialog.
  expect(steps.map((step) => step?.kind)).toEqual([
    ...['open', 'open', 'open', 'returnToSoc', 'open', 'open'],
    ...['open', 'open', 'open', 'upgrade', 'open'],
  ])
  for (const step of steps)
    if (step?.kind === 'open') expect(pages).toHaveProperty([step.link.path])
})

test('an unknown action does nothing', () => {
  expect(moreActionOf({ buttonType: 12 }).stepOf).toBeUndefined()
  // Type 0 has no icon, whereas another unknown type such as 12 borrows that of action 1.
  expect(moreActionOf({ buttonType: 0 })).toEqual({ label: '', icon: '' })
})
