/*
 * Exercises the choice of service skills, from the list of selected ones through the chooser's
 * tabs to the submitted result. The tests combine page assertions with the skills and requests
 * recorded by the server. They cover answers arriving out of order, a failed load, an expired
 * login, and a mode that hands the choice back without saving it.
 */
import type { Page } from '@playwright/test'
import { expect, fillSignIn, openPage, sent, startAt, test } from '../support/app'
import { answer, button, says, shown } from '../support/screen'

const chooser = 'pages/module/my/productLine/productLine'
const tile = (page: Page, block: string, name: string) =>
  page.getByRole('region', { name: block }).getByRole('button', { name })

test('skills are removed, chosen across tabs and submitted', async ({ page, server }) => {
  const rows = shown(page).getByRole('article')
  await startAt(page, 'provider', 'pages/module/my/productLine/selectedLine')
  await button(page, '删除云印').click()
  await answer(page)
  await button(page, '去选择~').click()
  await expect(shown(page)).toContainText('该技能下暂无品牌')
  await tile(page, '打印机', '墨川').click()
  await tile(page, '复印机', '云印').click()

  // The answer for the first tab arrives after that for the second.
  server.fail('QW_SP_get_productBrand', { late: 600 }, 1)
  // Waiting for the delayed answer before going on ensures that it has arrived while the second
  // tab is open. If it replaced that tab's brands, the next tile would not be found. The wait is
  // registered before the clicks so that the response cannot slip past.
  const late = page.waitForResponse((response) =>
    /parentId=2/.test(response.request().postData() ?? ''),
  )
  await page.getByRole('tab', { name: '电脑终端' }).click()
  await page.getByRole('tab', { name: '服务器' }).click()
  await late
  await tile(page, '存储阵列', '磐石').click()

  await button(page, '查看明细').click()
  await button(page, '删除办公设备/打印机/墨川').click()
  await button(page, '关闭').click()
  // Three tiles were chosen and one was removed in the details, which leaves two.
  await expect(shown(page)).toContainText('已选择 2 个服务项')

  server.fail('QW_SP_add_user_productBrand', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '提交').click()
  await says(page, '系统繁忙')
  await button(page, '提交').click()
  await expect(rows).toHaveText([/云印办公设备\/复印机/, /磐石服务器\/存储阵列/])
})

test('a failed load cannot wipe the skills', async ({ page, server }) => {
  // Copies the list, so a later change to the server's own array cannot alter the expected value.
  const before = [...server.world.skills.get('engineer')!]
  server.fail('QW_SP_get_productLine', { code: 500, msg: '系统繁忙' }, 1)
  await startAt(page, 'engineer', chooser)
  await expect(button(page, '重试')).toBeVisible()
  // With the load failed, this click must not submit an empty selection. The count appears
  // afterwards without a save request, and the next click saves the same skills as before.
  await button(page, '提交').click()
  await expect(shown(page)).toContainText(`已选择 ${before.length} 个服务项`)
  expect(sent(server, 'QW_SP_add_user_productBrand')).toEqual([])

  await button(page, '提交').click()
  await says(page, '更新成功')
  expect(server.world.skills.get('engineer')).toEqual(before)
})

test('an unsaved choice outlives an expired login, but not leaving the page', async ({
  page,
  server,
}) => {
  const brand = tile(page, '打印机', '华彩')
  await startAt(page, 'engineer', chooser)
  await brand.click()
  server.world.accounts.sessions.clear()
  await button(page, '提交').click()
  await fillSignIn(page)
  await openPage(page, chooser)
  await expect(brand).toHaveAttribute('aria-pressed', 'true')

  await button(page, '返回').click()
  await expect(page).toHaveURL(/home\/home/)
  await openPage(page, chooser)
  await expect(brand).toHaveAttribute('aria-pressed', 'false')
})

test('in hand-back mode the chooser starts from the cache and saves nothing', async ({
  page,
  server,
}) => {
  const start = [{ name: '办公设备/打印机/锐图', id: '1/11/113', thirdId: '113', secondIndex: 0 }]
  // The script runs at each document load, before the page's own code. The final null check
  // therefore also relies on no reload after the chooser has cleared the key.
  await page.addInitScript(
    (text) => localStorage.setItem('productLine', text),
    JSON.stringify(start),
  )
  await startAt(page, 'engineer', chooser, { register: 1 })
  await expect(page.getByRole('button', { pressed: true })).toHaveText('锐图')
  await button(page, '提交').click()
  await expect(page).not.toHaveURL(/productLine/)
  expect(await page.evaluate(() => localStorage.getItem('productLine'))).toBeNull()
  expect(sent(server, 'QW_SP_add_user_productBrand')).toEqual([])
})
