/*
 * Follows forms that were rejected or skipped from their lists to resubmission, and checks the
 * stored result in the server's world. Failures are injected around the submissions to show when
 * input is kept and when an outdated list entry is refused. The remaining tests cover what each
 * status lets the user do and the warning before an unfinished upload is lost.
 */
import { expect, openPage, sent, signIn, startAt, test } from '../support/app'
import {
  addPhoto,
  answer,
  asks,
  button,
  choose,
  pickPhoto,
  row,
  says,
  shown,
} from '../support/screen'

test('a rejected attachment is replaced and resubmitted', async ({ page, server }) => {
  await signIn(page)
  await page.getByText(/^异常/).click()
  // The locator is evaluated again after the submission, when it must match no article on the
  // reloaded home page.
  const exception = shown(page).getByRole('article').filter({ hasText: 'GD2600033' })
  await exception.getByRole('button', { name: '去处理' }).click()
  await expect(page.getByRole('button', { name: '设备铭牌' })).toHaveClass(/rejected/)
  await expect(page.getByRole('button', { name: '修复后的设备' })).not.toHaveClass(/rejected/)

  await button(page, '删除').first().click()
  await addPhoto(page)
  await page.getByLabel('处理说明').fill('')
  // Scrolls away from the empty field first, so the viewport check below proves that the refused
  // submission brought it fully back into view.
  await button(page, '查看工单').scrollIntoViewIfNeeded()
  await button(page, '确认提交').click()
  await says(page, '请输入 处理说明')
  await expect(shown(page).locator('[data-field]', { hasText: '处理说明' })).toBeInViewport({
    ratio: 1,
  })
  await page.getByLabel('处理说明').fill('已补拍铭牌')

  // Neither a refusal nor a lost answer loses the form.
  server.fail('reFillConfirm', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '确认提交').click()
  await says(page, '系统繁忙')
  server.fail('reFillConfirm', 'drop')
  await button(page, '确认提交').click()
  await says(page, '加载失败')
  server.heal('reFillConfirm')
  await button(page, '确认提交').click()
  await expect(page).toHaveURL(/home\/home/)
  await expect(exception).toHaveCount(0)

  const task = server.world.formTasks.find(({ id }) => id === '8001')
  // The attachment field stores file ids joined by commas. The kept photo comes first and the
  // replacement second, and the array match allows no third file.
  const ids = task?.record.values.get('现场照片')?.value.split(',') ?? []
  expect(task?.status).toBe(1)
  expect(task?.record.values.get('处理说明')?.value).toBe('已补拍铭牌')
  expect(ids.map((id) => server.world.files.find(id))).toMatchObject([
    { name: '修复后的设备' },
    { name: 'IMG_1', link: { incidentId: '30033', moduleName: 'ACT' } },
  ])
})

test('a skipped form is supplied', async ({ page, server }) => {
  await startAt(page, 'applicant', 'pages/tabBar/other/daiTijiaoImg')
  await button(page, '立即处理').click()
  // The unit is typed along with the number, but the request checked below carries the plain value
  // 12.
  await page.getByLabel('巡检设备数量').fill('12台')
  await button(page, '确认提交').click()
  await says(page, '请选择 巡检结论')
  await choose(page, '巡检结论', '全部正常')
  // The reloaded task shows the submission, so the page closes without the answer.
  server.fail('complementSkipFrom', 'lose')
  server.fail('selectIncFormSkipTaskPage', { late: 1500 })
  await button(page, '确认提交').click()
  // The list still offers the form until it has reloaded.
  await button(page, '立即处理').click()
  await says(page, '工单已更新，请核对后再操作')
  await expect(shown(page).getByText('暂无数据')).toBeVisible()

  // An empty object matches whatever a field holds, so the last two entries merely require that
  // the form sends four fields.
  expect(sent(server, 'complementSkipFrom')[0]).toMatchObject({
    id: '8014',
    incidentCode: 'GD2600183',
    formTaskFields: [{ fieldValue: '12' }, { selectValueName: '全部正常' }, {}, {}],
  })
  expect(server.world.incidents.find('30183').exceptions).toEqual([])
})

test('the rejection list opens each task as its status allows', async ({ page }) => {
  await startAt(page, 'applicant', 'pages/tabBar/other/fu-jian-bo-hui/rejectPendingTabPage')
  await button(page, '立即处理').click()
  // A pending task opens the upload, while the one behind 查看 shows the rejection without a submit
  // button.
  await expect(page.getByText('重新上传')).toBeVisible()
  await button(page, '取消').click()

  await button(page, '查看').click()
  await expect(page.getByText('当前表单信息被驳回，请重新填写审核')).toBeVisible()
  await expect(button(page, '确认提交')).toHaveCount(0)
  await page.goBack()

  await page.getByRole('tab', { name: '已处理记录' }).click()
  await shown(page).getByText('GD2600181').click()
  // The steps are listed newest first: a rejection, the resubmission, then the approval.
  await expect(shown(page).getByRole('listitem')).toHaveText([
    /\[林晓燕\] 审核通过/,
    /\[唐文博\] 重新提交/,
    /\[林晓燕\] 驳回/,
  ])
  await button(page, '查看工单').click()
  await expect(page).toHaveURL(/project-detail.*30181/)
})

test("the order's arrow asks before it drops an upload of a page below", async ({
  page,
  server,
}) => {
  await signIn(page, 'applicant')
  await openPage(page, 'pages/tabBar/other/fu-jian-bo-hui/rejectPendingTabPage')
  await button(page, '立即处理').click()
  // The dropped upload leaves the photo waiting with a retry button, which is the unfinished state
  // that the warning depends on.
  server.fail('oss', 'drop')
  await pickPhoto(page)
  await expect(row(page, '重试')).toBeVisible()
  await button(page, '查看工单').click()
  await expect(page).toHaveURL(/project-detail/)
  // The arrow leads from the order to the home page instead of one page back, which would discard
  // the form beneath. Cancelling keeps that form, and the browser's own back step then reaches it
  // with the photo still waiting.
  await button(page, '返回').click()
  await asks(page, '有文件尚未上传完成')
  await answer(page, '取消')
  await page.goBack()
  await expect(row(page, '重试')).toBeVisible()
  await button(page, '查看工单').click()
  await button(page, '返回').click()
  await answer(page)
  await expect(page).toHaveURL(/home\/home/)
})
