/*
 * Covers boards, their columns, tasks and sub-tasks, from creation to the archive. The tests act
 * through the page and then compare the requests logged by the backend, or its stored objects,
 * with what the user was shown. Several share one seeded inspection task and its second sub-task.
 * Refused, late and lost answers show which input a page must keep and which requests it must not
 * send.
 */
import type { Page } from '@playwright/test'
import { expect, fillSignIn, openPage, sent, startAt, test } from '../support/app'
import { addPhoto, answer, asks, button, choose, pullDown, says, shown } from '../support/screen'
import { boardPage, column, rowMenu, tab, tap, taskCenter, teamBoard } from './support'

const taskPage = 'pages/module/task/task'
const inspection = { id: '102', kanbanId: '12', boardType: 'team' }
const sheet = (page: Page, name: string) => shown(page).getByRole('dialog', { name, exact: true })

async function slideToHalf(page: Page) {
  // A click lands in the middle of the slider, which sets it to 50. The last slider is taken
  // because an opened sub-task slider follows the one of the task itself.
  await shown(page).locator('.van-slider').last().click()
  await button(page, '确认进度').click()
}

test('a board gets a column, a task, a sub-task and a message, and the task is archived', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', taskCenter)
  await tab(page, '团队看板')
  await button(page, '添加看板或团队').click()
  // The percent sign and the ampersand have a meaning of their own in an address. The heading
  // checked below shows that the name reaches the board's page unharmed.
  await page.getByPlaceholder('看板名称').fill('100% & 交付')
  await button(page, '添加').click()
  await says(page, '请选择看板类型')
  await choose(page, '看板类型', '城东服务站')
  await button(page, '添加').click()
  await tap(page, '100% & 交付 (0)')
  await expect(shown(page).getByRole('heading', { level: 1 })).toHaveText('100% & 交付')

  await tap(page, '添加分类')
  await page.getByPlaceholder('分类名称').fill('待办')
  await button(page, '确认名称').click()
  await tap(page, '添加任务')
  // Matching against an array also fixes its length: one request, and the first column of an empty
  // board gets sort 1.
  expect(sent(server, 'QW_API_TaskCenter_classify_add')).toMatchObject([{ sort: '1' }])

  await page.getByPlaceholder('任务标题').fill('更换交换机')
  await page.getByPlaceholder('请填写任务描述').fill('周末停机窗口')
  await tap(page, '协同')
  await shown(page).getByText('协同人', { exact: true }).click()
  await page.getByRole('checkbox', { name: '赵磊' }).click()
  // Choices made under different tabs add up, and going back must show the earlier tick. The
  // request checked below lists both persons in the order in which they were picked.
  await tab(page, '全部')
  await page.getByRole('checkbox', { name: '何国强' }).click()
  await tab(page, '团队')
  await expect(page.getByRole('checkbox', { name: '赵磊' })).toBeChecked()
  await button(page, '确定').click()

  // Years are counted from today, so the test doesn't age. Last year gives an end before the
  // start, which is refused and closes the sheet; next year is accepted.
  await button(page, '选择日期').click()
  await sheet(page, '选择日期')
    .getByText(`${new Date().getFullYear() - 1}年`)
    .click()
  await sheet(page, '选择日期').getByText('确定').click()
  await says(page, '结束时间要晚于开始时间哦~')
  await expect(sheet(page, '选择日期')).toBeHidden()
  await button(page, '选择日期').click()
  await sheet(page, '选择日期')
    .getByText(`${new Date().getFullYear() + 1}年`)
    .click()
  await sheet(page, '选择日期').getByText('确定').click()
  await button(page, '提交任务').click()

  await column(page, '待办').getByText('更换交换机').click()
  expect(sent(server, 'QW_API_TaskCenter_taskAdd')).toMatchObject([
    {
      responsiblePerson: 'engineer',
      synergyPerson: 'zhaolei,supervisor',
      synergyPersonName: '赵磊,何国强',
    },
  ])
  await slideToHalf(page)
  await expect(shown(page).getByRole('region', { name: '进度' })).toContainText('50%')
  await button(page, '添加任务').click()
  await page.getByPlaceholder('子任务标题').fill('备份配置')
  await button(page, '添加').click()
  await says(page, '添加成功')
  await page.getByPlaceholder('请输入留言').fill('已通知客户')
  await button(page, '我要留言').click()
  await expect(shown(page).getByText('已通知客户')).toBeVisible()

  await tap(page, '1 备份配置')
  // The sub-task shows the helpers of its task, although none were chosen for it.
  await expect(shown(page).getByText('赵磊,何国强')).toBeVisible()
  await button(page, '提交任务').click()
  await says(page, '请输入子任务描述')
  await shown(page).getByLabel('子任务描述').fill('导出到 U 盘')
  await addPhoto(page)
  await button(page, '提交任务').click()
  await expect(button(page, '提交任务')).toBeDisabled()
  await says(page, '操作成功')
  await button(page, '返回').click()

  await button(page, '更多').click()
  await page.getByRole('menuitem', { name: '归档' }).click()
  await asks(page, '是否确认归档此任务？')
  await answer(page)
  await expect(column(page, '待办')).toContainText('没有更多数据了')
  await expect(column(page, '待办')).not.toContainText('更换交换机')

  // The archive opens with a hint in place of a list. The finger then moves from 500 to 700, and
  // the one archived task appears.
  await button(page, '历史').click()
  await shown(page).getByText('搜索或下拉即可加载').click()
  await pullDown(page, 500)
  await expect(shown(page).getByText('归档任务列表 (1)')).toBeVisible()
  await tab(page, '团队看板')
  await expect(shown(page).getByText('归档任务列表 (1)')).toBeVisible()
  // The entry has to carry the column, the title, the number of sub-tasks and the progress set
  // earlier.
  await tap(page, /待办.*更换交换机.*1个子任务项.*50%/)
  await expect(shown(page).getByText('已通知客户')).toBeVisible()
  await tap(page, '1 备份配置')
  await expect(shown(page).getByText('导出到 U 盘')).toBeVisible()
  await expect(shown(page).getByRole('button', { name: /^IMG_1/ })).toBeVisible()
  // An archived sub-task can be read but not edited, so no text field may be left.
  await expect(shown(page).getByRole('textbox')).toHaveCount(0)
})

