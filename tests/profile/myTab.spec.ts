/*
 * Checks the tab with the user's own data and the pages it leads to: tools, badges, policy,
 * version and the districts in which an engineer takes orders. The district tests are the delicate
 * ones. Editing and deleting both save the range through the same server call, so they hold back
 * or fail single requests and then compare the districts the server ends up with.
 */
import { expect, fillSignIn, sent, startAt, test } from '../support/app'
import { showComponent } from '../support/component'
import { holdBack } from '../support/network'
import { answer, asks, button, says, shown } from '../support/screen'

const tab = 'pages/tabBar/my/my'

test('the tab shows the signed-in user, and after a sign-out the next user', async ({ page }) => {
  await startAt(page, 'engineer', tab)
  const tools = page.getByRole('navigation', { name: '常用工具' }).getByRole('button')
  await expect(shown(page)).toContainText('陈志远ID:13800010001')
  await expect(shown(page)).toContainText('上海市-上海市:徐汇区浦东新区')
  // Waits for a real figure in place of 00.00.
  await expect(shown(page).getByRole('definition').first()).not.toHaveText('00.00')
  await expect(tools.nth(1)).toHaveText('保外订单')

  await button(page, '退出登录').click()
  await asks(page, '确认退出登陆？')
  await answer(page)
  // Another role signs in within the same page, so a name or a tool left over from the first user
  // would show.
  await fillSignIn(page, 'supervisor')
  await shown(page).getByText('我的', { exact: true }).click()
  await expect(shown(page)).toContainText('何国强ID:13800010003')
  await expect(tools.first()).toHaveText('项目看板')
  await expect(tools).toHaveCount(6)
})

test('the tools lead to the badges, the version and the privacy policy', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', tab)
  await button(page, '电子工牌').click()
  await shown(page).getByText('云印授权服务工牌').click()
  await expect(page.getByRole('heading', { name: '云印授权服务工牌' })).toBeVisible()
  await expect(shown(page).getByRole('article')).toContainText('厂商授权工程师姓名陈志远工号QW1001')
  await expect(page.getByAltText('标志')).toHaveCSS('justify-self', 'center')
  await page.goBack()
  await expect(shown(page).getByText('青梧云修服务工牌')).toBeVisible()
  // The list of badges is asked for once, although the page was left for a badge and returned to.
  expect(sent(server, 'QW_API_getCardList')).toHaveLength(1)
  await page.goBack()

  await button(page, '隐私政策').click()
  await expect(shown(page).getByRole('heading', { level: 2 })).toHaveCount(9)
  await page.goBack()
  await button(page, '关于我们').click()
  await shown(page).getByText('当前版本').click()
  await expect(shown(page)).toContainText('(当前版本：V1.0.7)')
})

test("a work order opens its customer's electronic badge", async ({ page, server }) => {
  // Picks an order whose project has a badge; others wouldn't do for this test.
  const order = server.world.incidents.list.find(({ project }) => project.workCard)!
  await startAt(page, 'engineer', 'pages/module/workorder/detail', { id: { id: order.id } })
  await button(page, '电子工牌').click()
  await expect(shown(page).getByRole('article')).toContainText(
    `${order.project.name}现场服务工程师陈志远`,
  )
  // The natural width is known once the photo has loaded, so this checks the picture itself and
  // not just its element.
  await expect(page.getByAltText('照片')).toHaveJSProperty('naturalWidth', 480)
})

test('the receiving range is edited, and a deletion after a failure never sends an outdated range', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', tab)
  await button(page, '编辑接单范围').click()
  await button(page, '编辑').click()
  await expect(button(page, '徐汇区')).toHaveAttribute('aria-pressed', 'true')
  await expect(button(page, '保存')).toBeDisabled()
  await button(page, '静安区').click()
  // Saving succeeds, but reading the range afterwards fails. The page then knows only the old
  // range and must not offer deletions from it, hence the hidden button and the retry.
  server.fail('QW_API_getUserReceivingArea', { code: 500, msg: '稍后再试' }, 1)
  await button(page, '保存').click()
  await answer(page)
  await says(page, '稍后再试')
  await expect(button(page, '删除徐汇区')).toBeHidden()
  await button(page, '重试').click()

  // Fails the first deletion, so 静安区 has to remain part of the range that the second one sends.
  server.fail('QW_API_saveUserReceivingArea', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '删除静安区').click()
  await answer(page)
  await says(page, '系统繁忙')
  await button(page, '删除徐汇区').click()
  await asks(page, '您确定要删除徐汇区这一项吗?')
  await answer(page)
  await says(page, '删除成功')
  // The range was 310104, 310106 and 310115. The failed deletion changed nothing and the second
  // removed 310104. Had the page dropped 310106 after the failure, 310115 alone would be left.
  expect(server.world.home.districts.get('engineer')).toEqual(['310106', '310115'])

  await page.goBack()
  await expect(shown(page)).toContainText('上海市-上海市:静安区浦东新区')
})

test('a district that is being deleted is not saved again by the editor', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', 'pages/module/my/info/selectCityList')
  // Keeps the deletion's request waiting until `release`, so the editor is opened and saved while
  // the deletion is under way.
  const release = await holdBack(page, 'app/sp/saveUserReceivingArea')
  await button(page, '删除徐汇区').click()
  await answer(page)
  await button(page, '编辑').click()
  await button(page, '静安区').click()
  await button(page, '保存').click()
  await answer(page)
  // A second save is turned away while the first is pending. The choice made in the editor stays,
  // so the same button works after the deletion.
  await says(page, '正在提交，请稍候')
  release()
  await says(page, '删除成功')
  await button(page, '保存').click()
  await answer(page)
  // 310104 must be missing: the editor was opened before the deletion had finished, yet it may not
  // bring the district back.
  await expect.poll(() => server.world.home.districts.get('engineer')).toEqual(['310106', '310115'])
})

test('a range whose last district was deleted gets a new one', async ({ page, server }) => {
  // With a single district, deleting it leaves an empty range, from which the editor still has to
  // be able to start.
  server.world.home.districts.set('engineer', ['310104'])
  await startAt(page, 'engineer', 'pages/module/my/info/selectCityList')
  await button(page, '删除徐汇区').click()
  await answer(page)
  await expect(shown(page)).toContainText('没有更多数据了')
  await button(page, '编辑').click()
  await button(page, '静安区').click()
  await button(page, '保存').click()
  await answer(page)
  await expect(button(page, '删除静安区')).toBeVisible()
})

test('the text switch shows the text of its state', async ({ page }) => {
  const given = { modelValue: false, checked_text: '可接单', uncheck_text: '忙碌' }
  await showComponent(page, 'pages/tabBar/my/ui/textSwitch.vue', given)
  // The switch is found by its text, so the click also proves that the unchecked state shows
  // `uncheck_text`.
  await page.getByRole('switch', { name: '忙碌' }).click()
  await expect(page.getByRole('switch', { name: '可接单' })).toBeChecked()
})
