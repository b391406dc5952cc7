/*
 * Drives the progress-report pages of a work order and the public fault form through a real page
 * against the simulated server. Each test taps through a form, has the server refuse a request
 * once with server.fail, and checks that the same input can be sent again. Results are read both
 * from the screen and from the server: sent gives the recorded request bodies, server.world the
 * stored data. server.fail must be called before the tap it is meant for.
 */
import { expect, fillSignIn, openPage, sent, startAt, test } from '../support/app'
import { addPhoto, button, says, shown } from '../support/screen'

const folder = 'pages/module/workorder/progress-hui-Bao-Page'
const progressPage = `${folder}/gongDan-hui-Bao-Page`
/**
 * Has no isShowAddBtn. The first test adds that flag for its first visit, and the later visit
 * without it shows no button for a new log.
 */
const param = { incidentId: '30152', projectId: '2105', isBack: 0 }
const refusal = { code: 500, msg: '系统繁忙' }

test('a refused daily log keeps its input, and an accepted one leads back to the order', async ({
  page,
  server,
}) => {
  await startAt(page, 'onsite', 'pages/module/workorder/detail', { id: { id: '30152' } })
  await expect(button(page, '流程轨迹')).toBeVisible()
  await openPage(page, progressPage, { param: { ...param, isShowAddBtn: true } })
  await expect(shown(page)).toContainText('项目名称：云帆连锁门店改造工程')
  await button(page, '新增日志').click()
  await page.getByLabel('当日进度').fill('联调完成')
  await page.getByLabel('明日计划').fill('验收')
  await page.getByLabel('安全检查').fill('正常')
  await addPhoto(page)
  // Both 进度正常 and 有延期风险 submit the log. This tap comes before any receiver is chosen, so it must
  // end in the message and send nothing; the two bodies expected below leave no room for a third.
  await button(page, '进度正常').click()
  await says(page, '请选择接收人')

  await button(page, '添加接收人').click()
  for (const name of ['林晓燕', '王宏', '刘敏']) await page.getByRole('checkbox', { name }).click()
  await button(page, '确认').click()
  await button(page, '移除刘敏').click()

  server.fail('addRecord', refusal, 1)
  await button(page, '有延期风险').click()
  await says(page, refusal.msg)
  await expect(page.getByLabel('当日进度')).toHaveValue('联调完成')
  // No field is filled in again between the two taps, so the second request can only succeed with
  // the input that the refusal left in place.
  await button(page, '有延期风险').click()
  await expect(page).toHaveURL(/workorder\/detail/)
  // 林晓燕 is ticked first, yet 王宏 leads in the request and in the expanded report, so the order is
  // not that of the taps. 刘敏 was removed and must be missing.
  const body = { receivers: 'wanghong,coordinator', state: '1', constructionPersonCount: '1' }
  expect(sent(server, 'addRecord')).toMatchObject([body, body])

  await openPage(page, progressPage, { param })
  const newest = shown(page).getByRole('article').first()
  await expect(newest).toContainText('当日进度：联调完成')
  // The receivers appear only after 展开更多, which is why their absence is checked first.
  await expect(newest).not.toContainText('接收人')
  await newest.getByText('展开更多').click()
  await expect(newest).toContainText('接收人：王宏、林晓燕')
  await expect(newest.getByAltText('IMG_1')).toBeVisible()
  await expect(button(page, '新增日志')).toHaveCount(0)
})