test('renaming one column leaves the others alone, and a long column keeps its place', async ({
  page,
  server,
}) => {
  const modify = 'QW_API_TaskCenter_classify_modify'
  await startAt(page, 'engineer', boardPage, teamBoard)
  await column(page, '待巡检').getByText('唯亭网点').scrollIntoViewIfNeeded()
  await expect(column(page, '待巡检').getByText('网点打印机巡检')).toHaveCount(12)
  await column(page, '待巡检').getByText('娄葑网点').click()
  // The wait is set up before the click, or a quick answer could be missed. The position is
  // checked after the reload has finished, since the old list would still be in place before that.
  const reloaded = page.waitForResponse(/getTaskByClassifyId/)
  await button(page, '返回').click()
  await (await reloaded).finished()
  await expect(column(page, '待巡检').getByText('娄葑网点')).toBeInViewport()

  server.fail(modify, { code: 500, msg: '名称重复' }, 1)
  await rowMenu(page, '待巡检', '编辑')
  await page.getByPlaceholder('分类名称').fill('未开始')
  await button(page, '确认名称').click()
  await says(page, '名称重复')

  // Confirming this column's name unchanged must send nothing; the list of requests at the end has
  // no entry for it.
  await rowMenu(page, '进行中', '编辑')
  await column(page, '进行中').getByLabel('确认名称').click()
  await button(page, '待回访的操作').click()
  await expect(page.getByRole('menuitem')).toHaveText(['编辑', '归档'])
  await page.getByRole('menuitem', { name: '归档' }).click()
  await answer(page)
  await says(page, '操作成功')

  // The refused name is still in its field, so confirming again is enough. The column is still
  // found by its old name because the rename hasn't happened yet.
  await column(page, '待巡检').getByLabel('确认名称').click()
  await expect(shown(page).getByRole('heading', { level: 2 })).toHaveText([
    '未开始 12',
    '进行中 2',
    '待回访 0',
  ])
  // Three requests in order: the refused rename, the archiving of 待回访 as type 2 with an empty
  // name, and the repeated rename.
  expect(sent(server, modify)).toEqual([
    { id: '22', type: '0', name: '未开始' },
    { id: '24', type: '2', name: '' },
    { id: '22', type: '0', name: '未开始' },
  ])
})

