/*
 * Tests single components without the rest of the app. `showComponent` mounts one with the given
 * props, which stay reachable in the browser as `window.given`: a test changes them there, as a
 * parent would, and reads the component's new `modelValue` from the same object. This allows
 * states that are hard to time in the whole app, such as options that arrive while a picker is
 * open.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/app'
import { showComponent } from '../support/component'

/**
 * The function runs in the browser and can't see the test's variables, so the name is passed as an
 * argument.
 */
const given = (page: Page, name: string) => page.evaluate((name) => window.given[name], name)

test('a tree picker shows the next level as soon as it has loaded', async ({ page }) => {
  // An empty `children` list stands for a level that is still to come, while an entry without
  // `children` is the end of its branch.
  const china = (cities: object[]) => [
    { name: '江苏省', value: '32', children: cities },
    { name: '台湾省', value: '71' },
  ]
  const start = { show: true, title: '选择城市', modelValue: [], options: china([]) }
  await showComponent(page, 'components/form/LbPicker.vue', start)
  const entry = (name: string) => page.getByRole('option', { name })
  await entry('江苏省').click()
  const cities = [{ name: '南京市', value: '3201' }]
  // Arrives after the province has been picked. The cities must appear without a second click on
  // it.
  await page.evaluate((options) => (window.given.options = options), china(cities))
  await entry('南京市').click()
  await page.getByRole('button', { name: '确定' }).click()
  expect(await given(page, 'modelValue')).toMatchObject([{ value: '32' }, { value: '3201' }])

  // This branch ends a level earlier.
  await page.evaluate(() => (window.given.show = true))
  // The previous choice had two levels. The old city must not remain behind the new province;
  // `toMatchObject` also compares the length of the array.
  await entry('台湾省').click()
  await page.getByRole('button', { name: '确定' }).click()
  expect(await given(page, 'modelValue')).toMatchObject([{ value: '71' }])
})

test('a picker offers nothing until its list has been loaded for this opening', async ({
  page,
}) => {
  const start = { show: false, title: '处理人', modelValue: [], options: [] }
  await showComponent(page, 'components/form/LbPicker.vue', start)
  const openWith = (names: string[]) =>
    page.evaluate((names) => {
      const entries = names.map((name) => ({ name, value: name }))
      // The promise stays open until the test calls `window.answer`, so the test decides how long
      // the list is loading.
      const answer = new Promise((resolve) =>
        Object.assign(window, { answer: () => resolve(entries) }),
      )
      // Sets the new loader together with `show`, so that this opening has its own list to wait
      // for.
      Object.assign(window.given, { options: () => answer, show: true })
    }, names)
  const answer = () => page.evaluate('answer()')
  const entry = (name: string) => page.getByRole('option', { name })

  await openWith(['刘敏'])
  await answer()
  await entry('刘敏').click()
  await openWith(['高远'])
  await expect(page.locator('.van-loading')).toBeVisible()
  // The entry from the previous opening must not be on offer while the new list is loading.
  await expect(entry('刘敏')).toBeHidden()
  await answer()
  await entry('高远').click()
  expect(await given(page, 'modelValue')).toMatchObject([{ name: '高远' }])
})

test('picking only the date or only the time fills in the other', async ({ page }) => {
  // Set before the component appears. The expected text is local time, so it holds for a browser
  // in the zone +08:00.
  await page.clock.setFixedTime('2028-02-29T09:05:00+08:00')
  await showComponent(page, 'components/form/MomentRow.vue', { label: '计划开始', modelValue: '' })
  const pick = async (name: string) => {
    await page.getByRole('button', { name }).click()
    await page.getByRole('button', { name: '确定' }).click()
  }
  // Confirms the date as offered; the time 09:05:00 has to come from the clock.
  await pick('选择日期')
  expect(await given(page, 'modelValue')).toBe('2028-02-29 09:05:00')
  await page.evaluate(() => (window.given.modelValue = ''))
  await pick('选择时间')
  expect(await given(page, 'modelValue')).toBe('2028-02-29 09:05:00')
})

test('an applicant selects districts, and deselects one', async ({ page }) => {
  const dataList = [
    { id: '320102', regionName: '玄武区' },
    { id: '320104', regionName: '秦淮区' },
  ]
  const start = { show: true, modelValue: [], dataList }
  await showComponent(page, 'pages/module/sms/ui/quYuItem.vue', start)
  const district = (name: string) => page.getByRole('button', { name })
  await district('玄武区').click()
  await district('秦淮区').click()
  await expect(page.getByText('已经选择 2 个区域')).toBeVisible()
  await district('玄武区').click()
  await page.getByRole('button', { name: '确定' }).click()
  // The value holds ids, and the district clicked twice is out again.
  expect(await given(page, 'modelValue')).toEqual(['320104'])
  await expect(district('秦淮区')).toBeHidden()
})
