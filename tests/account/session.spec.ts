/*
 * Checks what becomes of the open page, the cached data and the drafts when a login expires, a
 * user signs out or another user takes over. Clearing `accounts.sessions` ends the login on the
 * back end while the browser still believes in it, so the next request brings the refusal. Several
 * tests start with `expireWithDraft`, which ends on the sign-in page with a draft left behind, and
 * go on from there with the same user or another. They then compare `localStorage`, the address
 * editor and the requests that the back end received.
 */
import type { Page } from '@playwright/test'
import type { Backend } from '../../backend/server'
import {
  expect,
  fillSignIn,
  followLink,
  openPage,
  sent,
  signInByForm,
  startAt,
  test,
} from '../support/app'
import { holdBack } from '../support/network'
import { answer, barItem, button, says, shown } from '../support/screen'

test('an expired login opens the sign-in page once, whenever its other answers arrive', async ({
  page,
  server,
}) => {
  const paths = ['userInfo', 'getReceivingRange', 'getAmountCount']
  // Must be in place before the page opens, since its first requests are the ones to hold. The
  // releases have the same order as `paths`, so one index serves both.
  const releases = await Promise.all(paths.map((path) => holdBack(page, path)))
  async function deliver(index: number) {
    // Waiting starts before the release, or a quick response could be missed.
    const response = page.waitForResponse(`**/${paths[index]}`)
    releases[index]?.()
    expect(await (await response).text()).toContain('登录失效')
    // Leaves time for a second relaunch, which must not happen.
    await page.waitForTimeout(500)
  }
  await startAt(page, 'engineer', 'pages/tabBar/my/my')
  // The held requests are answered after this, so all three are refused although the page sent
  // them with a valid login.
  server.world.accounts.sessions.clear()

  await deliver(0)
  await says(page, '登录失效，请重新登录！')
  const password = shown(page).getByPlaceholder('请输入密码')
  // Half a password serves as a marker: a second relaunch would open an empty form. The half
  // number on the reset page below does the same for the third answer.
  await password.fill('engin')
  await deliver(1)
  await expect(password).toHaveValue('engin')

  await button(page, '忘记密码').click()
  const mobile = shown(page).getByPlaceholder('请输入手机号')
  await mobile.fill('138')
  await deliver(2)
  await expect(mobile).toHaveValue('138')
})

