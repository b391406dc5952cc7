import type { Page } from '@playwright/test'
import type { Backend } from '../../backend/server'
import { expect, fillSignIn, openPage, signInByForm, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { answer, barItem, button, says, shown } from '../support/screen'

test('an expired login opens the sign-in page once, whenever its other answers arrive', async ({
  page,
  server,
}) => {
  const paths = ['userInfo', 'getReceivingRange', 'getAmountCount']
  const releases = await Promise.all(paths.map((path) => holdBack(page, path)))
  async function deliver(index: number) {
    const response = page.waitForResponse(`**/${paths[index]}`)
    releases[index]?.()
    expect(await (await response).text()).toContain('登录失效')
    // Leaves time for a second relaunch, which must not happen.
    await page.waitForTimeout(500)
  }
  await startAt(page, 'engineer', 'pages/tabBar/my/my')
  server.world.accounts.sessions.clear()

  await deliver(0)
  await says(page, '登录失效，请重新登录！')
  const password = shown(page).getByPlaceholder('请输入密码')
  await password.fill('engin')
  await deliver(1)
  await expect(password).toHaveValue('engin')

  await button(page, '忘记密码').click()
  const mobile = shown(page).getByPlaceholder('请输入手机号')
  await mobile.fill('138')
  await deliver(2)
  await expect(mobile).toHaveValue('138')
})

const stored = (page: Page) => page.evaluate(() => ({ ...localStorage }))

/** The address editor's draft has the same key for every user. */
async function openEditor(page: Page) {
  await openPage(page, 'pages/module/my/info/address', { id: { itCode: '', address: '原地址' } })
  return shown(page).getByRole('textbox')
}

/** Leaves a draft and a cached exam area of "engineer" behind. The app must not reload after it. */
async function expireWithDraft(page: Page, server: Backend) {
  await signInByForm(page, 'engineer')
  await expect.poll(() => stored(page)).toHaveProperty('baoMingAreaId')
  await (await openEditor(page)).fill('未保存的地址')
  server.world.accounts.sessions.clear()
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
  server.fail('getServerArea', 'stall')
  await fillSignIn(page, 'provider')
  const kept = await stored(page)
  expect(kept).not.toHaveProperty('baoMingAreaId')
  expect(JSON.stringify(kept)).toContain('马俊杰')
  expect(JSON.stringify(kept)).not.toMatch(/engineer|陈志远/)
  await expect(await openEditor(page)).toHaveValue('原地址')
})

test('a sign-out clears the drafts and the exam area, and keeps the user name', async ({
  page,
  server,
}) => {
  await expireWithDraft(page, server)
  await fillSignIn(page, 'engineer')
  await barItem(page, '我的').click()
  await button(page, '退出登录').click()
  await answer(page)
  await expect(page.getByPlaceholder('请输入用户名')).toHaveValue('engineer')
  expect(await stored(page)).not.toHaveProperty('baoMingAreaId')
  await fillSignIn(page, 'engineer')
  await expect(await openEditor(page)).toHaveValue('原地址')
})
