/*
 * Exercises teams and boards in the task centre: adding, renaming and deleting them, and changing
 * a team's members. Faults, delays and replaced answers separate what the user entered from what
 * the server has confirmed. The lists may show the confirmed state alone, while a refused or
 * pending input stays in its form.
 */
import { apiPaths } from '../../src/core/request/apiPaths'
import { expect, sent, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { answer, button, choose, says, shown } from '../support/screen'
import { rowMenu, tab, tap, taskCenter } from './support'

test('a team is added, gets and loses members, and is deleted', async ({ page, server }) => {
  await startAt(page, 'engineer', taskCenter)
  await tab(page, '团队看板')
  await tap(page, '我的团队')
  await button(page, '添加看板或团队').click()
  await page.getByPlaceholder('团队名称').fill('夜间值班组')
  await button(page, '添加').click()
  // A new team starts with one member.
  await tap(page, '夜间值班组（1）')

  await button(page, '添加成员').click()
  // This tick doesn't outlast the search that follows: the requests checked at the end name
  // zhaolei alone.
  await page.getByRole('checkbox', { name: '林晓燕' }).click()
  await page.getByPlaceholder('请输入姓名').fill('赵')
  await button(page, '搜索').click()
  await expect(page.getByRole('checkbox', { name: '全选' })).toHaveCount(0)
  await page.getByRole('checkbox', { name: '赵磊' }).click()
  server.fail('QW_API_teamMemberUpdate', { code: 500, msg: '人数已满' }, 1)
  await button(page, '确认').click()
  await says(page, '人数已满')
  // The refusal keeps the tick, so confirming again repeats the same request.
  await expect(page.getByRole('checkbox', { name: '赵磊' })).toBeChecked()
  await button(page, '确认').click()
  await button(page, '删除赵磊').click()
  await answer(page)
  await expect(button(page, '删除赵磊')).toHaveCount(0)
  // Type 0 adds and type 1 removes. The first two entries are the refused request and its
  // repetition.
  expect(sent(server, 'QW_API_teamMemberUpdate')).toMatchObject([
    { userIds: 'zhaolei', type: '0' },
    { userIds: 'zhaolei', type: '0' },
    { userIds: 'zhaolei', type: '1' },
  ])

  await button(page, '返回').click()
  await rowMenu(page, '夜间值班组', '删除')
  await answer(page)
  await expect(button(page, '2 我的团队')).toBeVisible()
})

test('two members can be removed at the same time', async ({ page, server }) => {
  // Without a count the delay holds for both removals, so the second starts while the first is
  // still under way.
  server.fail('QW_API_teamMemberUpdate', { late: 1500 })
  await startAt(page, 'engineer', taskCenter)
  await tab(page, '团队看板')
  await tap(page, '我的团队')
  await tap(page, '城东服务站（4）')
  for (const name of ['删除赵磊', '删除孙倩']) {
    await button(page, name).click()
    await answer(page)
  }
  await expect(button(page, '删除孙倩')).toBeDisabled()
  // Two of the four members remain, so neither answer may bring the other removed member back.
  await expect(shown(page).getByText('姓名：')).toHaveCount(2)
  expect(sent(server, 'QW_API_teamMemberUpdate')).toMatchObject([
    { userIds: 'zhaolei' },
    { userIds: 'sunqian' },
  ])
})

test('a team or board shows a new name only once the server has it', async ({ page, server }) => {
  await startAt(page, 'engineer', taskCenter)
  await tab(page, '团队看板')
  await rowMenu(page, '我的待办', '编辑')
  await page.getByPlaceholder('看板名称').fill('个人计划')
  await button(page, '确认名称').click()
  await expect(button(page, '个人计划 (1)')).toBeVisible()
  await rowMenu(page, '个人计划', '删除')
  await answer(page)
  // The brackets are of two kinds, half-width and full-width, and the text has to match the screen
  // exactly.
  await expect(shown(page).getByText('个人看板(0）')).toBeVisible()

  await tap(page, '我的团队')
  await rowMenu(page, '城东服务站', '编辑')
  await page.getByPlaceholder('团队名称').fill('')
  // A click elsewhere, here on another team's menu, ends the editing and is answered with the
  // complaint about the empty name.
  await button(page, '启明搬迁项目组的操作').click()
  await says(page, '团队名称不能为空')
  await page.getByPlaceholder('团队名称').fill('城西服务站')
  server.fail('QW_API_teamUpdate', { code: 500, msg: '名称已存在' }, 1)
  await button(page, '确认名称').click()
  await says(page, '名称已存在')

  await button(page, '启明搬迁项目组的操作').click()
  await expect(page.getByRole('menuitem')).toHaveText(['编辑'])
  await page.getByRole('menuitem').click()
  await page.getByPlaceholder('团队名称').fill('启明二期')
  // Holding the request back keeps the rename pending, so that the typing below meets a field that
  // must not take it.
  const release = await holdBack(page, apiPaths.QW_API_teamUpdate)
  await button(page, '确认名称').click()
  await page.getByPlaceholder('团队名称').pressSequentially('工程')
  await expect(page.getByPlaceholder('团队名称')).toHaveValue('启明二期')
  release()
  await expect(button(page, '启明二期（4）')).toBeVisible()
  // Neither the empty nor the refused name may have replaced the old one.
  await expect(button(page, '城东服务站（4）')).toBeVisible()
})

test('a new team board keeps its team, and counts as added when the reload shows it', async ({
  page,
}) => {
  // Both entries have the same id, so the id alone can't tell the chosen team from the personal
  // board.
  const options = [
    { id: '1', teamName: '个人看板' },
    { id: '1', teamName: '城东服务站' },
  ]
  await page.route('**/getAddTaskSelect', (route) =>
    route.fulfill({ json: { code: 0, data: options } }),
  )
  await page.route('**/addKanban', async (route) => {
    // The backend does add the board, but the page gets HTML where it expects JSON. The reloaded
    // list, now with three team boards, is what shows the success and closes the form.
    await route.fetch()
    await route.fulfill({ contentType: 'text/html', body: 'Gateway Timeout' })
  })
  await startAt(page, 'engineer', taskCenter)
  await tab(page, '团队看板')
  await button(page, '添加看板或团队').click()
  await page.getByPlaceholder('看板名称').fill('年终盘点')
  await choose(page, '看板类型', '城东服务站')
  await button(page, '添加').click()
  await expect(shown(page).getByText('团队看板(3）')).toBeVisible()
  await expect(page.getByPlaceholder('看板名称')).toBeHidden()
})