test('a linked order that asks for a sign-in opens after it', async ({ page, server }) => {
  async function followAndSignIn(id: string) {
    await followLink(page, 'pages/module/workorder/detail', { id: { id } })
    await expect(page).toHaveURL(/login\/login\?requestPath=/)
    await fillSignIn(page, 'engineer', 'engineer', /#\/pages\/module\/workorder\/detail/)
    // The order number ends in the last two digits of the id: "30013" gives "GD2600013".
    await expect(shown(page).getByText(`GD26000${id.slice(-2)}`)).toBeVisible()
  }
  await test.step('over the open sign-in page', async () => {
    await page.goto('/')
    await expect(button(page, '登录')).toBeVisible()
    await followAndSignIn('30013')
  })
  await test.step('at the start, with an expired login', async () => {
    // Leaves the app, so that the link starts it afresh with the login stored by the previous
    // step.
    await page.goto('about:blank')
    // The count of 1 lets the request after the sign-in succeed, so the order opens.
    server.fail('workDetail', { code: 500, msg: '登录失效，请重新登录！' }, 1)
    await followAndSignIn('30021')
  })
  await test.step('but only once if it asks again and again', async () => {
    // Without a count the refusal lasts. The first sign-in opens the order, is refused and ends at
    // the sign-in page again; the second one leads to the home tab instead of back to the order.
    server.fail('workDetail', { code: 500, msg: '登录失效，请重新登录！' })
    await page.goto('about:blank')
    await followLink(page, 'pages/module/workorder/detail', { id: { id: '30013' } })
    for (const next of [/login\/login\?requestPath=/, /pages\/tabBar\/home\/home/]) {
      await expect(button(page, '登录')).toBeVisible()
      await fillSignIn(page, 'engineer', 'engineer', next)
    }
  })
})

async function signOut(page: Page) {
  await barItem(page, '我的').click()
  await button(page, '退出登录').click()
  await answer(page)
}

/**
 * Copies the entries into a plain object, which can be passed from the browser to the test.
 */
const stored = (page: Page) => page.evaluate(() => ({ ...localStorage }))

/** The address editor's draft has the same key for every user. */
async function openEditor(page: Page) {
  // "原地址" is what the field shows without a draft. The tests recognise a surviving draft by
  // "未保存的地址" and a cleared one by "原地址".
  await openPage(page, 'pages/module/my/info/address', { id: { itCode: '', address: '原地址' } })
  return shown(page).getByRole('textbox')
}

/** Leaves a draft and a cached exam area of "engineer" behind. The app must not reload after it. */
async function expireWithDraft(page: Page, server: Backend) {
  await signInByForm(page, 'engineer')
  // The area is stored some time after the sign-in. Expiring the login earlier would leave no area
  // whose fate could be checked.
  await expect.poll(() => stored(page)).toHaveProperty('baoMingAreaId')
  await (await openEditor(page)).fill('未保存的地址')
  server.world.accounts.sessions.clear()
  // Saving sends a request with the expired login. It is refused, so the draft stays unsaved and
  // the app goes to the sign-in page.
  await button(page, '确认').click()
  await answer(page)
  await expect(page).toHaveURL(/login\/login/)
}

test('after an expired login the same user finds the draft and the exam area', async ({
  page,
  server,
}) => {
  await expireWithDraft(page, server)
  // Otherwise the home tab would cache the area again.
  server.fail('getServerArea', 'stall')
  await fillSignIn(page, 'engineer')
  expect(await stored(page)).toHaveProperty('baoMingAreaId')
  await expect(await openEditor(page)).toHaveValue('未保存的地址')
})

test('after an expired login another user finds nothing of the previous one', async ({
  page,
  server,
}) => {
  await expireWithDraft(page, server)
  // Keeps the new user's own area from being stored, which would look like a leftover of the
  // previous one.
  server.fail('getServerArea', 'stall')
  await fillSignIn(page, 'provider')
  const kept = await stored(page)
  expect(kept).not.toHaveProperty('baoMingAreaId')
  // Shows that the new user's data is already there, so the missing traces of the old one aren't
  // just due to an early look.
  expect(JSON.stringify(kept)).toContain('马俊杰')
  expect(JSON.stringify(kept)).not.toMatch(/engineer|陈志远/)
  await expect(await openEditor(page)).toHaveValue('原地址')
})

test('a sign-out clears the drafts and the exam area, and keeps the user name', async ({
  page,
  server,
}) => {
  await expireWithDraft(page, server)
  // The same user gets the draft back here, so it is the sign-out that has to clear it.
  await fillSignIn(page, 'engineer')
  await signOut(page)
  await expect(page.getByPlaceholder('请输入用户名')).toHaveValue('engineer')
  expect(await stored(page)).not.toHaveProperty('baoMingAreaId')
  await fillSignIn(page, 'engineer')
  await expect(await openEditor(page)).toHaveValue('原地址')
})

test('a login that is still cached keeps its user name when the field is cleared', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', 'pages/module/login/login')
  await page.getByPlaceholder('请输入用户名').click()
  await shown(page).locator('.van-field__clear').tap()
  await expect(page.getByPlaceholder('请输入用户名')).toHaveValue('')
  // The query makes this a different address, so the app loads again with the cached login. The
  // recorded name must come from the cache, not from the emptied field.
  await page.goto('/?again')
  await expect
    .poll(() => sent(server, 'addUserLoginRecord'))
    .toMatchObject([{ username: 'engineer' }])
})

