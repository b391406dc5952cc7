/*
 * Checks the calendar in two settings: on the schedule page with a fixed clock and a back end
 * whose requests are compared, and as a component by itself with props that the page may not use.
 * Most checks read the one pressed day button, which stands for the selected day. Swipes are sent
 * as raw touch events through Chromium's debugging protocol, and are split into a drag and a lift
 * so that a test can look at the calendar while the finger is still down.
 */
import type { Page } from '@playwright/test'
import { setVisible } from '../exams/paper'
import { expect, sent, startAt, test } from '../support/app'
import { showComponent } from '../support/component'
import { button, shown } from '../support/screen'

const calendar = (page: Page) => page.getByRole('region', { name: '日历' })
const day = (page: Page, date: string) => calendar(page).getByRole('button', { name: date })
const selected = (page: Page) => shown(page).getByRole('button', { pressed: true })
const view = (page: Page, name: string) => page.getByRole('tab', { name }).click()

async function openOn(page: Page, today: string) {
  // Must be set before the app loads, which takes its first day from the clock. At 04:00 UTC the
  // date is the same in all zones from UTC-4 to UTC+14.
  await page.clock.setFixedTime(`${today}T04:00:00Z`)
  await startAt(page, 'engineer', 'pages/module/schedule/schedule')
}

/** Puts a finger on the first row and moves it sideways. Returns the function that lifts it. */
async function drag(page: Page, distance: number) {
  // A trial click does everything but click: it waits until the day is visible, at rest and not
  // covered. A drag that began during an animation would measure a moving calendar.
  await selected(page).click({ trial: true })
  const box = await calendar(page).boundingBox()
  if (!box) throw new Error('No calendar')
  const client = await page.context().newCDPSession(page)
  const at = (travel: number) => [{ x: box.width / 2 + travel, y: box.y + 90 }]
  await client.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(0) })
  // Moves in three stages, as a finger would: a distance of -150 goes through -45 and -90 before
  // it gets there.
  for (const part of [0.3, 0.6, 1]) {
    const touchPoints = at(distance * part)
    await client.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints })
  }
  return () => client.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
}
/**
 * The next month comes in from the right, so the finger goes left. The last pair of brackets calls
 * the returned function and lifts the finger at once.
 */
const swipe = async (page: Page, to: 'prev' | 'next') =>
  (await drag(page, to === 'next' ? -150 : 150))()

test('the month follows the finger, and a swipe keeps the day of the month if it exists', async ({
  page,
  server,
}) => {
  await openOn(page, '2025-01-31')
  // Without a box this gives NaN, which equals no expected position, so the poll goes on.
  const left = async () => Math.round((await selected(page).boundingBox())?.x ?? NaN)
  const rest = await left()
  const lift = await drag(page, -150)
  await expect.poll(left).toBe(rest - 150)
  await lift()
  // February 2025 has no 31st, so the selection falls back to its last day. The next swipe starts
  // from that 28th and does not return to the 31st.
  await expect(selected(page)).toHaveAccessibleName('2025年2月28日')
  await swipe(page, 'next')
  await expect(selected(page)).toHaveAccessibleName('2025年3月28日')
  await expect(page.getByRole('heading', { name: '2025年03月' })).toBeVisible()

  await day(page, '2025年4月2日').click()
  await expect(page.getByRole('heading', { name: '2025年04月' })).toBeVisible()
  // The range reaches past April on both sides, so the marks of the neighbouring days are asked
  // for as well.
  await expect
    .poll(() => sent(server, 'getEngineerCalendarDate').at(-1))
    .toEqual({ startTime: '2025-02-19', endTime: '2025-05-14' })

  await button(page, '回到今天').click()
  await expect(selected(page)).toHaveAccessibleName('2025年1月31日')
  await expect(button(page, '回到今天')).toBeHidden()
  // The full list shows that every selection asks for its day once, in order, and that the return
  // to today asks again although that day was loaded before.
  await expect
    .poll(() => sent(server, 'getCalendarDate'))
    .toEqual(
      ['2025-01-31', '2025-02-28', '2025-03-28', '2025-04-02', '2025-01-31'].map((date) => ({
        date,
      })),
    )
})

test('the week and day views share the selected day', async ({ page, server }) => {
  await openOn(page, '2025-02-25')
  await view(page, '周视图')
  await expect(calendar(page).getByRole('button')).toHaveCount(7)
  // The change to the week view must not ask for the marks again.
  expect(sent(server, 'getEngineerCalendarDate').length).toBeLessThan(2)
  await day(page, '2025年3月1日').click()
  await expect(day(page, '2025年2月23日')).toBeVisible()
  // The selected day is no longer today, but 25 February still lies in the week shown, from 23
  // February to 1 March. After the swipe at the end of this test it does not, and the button
  // appears.
  await expect(button(page, '回到今天')).toBeHidden()
  await expect.poll(() => sent(server, 'getEngineerCalendarDate')).toHaveLength(2)

  await view(page, '日视图')
  // An arrow does not step from the selected day. The expected days fit a row of three that moves
  // by one and selects the day coming in: 28, 01, 02 goes back to 27, then to 26, and forward from
  // 26, 27, 28 to 01.
  await button(page, '前一天').click()
  await expect(selected(page)).toHaveText('27 周四')
  await button(page, '前一天').click()
  await expect(selected(page)).toHaveText('26 周三')
  await button(page, '后一天').click()
  await expect(selected(page)).toHaveText('01 周六')
  await button(page, '28 周五').click()
  await expect(button(page, '01 周六')).toBeVisible()

  await view(page, '周视图')
  // In the week view a swipe moves by seven days, from 28 to 21 February.
  await swipe(page, 'prev')
  await expect(selected(page)).toHaveAccessibleName('2025年2月21日')
  await expect(button(page, '回到今天')).toBeVisible()
})