test('an answer to a reply outlives a refusal and an expired login', async ({ page, server }) => {
  await startAt(page, 'onsite', progressPage, { param })
  const reply = shown(page).locator('.reply', { hasText: '林晓燕' })
  await expect(shown(page).locator('.van-badge--dot')).toHaveCount(1)
  await reply.getByRole('button', { name: '回复' }).click()
  // Both the reply and the dialog have a button named 回复, hence the search within the dialog. A
  // locator is resolved at each use, so this one still works after the sign-in and the new page
  // load.
  const send = page.getByRole('dialog').getByRole('button', { name: '回复' })
  await send.click()
  await says(page, '请输入回复内容')
  await page.getByPlaceholder('回复 林晓燕:').fill('可以')
  server.fail('addRecordReply', refusal, 1)
  await send.click()
  await says(page, refusal.msg)

  server.fail('addRecordReply', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await send.click()
  await fillSignIn(page, 'onsite')
  await openPage(page, progressPage, { param })
  await reply.getByRole('button', { name: '回复' }).click()
  // Sent without typing anything, so the text must come from the draft kept through the expired
  // login.
  await send.click()
  await expect(reply).toContainText('我 回复：可以')
  await expect(send).toBeHidden()
  await reply.getByRole('button', { name: '回复' }).click()
  // Once the answer is accepted its draft has to end; otherwise 可以 would stand here again.
  await expect(page.getByPlaceholder('回复 林晓燕:')).toHaveValue('')
  await page.goBack()

  await page.getByRole('tab', { name: '流程进度' }).click()
  // The estimated times run up to 关单, while the actual ones must not list a step that has not
  // happened yet.
  await expect(shown(page).locator('.card', { hasText: '预估时间' })).toContainText('关单')
  await expect(shown(page).locator('.card', { hasText: '实际时间' })).not.toContainText('关单')
})

test('a report link asks for the sign-in, then takes a reply', async ({ page, server }) => {
  await openPage(page, `${folder}/qiwei-reply`, { recordId: '9004' })
  await page.getByPlaceholder('请输入用户名').fill('supervisor')
  await page.getByPlaceholder('请输入密码').fill('supervisor')
  await page.getByRole('checkbox').check()
  // Until the sign-in is done, the page must not have requested the report.
  expect(sent(server, 'getRecord')).toEqual([])
  await button(page, '登录').click()
  await expect(shown(page)).toContainText('异常反馈：吊顶内有消防管道')

  await page.getByPlaceholder('请回复').fill('同意移位')
  server.fail('addRecordReplyThird', refusal, 1)
  await button(page, '回复').click()
  await says(page, refusal.msg)
  await button(page, '回复').click()
  await says(page, '回复成功')
  // This is the server's own object, not a copy from a response, so the assignment to its incident
  // below changes what the page receives after the reload.
  const report = server.world.progressReports.find(({ id }) => id === '9004')!
  expect(report.replies).toMatchObject([{ user: 'supervisor', text: '同意移位' }])

  report.incident.state = 'closed'
  await page.reload()
  await expect(shown(page)).toContainText('接收人：林晓燕、何国强')
  await expect(page.getByPlaceholder('请回复')).toHaveCount(0)
})

test('anybody can report a fault without signing in', async ({ page, server }) => {
  await openPage(page, 'pages/guZhangRepair/guZhangRepair')
  await page.getByLabel('办公室/教室').fill('301 教室')
  await page.getByLabel('报修人姓名').fill('王老师')
  await page.getByLabel('报修人电话').fill('13012345678')
  await page.getByLabel('故障描述').fill('投影机不亮')
  const date = page.getByPlaceholder('请选择日期')
  await date.fill('2099-12-31 08:30')
  await date.click()
  // The typed 08:30 does not survive the picker: confirming it keeps the day and sets the time to
  // 00:00:00, which is also what the server must receive.
  await button(page, '确定').click()
  await expect(date).toHaveValue('2099-12-31 00:00:00')

  server.fail('troubleRepair', refusal, 1)
  await button(page, '提交').click()
  await says(page, refusal.msg)
  await button(page, '提交').click()
  await says(page, '提交成功')
  // An exact comparison with one entry, so the refused first attempt must not have stored a report
  // as well.
  expect(server.world.faultRepairs).toEqual([
    {
      address: '301 教室',
      userName: '王老师',
      mobile: '13012345678',
      outline: '投影机不亮',
      repairTime: '2099-12-31 00:00:00',
    },
  ])
  await expect(page.getByLabel('故障描述')).toHaveValue('')
  // The pattern covers the old value and an empty field. After the reset the field must hold some
  // other date.
  await expect(date).not.toHaveValue(/^2099|^$/)
})
