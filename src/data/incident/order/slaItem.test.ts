/*
 * Checks how the bar, the texts and the countdown of a service-level item follow from the server's
 * answer and the seconds passed since. Each case starts from one running item and overrides only
 * the fields it is about.
 */
import { expect, test } from 'vitest'
import { slaStateOf, type SlaKpiItem, type SlaState } from './slaItem'

/** An item of two hours that ends half an hour after the answer. */
const running: SlaKpiItem = {
  itemName: '到达时限',
  status: '1',
  statusName: '进行中',
  allMin: '120',
  dbTime: '2024-05-06 14:00:00',
  slaEndTime: '2024-05-06 14:30:00',
}

// The span is 7200 s and 1800 s are left at the answer, so 100 - 25 = 75% has passed. With a span
// of 20 minutes, 1800 / 1200 would give -50%, which is held at 0.00%.
test.each<[string, SlaKpiItem, number, Partial<SlaState>]>([
  ['at the answer', running, 0, { share: '75.00%', width: '75.00%', left: 1800 }],
  ['some time later', running, 900, { share: '87.50%', left: 900 }],
  ['run out while shown', running, 1800, { statusName: '已超期', overdue: true, width: '100%' }],
  [
    'over before the answer',
    { ...running, slaEndTime: running.dbTime },
    0,
    { statusName: '进行中', share: '', width: '100%', overdue: false },
  ],
  ['a span that is unknown', { ...running, allMin: '' }, 0, { share: '', width: '0%', left: 1800 }],
  ['a longer rest than the span', { ...running, allMin: 20 }, 0, { width: '0.00%', left: 1800 }],
  ['not started', { ...running, status: 0, warnMsg: '0%' }, 9, { share: '0%', width: '0%' }],
  ['a share of the server', { ...running, status: 2, warnMsg: '40%' }, 9, { width: '40%' }],
  ['overdue', { ...running, status: 3, warnMsg: '100%' }, 0, { overdue: true, width: '100%' }],
])('SLA state: %s', (_, item, elapsed, expected) => {
  const state = slaStateOf(item, elapsed)
  expect(state).toMatchObject(expected)
  // `toMatchObject` ignores keys that the expectation lacks, so this line proves that `left` is
  // undefined where no countdown is due.
  expect(state.left).toBe(expected.left)
})