test('the next morning the calendar has moved on with the day', async ({ page, server }) => {
  await openOn(page, '2025-01-31')
  await expect(selected(page)).toHaveAccessibleName('2025年1月31日')
  await setVisible(page, false)
  // The date changes while the page is hidden, so the calendar has to notice it on coming back
  // into view.
  await page.clock.setFixedTime('2025-02-01T00:00:00Z')
  await setVisible(page, true)
  await expect(selected(page)).toHaveAccessibleName('2025年2月1日')
  await expect(selected(page)).toHaveAttribute('aria-current', 'date')
  await expect.poll(() => sent(server, 'getCalendarDate').at(-1)).toEqual({ date: '2025-02-01' })
})

test('the calendar keeps to its date range, and shows text marks and lunar dates', async ({
  page,
}) => {
  await showComponent(page, 'components/schedule/VeskCalendar.vue', {
    modelValue: '2025-9-25',
    dateStart: '2025-9-10',
    dateEnd: '2025-10-15',
    signList: [{ date: '2025-10-09', text: '培+考', pointText: 3 }],
    showLunar: true,
    firstDayOfWeek: 'monday',
    weekType: '周',
  })
  await expect(calendar(page)).toContainText('周一周二周三周四周五周六周日')
  await expect(day(page, '2025年9月9日')).toBeDisabled()
  await swipe(page, 'prev')
  await swipe(page, 'next')
  // Neither swipe may leave the range. The first has to keep 25 September, since a move to the
  // 10th would then lead to 10 October; the second would reach 25 October and stops at the last
  // day allowed.
  await expect.poll(() => page.evaluate(() => window.given.modelValue)).toBe('2025-10-15')
  await expect(day(page, '2025年10月9日')).toHaveText(/9\s*3\s*培\+考/)
  await expect(day(page, '2025年10月6日')).toContainText('中秋节')
  await expect(day(page, '2025年10月6日')).toHaveCSS('color', 'rgb(229, 72, 77)')
})

test('the calendar reports changes in order, ignores a double tap, and updates its marks', async ({
  page,
}) => {
  await showComponent(page, 'components/schedule/VeskCalendar.vue', {
    modelValue: '2025-01-15',
    signList: [{ date: '2025-02-02', title: 'old' }],
  })
  await expect(calendar(page)).toBeVisible()
  // Runs entirely inside the page, because the second tap must follow the first more closely than
  // separate calls from the test could manage.
  const events = await page.evaluate(async () => {
    type EditMarks = (marks: object[]) => void
    let control: { addSignList: EditMarks; deleteSignList: EditMarks } | undefined
    const events: unknown[] = []
    // Copies the event as it is at this moment, so that later changes to the component's state
    // cannot alter what was recorded.
    const report = (event: unknown) => events.push(JSON.parse(JSON.stringify(event)))
    // A timer fires after the pending microtasks, in which Vue renders its updates.
    const rendered = () => new Promise((resolve) => setTimeout(resolve))
    const tap = (name: string) =>
      document.querySelector<HTMLElement>(`[aria-hidden=false] [aria-label^="${name}"]`)?.click()
    // The handlers are added here because functions cannot be passed to the page with the other
    // props. The control is set when the component renders again, so the loop waits before its
    // first step.
    Object.assign(window.given, {
      ref: (instance: typeof control) => (control = instance),
      onDayChange: report,
      onMonthChange: report,
      onShrinkClick: report,
    })
    for (const step of [
      () => control?.addSignList([{ date: '2025-02-02', title: 'new' }]),
      () => control?.deleteSignList([{ date: '2025-02-02', title: 'old' }]),
      () => {
        tap('2025年2月2日')
        // In the month grid 2 March takes the place that 2 February had in January's, so a second
        // tap on the same spot would hit it. It must not change the day again.
        void Promise.resolve().then(() => tap('2025年3月2日'))
      },
      () => (window.given.shrinkState = 'week'),
    ]) {
      await rendered()
      step()
    }
    await rendered()
    return events
  })
  // The arrays must have the same length, so an event from the second tap would fail here. The
  // marks show that deleting "old" has left "new" on the same date.
  expect(events).toMatchObject([
    { date: '2025-02-02', week: 0, daySign: [{ title: 'new' }] },
    { year: 2025, month: 2, type: 'next' },
    'week',
  ])
})
