/*
 * Covers the texts a user reads or writes around the home tab: notices, agreements, help, banners
 * and proposals, and also the lists of grab offers. The tests are independent and reach their page
 * in different ways: by buttons from the home tab, by opening a path directly, or by showing a
 * single component without its page.
 */
import { expect, openPage, signIn, startAt, test } from '../support/app'
import { showComponent } from '../support/component'
import { button, says, shown } from '../support/screen'

test('notices are paged and keep their read mark; agreements open as text', async ({ page }) => {
  await signIn(page)
  await button(page, '公告').click()
  // Matches rows by the read mark at the start of their name, whichever it is, so a row stays in
  // the set when it turns from 未读 to 已读.
  const rows = shown(page).getByRole('button', { name: /^[已未]读/ })
  // The tenth row triggers loading the next page, which brings the total to 12.
  await rows.nth(9).scrollIntoViewIfNeeded()
  await expect(rows).toHaveCount(12)
  await rows.first().click()
  await expect(shown(page).getByText('节假日期间各服务站')).toBeVisible()
  await expect(shown(page).getByText('陈志远 engineer').first()).toBeAttached()
  await button(page, '返回').click()
  await expect(rows.first()).toHaveAccessibleName(/^已读 节假日值班安排/)
  await expect(rows.nth(1)).toHaveAccessibleName(/^未读/)
  // Returning must keep the second page too, not just the read mark.
  await expect(rows).toHaveCount(12)

  await shown(page).getByRole('tab', { name: '协议' }).click()
  await shown(page).getByRole('button', { name: '现场作业安全承诺' }).click()
  await expect(page).toHaveTitle('现场作业安全承诺')
  await expect(shown(page).getByText('登高作业须有第二人在场。')).toBeVisible()
})

test('help and banner texts stay intact, their pictures load, and no script runs', async ({
  page,
}) => {
  const picture = shown(page).locator('article img')
  async function expectPicture() {
    await expect(picture).toHaveAttribute('src', /app\/inc\/showPic\//)
    await expect(picture).toHaveAttribute('style', /width: 100%/)
    // naturalWidth is 0 until an image has loaded, so another value proves that the picture really
    // arrived.
    await expect(picture).not.toHaveJSProperty('naturalWidth', 0)
  }
  await signIn(page)
  await button(page, '冬季设备保养提醒').click()
  // The file name is part of the sentence and must not be taken for a picture.
  await expect(shown(page).getByText('升级包为 firmware.img')).toBeVisible()
  await expectPicture()
  await button(page, '返回').click()

  await button(page, '帮助').click()
  await shown(page).getByText('如何拍摄合格的现场照片').click()
  await expect(shown(page).getByText('Serial No: 一栏')).toBeVisible()
  await expectPicture()

  // Holds two ways to run a script, a click handler and a script element, and both would set
  // window.ran. The text looks like a picture's path but has to stay as it is.
  const urlData =
    '<o:b onclick="window.ran = 1">info: a/img/b</o:b><o:script>window.ran = 1</o:script>'
  await openPage(page, 'pages/module/home/homeTopList/banner', {
    param: { urlData, title: '链接' },
  })
  // The click gives the handler its chance to run. Finding a plain b element also shows that the
  // markup was displayed as an element, not as text.
  await shown(page).locator('b', { hasText: 'info: a/img/b' }).click()
  expect(await page.evaluate(() => 'ran' in window)).toBe(false)
})

test('the text of a proposal stays until the server accepts it', async ({ page, server }) => {
  await startAt(page, 'engineer', 'pages/module/home/homeTopList/proposal')
  await button(page, '新增建议').click()
  await button(page, '提交').click()
  await says(page, '内容不能为空')
  const box = page.getByPlaceholder('请详细描述你的问题和意见...')
  await box.fill('希望支持夜间模式')
  server.fail('QW_API_INC_saveComment', { code: 1, msg: '服务繁忙' }, 1)
  await button(page, '提交').click()
  await says(page, '服务繁忙')
  // Pressed again without typing, so this succeeds just because the text outlived the failure.
  await button(page, '提交').click()
  await says(page, '提交成功 后退查看')
  await expect(box).toHaveValue('')
  await button(page, '返回').click()
  await expect(shown(page).locator('article').first()).toContainText(
    /希望支持夜间模式\s*建议人：陈志远/,
  )
})

test('the grab lists show open and past offers', async ({ page, server }) => {
  await signIn(page, 'provider')
  await showComponent(page, 'pages/tabBar/home/ui/grab/qaingTabList.vue', {})
  await expect(page.locator('article').first()).toContainText(/\d\d:\d\d 结束抢单.*预计收入/)
  await page.getByRole('tab', { name: '历史抢单' }).click()
  await expect(page.locator('article').first()).toContainText('抢单成功!')
  // Checked after the past offer is displayed, when the history request has been recorded as the
  // latest. Other fields in the body are allowed.
  expect(server.requests.at(-1)).toMatchObject({
    key: 'getHistoryGrabIncList',
    body: { pageNo: '1', type: '0', username: 'provider', orderType: 'qiangDan' },
  })
})
