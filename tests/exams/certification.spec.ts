/*
 * Takes the certificate exams and the recruitments that depend on them through the browser,
 * checking scores, tab counts and the way back between pages. The tests adjust certificates in
 * `server.world` to get short papers or low pass marks, and do so before the page loads them. The
 * hand-in tests rely on order: an answer still being saved has to reach the server before the
 * paper is handed in. Faults are set just before the tap that should meet them, and the request
 * log then shows how often something was really sent.
 */
import { paperOf } from '../../backend/areas/exams/questions'
import { apiPaths } from '../../src/core/request/apiPaths'
import { expect, openPage, sent, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { answer, asks, button, row, says, shown, tab } from '../support/screen'
import { next, option, setVisible, shows, tick, write } from './paper'

const folder = 'pages/module/examBaoMing'

test('a certificate is earned, and a refused hand-in is no failed exam', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', 'pages/tabBar/my/my')
  await shown(page).getByText('认证证书').click()
  await expect(tab(page, '已认证(2)')).toBeVisible()
  await row(page, '办公设备维修高级').click()
  // This certificate depends on two others, one held and one still to be earned. The button stays
  // disabled until the exam below is passed, and is checked again at the end.
  await expect(button(page, '去考试')).toBeDisabled()
  await button(page, '已认证').click()
  await shows(page, '上门服务安全')
  await button(page, '返回').click()
  await button(page, '去认证').click()
  await shows(page, '台式机、一体机')
  await button(page, '去考试').click()

  await shows(page, '[ 第1题 / 共5题 ]')
  await tick(page, 'PCIe 插槽')
  await button(page, '上一题').click()
  await expect(option(page, 'PCIe 插槽')).toBeChecked()
  await next(page)
  await next(page)
  // One answer was given, then question 1 was passed again unchanged and question 2 left empty.
  // Neither step may send a save, so the log holds a single entry.
  expect(sent(server, 'QW_SP_set_examAnswer'), 'only changes are saved').toHaveLength(1)
  // The last option contains a comma itself, so code that joins or splits answers at commas must
  // not break it into two.
  await tick(page, '显卡供电', '内存是否插紧', '显示器信号线(HDMI,VGA)')

  // The response to a save is lost and the reload fails, so undoing that answer must be sent too.
  await tick(page, '对')
  await button(page, '上一题').click()
  await option(page, '错').click()
  server.fail('QW_SP_set_examAnswer', 'lose')
  server.fail('QW_SP_get_freeExam', { status: 502 }, 1)
  await button(page, '下一题').click()
  await says(page, '保存失败')
  server.heal('QW_SP_set_examAnswer')
  // The server holds 错, but the last answer the page had confirmed was 对. Treating this choice as
  // unchanged would leave the wrong answer stored, and the score would fall short of 80.
  await tick(page, '对')
  await write(page, 'ping')

  server.fail('submitPaper', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '提交试卷').click()
  await says(page, '系统繁忙')
  await button(page, '提交试卷').click()
  await says(page, '恭喜您，认证成功！')
  // Question 2 was skipped, so four right answers out of five make 80 points.
  await shows(page, '考试得分：80 分考试结果：通过')

  await button(page, '返回').click()
  // The new certificate moves from one tab to the other: 已认证 goes from 2 to 3, and 未认证 from 4 to
  // 3.
  await expect(tab(page, '已认证(3)')).toHaveAttribute('aria-selected', 'true')
  await expect(row(page, '网络设备维护')).toContainText('已失效')
  await tab(page, '未认证(3)').click()
  await row(page, '办公设备维修高级').click()
  await expect(button(page, '去考试')).toBeEnabled()
  // The reply reports no error but carries no list. The tabs must keep what they showed before
  // instead of becoming empty.
  server.fail('QW_SP_get_user_Certificate', { code: 0, msg: '' }, 1)
  await button(page, '返回').click()
  await expect(tab(page, '未认证(3)')).toBeVisible()
  await button(page, '返回').click()
  await expect(page).toHaveURL(/tabBar\/my\/my/)
})

