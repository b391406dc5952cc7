/*
 * Follows one order from the list to its closing, as an engineer would work through it in a single
 * session. Each step depends on the one before, so the test cannot be split or reordered. The tab
 * counts and the badge are read at the start and the end to show that the lists follow the order
 * without a reload by the test.
 */
import { apiPaths, type ApiPathKey } from '../../src/core/request/apiPaths'
import { expect, signInByForm, test } from '../support/app'
import { pickVisitTime, sign, take } from '../support/order'
import { addPhoto, answer, asks, barItem, button, choose, shown } from '../support/screen'

test.use({
  permissions: ['geolocation'],
  geolocation: { latitude: 31.18943, longitude: 121.43746 },
})

test('an engineer receives an order, works on it and closes it', async ({ page, server }) => {
  test.slow()
  // Delays each known endpoint a little, so steps that do not wait for an answer show up here.
  for (const key of Object.keys(apiPaths) as ApiPathKey[]) server.fail(key, { late: 50 })
  // This is the server's own object, so the change to `visitTime` further down takes effect there.
  const order = server.world.incidents.find('30001')
  const first = shown(page).getByRole('tabpanel').locator('article:visible').first()
  const list = (name: string) => shown(page).getByRole('tab', { name })
  const bar = (name: string) => barItem(page, name)
  const badge = bar('工单').locator('span')

  await signInByForm(page)
  await expect(badge).toHaveText('34')
  await bar('工单').click()
  await expect(first).toContainText(order.code)
  await expect(list('待接单')).toHaveText('待接单8')
  await expect(list('已完成')).toHaveText('已完成6')
  await first.click()
  await take(page, '接单')

  await page.getByLabel('沟通记录').fill('客户周五上午在场，进门需登记')
  await page.getByLabel('故障设备数量').fill('2')
  await pickVisitTime(page)
  await take(page, '下一步')
  await take(page, '上门出发')

  // Moves the visit picked in the form to the present before the check-in.
  order.visitTime = new Date()
  await page.getByText('打卡', { exact: true }).click()
  await expect(page.getByText('已打卡')).toBeVisible()
  await take(page, '到达现场')

  await list('服务步骤').click()
  await expect(page.getByRole('switch')).toHaveCount(2)
  for (const step of await page.getByRole('switch').all()) await step.click()
  await addPhoto(page)
  await page.getByLabel('开始处理时间').click()
  await button(page, '确定').click()
  await page.getByLabel('处理说明').fill('更换进纸搓轮')
  await sign(page)
  await page.getByText('请点击选择故障分类').click()
  await page.getByRole('option', { name: '硬件故障' }).click()
  await page.getByRole('option', { name: '打印设备' }).click()
  await button(page, '确认').click()
  await take(page, '离开现场')

  await button(page, '关单').click()
  await choose(page, '关单原因', '更换备件后恢复')
  await page.getByLabel('关单描述').fill('试打印 20 页正常，客户已签字。')
  await button(page, '保存').click()
  await answer(page)
  await asks(page, '当前单据关闭成功！')
  await answer(page)

  // The order has moved from one list to the other: 8 becomes 7 here, 6 becomes 7 under the
  // finished ones, and the badge drops from 34 to 33.
  await expect(list('待接单')).toHaveText('待接单7')
  await expect(badge).toHaveText('33')
  await list('已完成').click()
  await expect(first).toContainText(order.code)
  await expect(list('已完成')).toHaveText('已完成7')
  await bar('首页').click()
  await expect(list('待接单')).toHaveText('待接单(6)')
  await expect(badge).toHaveText('33')
})
