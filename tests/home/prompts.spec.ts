/*
 * Checks the questions that can stand between signing in and using the home tab: agreements,
 * identity check, the form with the work details and its review. The first test walks one new
 * engineer through them in sequence, each step relying on the one before; the others start from
 * accounts that are already part of the way. Results are read from the screen, from the requests
 * and data on the server, and from the token in localStorage, which is gone after signing out.
 */
import type { Page } from '@playwright/test'
import { expect, sent, signIn, signInByForm, test } from '../support/app'
import { answer, asks, button, choose, says, shown } from '../support/screen'
import { verifyIdentity } from '../wallet/support'

/**
 * Names match by substring unless exact is set, so a short name such as 协议 could otherwise find
 * any dialog whose title contains it.
 */
const dialog = (page: Page, name: string) => shown(page).getByRole('dialog', { name, exact: true })
const form = (page: Page) => dialog(page, '完善接单信息')
const token = (page: Page) => page.evaluate(() => localStorage.getItem('token'))

test('a new engineer gets from the first sign-in to a usable home tab', async ({
  page,
  server,
}) => {
  await signInByForm(page, 'newcomer')
  const agreements = dialog(page, '协议')
  await expect(agreements).toContainText(
    /请阅读并同意:《服务费结算补充协议》\s*、\s*《现场作业安全承诺》/,
  )
  // Going back in the history must not get past the agreements: 确定 is still there to be pressed.
  await page.goBack()
  await button(page, '确定').click()
  const tick = shown(page).getByRole('checkbox')
  // Accepting fails once. The box must stay empty then, because a tick stands for an acceptance
  // the server has confirmed.
  server.fail('QW_API_INC_saveSupplementProtocol', { code: 1, msg: '服务繁忙' }, 1)
  await tick.click()
  await answer(page)
  await says(page, '服务繁忙')
  await expect(tick).not.toBeChecked()
  // Delays the refreshed agreements by 1.5 seconds, which leaves time to press 确定 while the old
  // ones are still displayed.
  server.fail('QW_API_INC_supplementProtocol', { late: 1500 }, 1)
  await tick.click()
  await answer(page)
  // The home tab still lists the accepted agreement, but 确定 opens the next.
  await expect(agreements).toContainText('《服务费结算补充协议》')
  await button(page, '确定').click()
  await expect(shown(page)).toContainText('已阅读并同意协议：现场作业安全承诺')
  expect(sent(server, 'getServerArea'), 'nothing follows a pending agreement').toEqual([])
  await tick.click()
  await answer(page)

  await asks(page, '您还没有实名认证')
  // Sent once, and not before the last agreement was accepted.
  await expect.poll(() => sent(server, 'getServerArea')).toHaveLength(1)
  // Let all answers arrive first; a form that has not been loaded yet would pass as hidden.
  await page.waitForLoadState('networkidle')
  await expect(form(page), 'one question at a time').toBeHidden()
  await answer(page, '去认证')
  await verifyIdentity(page, server.world.files.addPicture('身份证').bytes)
  await button(page, '返回').click()
  await shown(page).getByRole('button', { name: '首页' }).click()

  // The districts depend on the city, so asking for them first gives a message instead of a list.
  await form(page).getByText('请选择接单范围').click()
  await says(page, '请先选择所在城市')
  await choose(page, '所在城市', '江苏省', '苏州市')
  await button(page, '确定').click()
  await form(page).getByText('请选择接单范围').click()
  await button(page, '姑苏区').click()
  await button(page, '保存').click()
  await answer(page)
  await form(page).getByPlaceholder('请填写邮箱').fill('xu@example.com')
  // Submitted without a skill on purpose. The single entry expected from sent further down also
  // proves that this press sent nothing.
  await button(page, '提交').click()
  await says(page, '请选择服务技能')
  await form(page).getByText('请选择服务技能').click()
  await button(page, '去选择~').click()
  await shown(page).getByRole('button', { name: '墨川' }).click()
  await button(page, '提交').click()
  await expect(shown(page).getByText('办公设备/打印机', { exact: true })).toBeVisible()
  await button(page, '返回').click()
  // The form must still be there, with the new skill filled in, after the visit to the skill
  // pages.
  await expect(form(page)).toContainText('办公设备/打印机/墨川')
  await button(page, '提交').click()
  await expect(form(page)).toContainText('信息已提交，审核中…')
  await expect(button(page, '提交')).toHaveCount(0)
  expect(sent(server, 'saveUserReceivingAreaForHome')).toEqual([
    {
      userId: 'newcomer',
      actualCity: '320500',
      areaIds: '320508',
      brandId: '112',
      email: 'xu@example.com',
    },
  ])

  // Closing the form during the review asks for confirmation and then signs the user out, so the
  // token must be gone as well.
  await form(page).getByRole('button', { name: '关闭' }).click()
  await answer(page)
  await expect(page).toHaveTitle('登录')
  expect(await token(page)).toBeNull()
  // Replaces the review record on the server before the next sign-in, after which the tab can be
  // used and no form is in the way.
  server.world.home.reviews.set('newcomer', { state: 'submitted', at: 0 })
  await signInByForm(page, 'newcomer')
  await expect(button(page, '苏州市')).toBeVisible()
  await button(page, '帮助').click()
  await expect(page).toHaveTitle('帮助')
})

