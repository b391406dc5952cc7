/*
 * Mounts the region row on its own and checks how names become a selection and then ids. The same
 * row is opened twice, which also shows that the area tree is requested once.
 */
import { expect, signIn, test } from '../support/app'
import { showComponent } from '../support/component'

test('the region picker preselects by name, and a branch may end at the city', async ({
  page,
  server,
}) => {
  await signIn(page)
  const modelValue = ['广东省', '深圳市', '南山区'].map((text) => ({ id: '', text }))
  await showComponent(page, 'components/regions/RegionRow.vue', { modelValue, separator: '-' })
  await page.getByText('广东省-深圳市-南山区').click()
  await expect(page.getByRole('option', { selected: true })).toHaveText([
    '广东省',
    '深圳市',
    '南山区',
  ])
  await page.getByRole('option', { name: '东莞市' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  // toMatchObject compares array lengths too, so the former district must be gone and not merely
  // left empty.
  expect(await page.evaluate(() => window.given.modelValue)).toMatchObject([
    { id: '440000' },
    { id: '441900' },
  ])

  await page.getByText('广东省-东莞市').click()
  await expect(page.getByRole('option', { name: '东莞市', selected: true })).toBeVisible()
  expect(server.requests.filter(({ key }) => key === 'getAreaTree')).toHaveLength(1)
})
