/*
 * Tests the knowledge pages: the manuals of an order, the shared link, and the tree with its
 * search. Orders are looked up by project instead of by id, because the project decides whether
 * several manuals are listed or a single one opens directly. Documents are shown in an iframe, so
 * some checks reach into the frame or send messages out of it.
 */
import type { Page } from '@playwright/test'
import type { Backend } from '../../backend/server'
import { expect, openPage, sent, startAt, test } from '../support/app'
import { asks, button, row, says, shown } from '../support/screen'

const watermark = (page: Page) => shown(page).locator('.watermark')

/**
 * Takes the first live order of the engineer in a matching project. Without one it gives
 * undefined, and reading `id` from it ends the test.
 */
const orderOf = ({ world }: Backend, projectName: string) =>
  world.incidents.list.find(
    ({ project, handler, state }) =>
      project.name.includes(projectName) && handler === 'engineer' && state === 'live',
  )!

async function openManual(page: Page, id: string) {
  await startAt(page, 'engineer', 'pages/module/workorder/detail', { id: { id } })
  await page.getByRole('tab', { name: '技术手册' }).click()
}

test('the manuals of an order are listed and read', async ({ page, server }) => {
  await openManual(page, orderOf(server, '医院').id)
  await row(page, '请点击进入技术列表页').click()
  // Scrolling to the last loaded entry brings in the rest of the list, and the count of 16 is for
  // the complete one.
  await row(page, '键盘进液').scrollIntoViewIfNeeded()
  await expect(shown(page).getByText('没有更多数据了')).toBeAttached()
  await expect(shown(page).locator('.van-cell')).toHaveCount(16)
  await row(page, '激光打印机反复卡纸的处理').click()
  await button(page, '查看文档pdf').click()
  const document = page.frameLocator('iframe').getByText('沿轴向取下搓纸轮')
  await document.click()
  await expect(watermark(page)).toContainText('陈志远 engineer')
  // Sent from inside the frame to its parent, as a document viewer would do; the app shows what it
  // received.
  await document.evaluate(() => parent.postMessage({ page: 2 }, '*'))
  await asks(page, '{"data":{"page":2}}')
})

test('the only manual of an order opens its file and reports the time', async ({
  page,
  server,
}) => {
  await page.clock.install()
  await openManual(page, orderOf(server, '银行').id)
  await button(page, '查看文档').click()
  await expect(page.frameLocator('iframe').getByText('记录封条编号')).toBeVisible()
  await page.clock.fastForward(75_000)
  await button(page, '返回').click()
  // The clock jumps 75 seconds, and the seconds the test itself takes are added, so 75 to 89 are
  // accepted.
  await expect
    .poll(() => sent(server, 'QW_API_video'))
    .toMatchObject([{ courseId: '', playTime: expect.stringMatching(/^(7[5-9]|8\d)$/) }])

  // Each of `&`, `#` and `+` would cut or change the address if it were put into the viewer's
  // query unencoded.
  const url = `${server.address}/a&b#c+d.doc`
  await page.route(/onlinePreview/, (route) => route.fulfill({ body: '' }))
  await openPage(page, 'pages/tabBar/km/preview', { url })
  const address = await shown(page).locator('iframe').getAttribute('src')
  expect(new URL(address!).searchParams.get('url')).toBe(url)
})

test('a shared link shows the manuals without a login', async ({ page, server }) => {
  const incidentId = orderOf(server, '医院').id
  // Nobody signs in here, so the name in the link has to serve for the watermark and for the
  // request.
  await openPage(page, 'pages/tabBar/km/problem', { incidentId, isShare: '1', username: 'zhaolei' })
  await row(page, '台式机蓝屏排查顺序').click()
  await expect(button(page, '查看视频')).toBeVisible()
  await expect(watermark(page)).toContainText('zhaolei')
  expect(sent(server, 'QW_API_getKnowledgeByIDV1')).toMatchObject([{ userId: 'zhaolei' }])
})

test('the knowledge tree can be browsed and searched', async ({ page }) => {
  const entries = shown(page).locator('.entry')
  await startAt(page, 'engineer', 'pages/tabBar/km/homeProblemList')
  await button(page, '办公设备').click()
  await button(page, '打印机').click()
  await button(page, '标签打印机').click()
  await expect(entries).toHaveCount(2)
  await button(page, '搜索').click()
  await says(page, '请输入搜索内容')
  await shown(page).getByPlaceholder('请输入查询关键字').fill('纸')
  await button(page, '搜索').click()
  await expect(entries).toHaveText([/标签打印跳纸/])

  await openPage(page, 'pages/tabBar/km/problemList', { projectCode: '2104', knowledgeCode: '2-1' })
  await row(page, '端口指示灯不亮').click()
  await expect(shown(page)).toContainText('更换网线交叉测试')
  await openPage(page, 'pages/module/km/detail/detail')
  await expect(shown(page)).toContainText('出发前先联系')
})