test('a name whose answer comes after a change of user is not stored for the new user', async ({
  page,
  server,
}) => {
  await signInByForm(page, 'engineer')
  await openPage(page, 'pages/module/my/info/auth', { id: { itCode: 'engineer', name: '陈志远' } })
  await shown(page).getByRole('textbox').fill('陈远')
  // Delays this one answer by six seconds, long enough to sign out and sign in as somebody else
  // before it arrives.
  server.fail('modify', { late: 6000 }, 1)
  const saved = page.waitForResponse('**/app/v2/user/modify/')
  await button(page, '确认').click()
  await answer(page)
  await page.goBack()
  await signOut(page)
  await fillSignIn(page, 'provider')
  await saved
  // Gives the app time to process the answer, as the checks below are mostly about things that
  // must not happen.
  await page.waitForTimeout(300)
  expect(server.world.accounts.find('engineer')).toMatchObject({ name: '陈远' })
  expect((await stored(page)).userinfo).toContain('马俊杰')
  await expect(page.getByText('修改成功')).toHaveCount(0)
})

test('when another user signs in on one browser tab, the other tabs start anew', async ({
  page,
  server,
}) => {
  await signInByForm(page, 'engineer')
  await (await openEditor(page)).fill('未保存的地址')
  // Tabs of one context share `localStorage`. A change in one fires the `storage` event in the
  // others, which is how the first tab learns of the new user.
  const other = await page.context().newPage()
  await other.goto('/')
  await signOut(other)
  await fillSignIn(other, 'provider')

  await expect(page).toHaveURL(/tabBar\/home\/home/)
  await barItem(page, '我的').click()
  await expect(shown(page).getByText('马俊杰')).toBeVisible()
  await page.goBack()
  await expect(await openEditor(page)).toHaveValue('原地址')
  // The first user's unsaved address was not sent under the second user's login.
  expect(sent(server, 'modify')).toEqual([])
})

test('the pages before the sign-in send no expired token, and show a refusal', async ({
  page,
  server,
}) => {
  await expireWithDraft(page, server)
  await button(page, '忘记密码').click()
  await shown(page).getByPlaceholder('请输入用户名').fill('expired')
  await shown(page).getByPlaceholder('请输入手机号').fill('13800010006')
  await expect(page.getByText('登录失效，请重新登录！')).toHaveCount(0)
  // The same text as for an expired login, but here the user isn't signed in. It has to appear as
  // an ordinary message and leave the form filled, because the next click sends it again.
  server.fail('QW_API_LOGIN_GETCODE', { code: 500, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '获取验证码').click()
  await says(page, '登录失效，请重新登录！')
  await button(page, '获取验证码').click()
  await expect(page).toHaveTitle('验证成功')
  const codes = server.requests.filter(({ key }) => key === 'QW_API_LOGIN_GETCODE')
  // One entry for the refused request and one for the repeated one, both without the header.
  expect(codes.map(({ headers }) => headers.authorization)).toEqual([undefined, undefined])
})

test('an expired login is not shown as a dialog over the sign-in page', async ({
  page,
  server,
}) => {
  const expired = { code: 500, msg: '登录失效，请重新登录！' }
  // No count is given, so whichever of these requests a page sends, and however often, it is
  // refused.
  server.fail('QW_API_INC_validateIsCloseInc', expired)
  server.fail('QW_API_INC_CLOSE_PAGE', expired)
  server.fail('QW_API_INC_CANCEL_CAUSE', expired)
  for (const name of ['close', 'cancel']) {
    const path = `pages/module/workorder/sDetailPop/${name}`
    await startAt(page, 'engineer', path, { id: { incidentId: '1' } })
    await says(page, expired.msg)
    await expect(page).toHaveURL(/login\/login/)
    await expect(page.getByRole('alertdialog')).toHaveCount(0)
  }
})