test('declining the agreements signs out', async ({ page }) => {
  await signIn(page, 'newcomer')
  await button(page, '取消').click()
  await expect(page).toHaveTitle('登录')
  expect(await token(page)).toBeNull()
})

test('a rejected submission blocks the tab and can be changed, even after a failed district load', async ({
  page,
  server,
}) => {
  await signIn(page, 'resubmit')
  await expect(form(page)).toContainText('审核不通过，已驳回，重新提交…')
  await button(page, '取消').click()
  await expect(form(page)).toBeHidden()
  // A mouse click at coordinates hits whatever lies on top, while a locator's click would wait for
  // the button to be uncovered. The press on 我的 brings the form back instead of opening that page.
  const { x, y } = (await shown(page).getByRole('button', { name: '我的' }).boundingBox())!
  await page.mouse.click(x + 20, y + 20)

  // One failed load of the districts; closing and reopening the dialog has to load them again.
  server.fail('QW_API_getUserArea', { code: 1, msg: '服务繁忙' }, 1)
  await form(page).getByText('接单范围').click()
  await expect(button(page, '重试')).toBeVisible()
  await dialog(page, '选择接单范围').getByRole('button', { name: '关闭' }).click()
  await form(page).getByText('接单范围').click()
  // Saving is disabled until the selection is altered.
  await expect(button(page, '保存')).toBeDisabled()
  await button(page, '徐汇区').click()
  await button(page, '保存').click()
  await answer(page)
  await button(page, '提交').click()
  await expect(form(page)).toContainText('信息已提交，审核中…')
  // 310115 is the code of 浦东新区, so the press on 徐汇区 took that district out of an existing
  // selection. The earlier choice has survived the failed load.
  expect(server.world.home.districts.get('resubmit')).toEqual(['310115'])
})

test('an unverified engineer who is exempt from the prompt can use the tab', async ({
  page,
  server,
}) => {
  // The reminder of parts to return relaunches the app, which creates a new home page.
  await page.route(
    '**/homeStatistics*',
    (route) =>
      route.fulfill({
        json: { code: 0, statistics: { pendingPartCount: 1, pendingPartContent: '旧件待退返' } },
      }),
    { times: 1 },
  )
  // The first page has to receive the user's details before the reminder is answered; the page
  // created afterwards then asks for them itself.
  const checked = page.waitForResponse('**/getSpUserInfo*')
  await signIn(page, 'newprovider')
  await (await checked).finished()
  await answer(page, '去退返')
  await expect(page).toHaveURL(/tabBar\/parts/)
  // The new page fails to get the details, yet 公告 must still open: a failed check may show its
  // message but not block an exempt user.
  server.fail('QW_API_getSpUserInfo', { code: 1, msg: '服务繁忙' }, 1)
  await shown(page).getByRole('button', { name: '首页' }).click()
  await says(page, '服务繁忙')
  await button(page, '公告').click()
  await expect(page).toHaveTitle('公告')
})