test('time that runs out in the background hands in once, after the last save', async ({
  page,
  server,
}) => {
  // The clock is installed before the pages load, so their timers are under the test's control
  // when the date jumps later.
  await page.clock.install()
  await startAt(page, 'engineer', `${folder}/myPageZhengShuTab`)
  await row(page, '台式机维修初级').click()
  // A refusal shows the server's own message. A reply that claims success without bringing a paper
  // is reported as 加载失败 and must not open an exam.
  for (const [code, msg, notice] of [
    [1, '今日考试次数已用完', '今日考试次数已用完'],
    [0, 'success', '加载失败'],
  ] as const) {
    server.fail('QW_SP_get_freeExam', { code, msg }, 1)
    await button(page, '去考试').click()
    await asks(page, notice)
    await answer(page)
  }
  await button(page, '去考试').click()
  await expect(page.getByRole('timer')).toHaveText(/还剩00时(29|30)分/)
  await button(page, '返回').click()
  await asks(page, '正在考试中,您确认返回吗?')
  await answer(page, '取消')

  const release = await holdBack(page, apiPaths.QW_SP_set_examAnswer)
  await option(page, 'PCIe 插槽').click()
  await button(page, '下一题').click()
  await setVisible(page, false)
  // The phone sleeps: its date moves on, its monotonic clock doesn't, and it wakes up offline.
  await page.clock.setSystemTime(Date.now() + 30 * 60_000)
  // Moves the start on the back end by the same 30 minutes as the phone's date, so both sides
  // agree that the time is over.
  server.world.certificates.find(({ id }) => id === 'cert-pc')!.plans[0]!.started -= 30 * 60_000
  const loads = sent(server, 'QW_SP_get_freeExam').length
  server.fail('QW_SP_get_freeExam', { status: 502 }, 1)
  await setVisible(page, true)
  await expect.poll(() => sent(server, 'QW_SP_get_freeExam').length).toBeGreaterThan(loads)
  // Setting the date fired no timers, so six seconds are run to let the page notice the end. The
  // save is still held at this point, and the hand-in has to wait for it.
  await page.clock.runFor(6000)
  await expect(button(page, '已结束')).toBeVisible()
  release()
  await says(page, '很遗憾，认证未通过！')
  await expect(tab(page, '未认证(4)')).toHaveAttribute('aria-selected', 'true')
  // Keeps only saves and hand-ins, in the order they reached the server. One of each, with the
  // save first, proves that nothing was sent twice or too early.
  const writes = server.requests
    .map(({ key }) => key)
    .filter((key) => /examAnswer|submit/.test(key))
  expect(writes).toEqual(['QW_SP_set_examAnswer', 'submitPaper'])
})

test('time running out under another page during a failing hand-in still hands the paper in', async ({
  page,
  server,
}) => {
  server.world.certificates.find(({ id }) => id === 'cert-pc')!.questions = paperOf('card')
  await page.clock.install()
  await startAt(page, 'engineer', `${folder}/myPageZhengShuTab`)
  await row(page, '台式机维修初级').click()
  await button(page, '去考试').click()
  await next(page)
  // Leaves 15 of the 30 minutes' last seconds, so the 16 seconds run later cross the end while the
  // first hand-in is still pending.
  await page.clock.fastForward('29:45')

  const release = await holdBack(page, apiPaths.submitPaper)
  server.fail('submitPaper', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '提交试卷').click()
  await openPage(page, 'pages/module/live/list')
  await shows(page, '主持人')
  await page.clock.runFor(16_000)
  release()
  await says(page, '很遗憾，认证未通过！')
  // The first hand-in is the refused one. The second must come from the app itself, since nobody
  // taps again, and it must not take the user away from the live page.
  expect(sent(server, 'submitPaper')).toHaveLength(2)
  await expect(page).toHaveURL(/live\/list/)
})

test('an accepted enrolment is not offered again when its reload fails', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', `${folder}/baoMingTabPage/baoMingTabPage`)
  await shown(page).getByText('银行网点桌面运维工程师招募').click()
  await button(page, '立即报名').click()
  // The reload after the enrolment never gets an answer, so the page has to hide 立即报名 on the
  // strength of the accepted request alone.
  server.fail('getRecruitDetail', 'stall', 1)
  await answer(page)
  await says(page, '报名成功')
  await expect(button(page, '立即报名')).toBeHidden()
  await setVisible(page, false)
  // Returning to the foreground loads the recruitment again. The fault was good for one request,
  // so this time the new status 待面试 arrives.
  await setVisible(page, true)
  await expect(button(page, '待面试')).toBeDisabled()

  await button(page, '返回').click()
  await tab(page, '我已报名').click()
  await expect(page.getByRole('link').filter({ hasText: '银行网点' })).toContainText('待面试')
  await shown(page).getByText('医院终端上门服务工程师招募').click()
  await shows(page, '面试审核意见：经验丰富')
  await button(page, '上门服务安全').click()
  await shows(page, '考试得分：60 分')
})

test('a certificate that a recruitment asks for leads back to the recruitments, and on from there', async ({
  page,
  server,
}) => {
  const certificate = server.world.certificates.find(({ id }) => id === 'cert-pc')!
  // One question worth 20 points and a pass mark of 20: a single right answer earns the
  // certificate.
  Object.assign(certificate, { questions: paperOf('card'), passScore: 20 })
  await startAt(page, 'engineer', 'pages/tabBar/my/my')
  await openPage(page, `${folder}/baoMingTabPage/baoMingTabPage`)
  await tab(page, '我已报名').click()
  await shown(page).getByText('政务大厅驻场服务工程师招募').click()
  await button(page, '去认证').click()
  await button(page, '去考试').click()
  await tick(page, 'PCIe 插槽')
  await button(page, '提交试卷').click()
  await shows(page, '考试结果：通过')
  // A reload discards what the page held in memory. The way back must still lead to the
  // recruitments, and from there to the personal page.
  await page.reload()
  await button(page, '返回').click()
  await expect(tab(page, '正在招募')).toBeVisible()
  await button(page, '返回').click()
  await expect(page).toHaveURL(/tabBar\/my\/my/)
})