test('a task whose detail failed cannot be overwritten; once loaded, a save keeps the rest', async ({
  page,
  server,
}) => {
  // This is the backend's own object, which the save below changes. The copy beside it keeps the
  // state from before.
  const task = server.world.tasks.tasks.find(({ id }) => id === inspection.id)
  const before = structuredClone(task)
  server.fail('QW_API_TaskCenter_taskDetail', { code: 403, msg: '暂时无法查看' }, 1)
  await startAt(page, 'engineer', taskPage, inspection)
  await says(page, '暂时无法查看')
  // Without a loaded detail there is nothing valid to save, so neither the save button nor a
  // slider may be offered.
  await expect(button(page, '提交任务')).toHaveCount(0)
  await expect(shown(page).getByRole('slider')).toHaveCount(0)

  await button(page, '重试').click()
  await expect(shown(page).getByRole('region', { name: '进度' })).toContainText('36%')
  // The button for the progress stays away as long as the slider hasn't been moved from its 36%.
  await expect(button(page, '确认进度')).toHaveCount(0)
  await shown(page).getByLabel('任务标题').fill('启明年度巡检')
  await shown(page).getByText('处理人', { exact: true }).click()
  await page.getByRole('radio', { name: '孙倩' }).click()
  await button(page, '确定').click()
  await button(page, '提交任务').click()
  await says(page, '操作成功')
  // Comparing the whole object catches a save that drops or empties a field the user didn't touch.
  expect(task).toEqual({
    ...before,
    title: '启明年度巡检',
    responsiblePerson: 'sunqian',
    responsiblePersonName: '孙倩',
  })
})

test('an answer without users does not end the list of persons', async ({ page }) => {
  // The answer reports success but holds a number where the users should be. It is given once, so
  // the retry gets the real list.
  await page.route('**/getTaskTeamUser', (route) => route.fulfill({ json: { code: 0, data: 1 } }), {
    times: 1,
  })
  await startAt(page, 'engineer', taskPage, inspection)
  await shown(page).getByText('处理人', { exact: true }).click()
  await button(page, '重试').click()
  await expect(page.getByRole('radio', { name: '孙倩' })).toBeVisible()
})

test('a sub-task gets a progress, which stays on its slider after a refusal, and is renamed and deleted', async ({
  page,
  server,
}) => {
  const status = 'QW_API_TaskCenter_taskStatus'
  await startAt(page, 'engineer', taskPage, inspection)
  const row = shown(page).getByRole('listitem').nth(1)
  const edit = () => row.getByText('更新进度').click()

  // Confirming without moving the slider sends nothing: the two requests expected below are the
  // refused one and its repetition.
  await edit()
  await button(page, '确认进度').click()
  server.fail(status, { code: 500, msg: '进度已锁定' }, 1)
  await edit()
  await slideToHalf(page)
  await says(page, '进度已锁定')
  // The slider keeps the refused 50 and doesn't jump back, so one more click on the button repeats
  // the request.
  await expect(row.getByRole('slider')).toHaveText('50')
  await button(page, '确认进度').click()
  await expect(row).toContainText('50.00%')
  await expect
    .poll(() => sent(server, status))
    .toEqual(Array(2).fill({ taskType: '1', updateType: '1', id: '202', value: '50' }))

  await rowMenu(page, 'UPS 放电测试', '编辑')
  await page.getByPlaceholder('子任务标题').fill('UPS 电池检测')
  await button(page, '确认名称').click()
  await rowMenu(page, 'UPS 电池检测', '删除')
  await answer(page)
  // The third sub-task moves up and is now numbered 2.
  await expect(shown(page).getByRole('listitem')).toHaveText([/1检查硬盘/, /2编写巡检报告/])
})

test('a save sends the chosen progress too, and the page stays open for what it does not send', async ({
  page,
  server,
}) => {
  const status = 'QW_API_TaskCenter_taskStatus'
  const saves = () => sent(server, 'QW_API_TaskCenter_taskDetail_modify').length
  await startAt(page, 'engineer', taskPage, inspection)
  const ring = shown(page).getByRole('region', { name: '进度' })
  // The slider is moved but not confirmed, so it's up to the save to send the progress.
  await ring.locator('.van-slider').click()
  const message = page.getByPlaceholder('请输入留言')
  await message.fill('已通知客户')
  server.fail(status, { code: 500, msg: '进度已锁定' }, 1)
  await button(page, '提交任务').click()
  await says(page, '进度已锁定')
  // The progress goes first. As it was refused, the other fields must not have been sent.
  expect(saves()).toBe(0)

  await button(page, '提交任务').click()
  // The save succeeds, but the typed message isn't part of it. Closing the page would lose that
  // text, so the page stays and says so.
  await says(page, '操作成功，但留言尚未提交')
  await expect(ring).toContainText('50%')
  // Task type 0 stands for the task itself; a sub-task is sent with 1.
  expect([sent(server, status).at(-1), saves()]).toEqual([
    { taskType: '0', updateType: '1', id: inspection.id, value: '50' },
    1,
  ])
  await button(page, '我要留言').click()
  await expect(message).toHaveValue('')

  // The same rule for a sub-task: its unconfirmed slider isn't part of the save and keeps the page
  // open.
  const subTask = shown(page).getByRole('listitem').nth(1)
  await subTask.getByText('更新进度').click()
  await subTask.locator('.van-slider').click()
  await button(page, '提交任务').click()
  await says(page, '操作成功，但任务项进度尚未提交')
  await button(page, '确认进度').click()
  await expect(subTask).toContainText('50.00%')
  await button(page, '提交任务').click()
  await expect(page).not.toHaveURL(/task\/task/)
  // The refused progress, its repetition and the sub-task's. The later saves must not send the
  // task's unchanged progress again.
  expect(sent(server, status)).toHaveLength(3)
})

