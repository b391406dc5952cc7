/*
 * Drives the reply form of an assigned task through the browser, with faults set on the backend to
 * reach the paths that a normal run misses. The tests pair what the page shows with what the
 * backend received or still stores. Faults are set just before the action that should meet them,
 * so the order of lines matters.
 */
import { expect, sent, startAt, test } from '../support/app'
import { addPhoto, answer, button, pickPhoto, row, says, shown } from '../support/screen'
import { tap, taskCenter } from './support'

test('an assigned task is answered with a photo, archived, and found in the archive', async ({
  page,
  server,
}) => {
  const reply = 'QW_API_TaskCenter_ReplyTask'
  await startAt(page, 'engineer', taskCenter)
  await tap(page, '上传工装照片')
  await expect(button(page, '工装示例')).toBeVisible()
  await button(page, '提交').click()
  await says(page, '请输入回执信息')
  await page.getByPlaceholder('点击填写回执').fill('已重新拍摄')
  await addPhoto(page)
  // Leaves the form with a text but no photo, which is what the attachment check below needs.
  await button(page, '删除').click()
  await says(page, '删除图片成功')
  await button(page, '提交').click()
  await says(page, '请上传附件')

  await addPhoto(page)
  server.fail(reply, { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '提交').click()
  await says(page, '系统繁忙')
  await says(page, '提交失败,请稍后重试')
  await button(page, '提交').click()
  await tap(page, /上传工装照片.*已完成/)
  // The last request is the retry. Its file id has to be that of the second photo, as the first
  // one was deleted.
  expect(sent(server, reply).at(-1)).toMatchObject({
    id: '301',
    replyContent: '已重新拍摄',
    sysFileIds: server.world.files.list.at(-1)?.id,
  })

  await button(page, '归档').click()
  await expect(shown(page).getByRole('tab', { name: '我的任务' })).toContainText('3')
  await button(page, '历史').click()
  await expect(shown(page).getByText('归档任务列表 (2)')).toBeVisible()
  await shown(page).getByPlaceholder('搜你所想').fill('工装')
  await button(page, '搜索').click()
  await expect(shown(page).getByText('归档任务列表 (1)')).toBeVisible()
  await tap(page, '上传工装照片')
  await expect(page.getByPlaceholder('点击填写回执')).toHaveValue('已重新拍摄')
  await expect(page.getByPlaceholder('点击填写回执')).not.toBeEditable()
  await expect(shown(page).getByRole('button', { name: /^IMG_1/ })).toBeVisible()
  await expect(shown(page).getByRole('button', { name: /提交|归档|添加照片|删除/ })).toHaveCount(0)

  // The search result must survive the visit to the detail page: still one entry, not the two of
  // the full archive.
  await button(page, '返回').click()
  await expect(shown(page).getByText('归档任务列表 (1)')).toBeVisible()
  await page.goBack()
  await button(page, '返回').click()
  await expect(page).toHaveTitle('青梧云修')
})

test('the back arrow asks about an upload, and a retry cancels the delayed failure text', async ({
  page,
  server,
}) => {
  const reply = 'QW_API_TaskCenter_ReplyTask'
  await startAt(page, 'engineer', 'pages/module/task/jobDetail', { taskDetailId: '301' })
  await page.getByPlaceholder('点击填写回执').fill('已重新拍摄')
  // With the upload refused once, the photo offers a retry and the back arrow asks first.
  // Cancelling keeps the page open.
  server.fail('QW_API_INC_saveFilesByOss', { code: 500, msg: '保存失败' }, 1)
  await pickPhoto(page)
  await expect(row(page, '重试')).toBeVisible()
  await button(page, '返回').click()
  await answer(page, '取消')
  await row(page, '重试').click()
  await expect(shown(page).getByRole('button', { name: /^IMG_1/ })).toBeVisible()

  // Has to come before the refused submit, so that the timer of its delayed failure text runs on
  // the controlled clock.
  await page.clock.install()
  server.fail(reply, { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '提交').click()
  await says(page, '系统繁忙')
  // The second submit gets no answer, so a failure text within the next 1600 ms could come from
  // the first one alone.
  server.fail(reply, 'stall')
  await button(page, '提交').click()
  await page.clock.runFor(1600)
  // Counted once, without retrying: a retrying assertion would also pass after the text had come
  // and gone.
  expect(await page.getByText('提交失败,请稍后重试').count()).toBe(0)
})

test('a file of a reply that may have been stored leaves the form, but not the server', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', 'pages/module/task/jobDetail', { taskDetailId: '301' })
  await page.getByPlaceholder('点击填写回执').fill('已重新拍摄')
  await addPhoto(page)
  // The reply reaches the server but its answer is lost, and the reload that could tell the
  // outcome fails too. The page can't know whether the stored reply refers to the file.
  server.fail('QW_API_TaskCenter_ReplyTask', 'lose', 1)
  server.fail('QW_API_TaskCenter_MymessageDetail', { status: 502 }, 1)
  await button(page, '提交').click()
  await says(page, '加载失败')
  const sentFile = server.world.files.list.at(-1)
  await button(page, '删除').click()

  await addPhoto(page)
  await button(page, '删除').click()
  await says(page, '删除图片成功')
  // The second photo was uploaded after the unclear reply and is deleted for good, which makes the
  // first one the last in the list again.
  expect(server.world.files.list.at(-1)).toBe(sentFile)
})

test('a withdrawn task says so and returns to the task centre', async ({ page, server }) => {
  const answer = { code: 5002, errorCode: 'WK_GONE', msg: '该任务已被撤回' }
  server.fail('QW_API_TaskCenter_MymessageDetail', answer, 1)
  await startAt(page, 'engineer', 'pages/module/task/jobDetail', { taskDetailId: '301' })
  await says(page, '该任务已被撤回')
  await expect(shown(page).getByText('上传工装照片')).toBeVisible()

  // No fault is set for this task. It is gone from the list afterwards, while the first one,
  // withdrawn just in a faked answer, remains.
  await tap(page, '节假日值班报名')
  await says(page, '该任务已被撤回')
  await expect(shown(page).getByText('上传工装照片')).toBeVisible()
  await expect(shown(page).getByText('节假日值班报名')).toHaveCount(0)
})