test('a task is saved with its progress, also if its page is left meanwhile', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', boardPage, teamBoard)
  await openPage(page, taskPage, inspection)
  await shown(page).getByLabel('任务标题').fill('启明年度巡检')
  await shown(page).locator('.van-slider').first().click()
  // The progress is sent before the other fields, so its late answer leaves time to go back while
  // the title is still waiting. The title has to be sent although its page is gone.
  server.fail('QW_API_TaskCenter_taskStatus', { late: 1500 }, 1)
  await button(page, '提交任务').click()
  await page.goBack()
  await says(page, '操作成功')
  const task = server.world.tasks.tasks.find(({ id }) => id === inspection.id)
  expect(task).toMatchObject({ title: '启明年度巡检', progress: 50 })
})

test('typed input outlives an expired login, and untouched fields follow the server', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', taskPage, inspection)
  const subTask = shown(page).getByRole('listitem').nth(1)
  await shown(page).getByLabel('任务标题').fill('启明年度巡检')
  await subTask.getByText('更新进度').click()
  await subTask.locator('.van-slider').click()
  await button(page, '添加任务').click()
  await page.getByPlaceholder('子任务标题').fill('清点备件')
  // The login expires while three inputs are unsaved: the title, the sub-task's slider and the new
  // sub-task's name.
  server.fail('QW_API_TaskCenter_taskItem_add', { code: 401, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '添加').click()

  await fillSignIn(page)
  const task = server.world.tasks.tasks.find(({ id }) => id === inspection.id)!
  // Changed directly in the backend, as if by somebody else during the new sign-in. Restoring the
  // whole old form would overwrite this text on saving, which the last assertion rules out.
  task.description = '同事改过的描述'
  await openPage(page, taskPage, inspection)
  await expect(shown(page).getByLabel('任务标题')).toHaveValue('启明年度巡检')
  await expect(subTask.getByRole('slider')).toHaveText('50')
  await button(page, '添加任务').click()
  await expect(page.getByPlaceholder('子任务标题')).toHaveValue('清点备件')

  // The answer is lost, but the reloaded list shows the sub-task.
  server.fail('QW_API_TaskCenter_taskItem_add', 'lose')
  await button(page, '添加').click()
  await says(page, '添加成功')
  await button(page, '提交任务').click()
  await says(page, '操作成功')
  expect(task).toMatchObject({ title: '启明年度巡检', description: '同事改过的描述' })
})

test('a sub-task shows its own name although its answer has a title, and keeps what was saved', async ({
  page,
}) => {
  await page.route('**/getZTaskDetail', async (route) => {
    // The real answer passes through with just its title emptied, so the name shown can't come
    // from that field.
    const json = (await (await route.fetch()).json()) as { data: object }
    await route.fulfill({ json: { ...json, data: { ...json.data, title: null } } })
  })
  await startAt(page, 'engineer', taskPage, inspection)
  await shown(page).getByText('UPS 放电测试').click()
  const name = shown(page).getByLabel('子任务标题')
  await expect(name).toHaveValue('UPS 放电测试')
  await name.fill('UPS 电池检测')
  await shown(page).getByLabel('子任务描述').fill('放电 30 分钟')
  await button(page, '提交任务').click()
  await says(page, '操作成功')
  // The page stays usable after the save. Every answer for the detail still has an empty title, so
  // a reload must not wipe the new name.
  await expect(button(page, '提交任务')).toBeEnabled()
  await expect(name).toHaveValue('UPS 电池检测')
  await button(page, '返回').click()
  await expect(shown(page).getByRole('listitem').nth(1)).toContainText('UPS 电池检测')
})
