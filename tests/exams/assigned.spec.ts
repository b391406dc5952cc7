/*
 * Plays assigned exams in a browser, from the information page to hand-in and review, against a
 * back end that the tests can reach into. Typically a test begins an attempt as `engineer`,
 * answers through the question-screen helpers, and compares the screen with the attempt and the
 * request log on the server. `server.fail` and `holdBack` must be set up before the tap whose
 * request they affect. Time has two independent sides: `page.clock` moves the phone, while
 * changing an attempt's `started` moves the exam on the back end.
 */
import type { Page } from '@playwright/test'
import { paperOf } from '../../backend/areas/exams/questions'
import type { Backend } from '../../backend/server'
import { apiPaths } from '../../src/core/request/apiPaths'
import { expect, fillSignIn, openPage, sent, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { answer, asks, button, says, shown } from '../support/screen'
import { next, option, pickVideo, setVisible, shows, textBox, tick, write } from './paper'

/**
 * In milliseconds. Taking `HOUR / 3` off an attempt's `started` makes it 20 minutes older, so a
 * 30-minute exam has 10 minutes left.
 */
const HOUR = 3_600_000
const examPage = 'pages/module/exam/exam'

/**
 * Hands out the server's own object, so changes to its `attempts` or `questions` take effect in
 * the running back end. An unknown id gives undefined, which fails at the first property read.
 */
const examOf = ({ world }: Backend, id: string) => world.exams.find((exam) => exam.id === id)!

/** What the back end has saved, by question. */
const savedIn = (server: Backend, id: string) =>
  Object.fromEntries(
    [...examOf(server, id).attempts.get('engineer')!.answers].map(([key, { text }]) => [key, text]),
  )

/**
 * Works for a first attempt only: once one is running, the information page offers 继续考试 instead,
 * and tests that resume tap that button themselves.
 */
async function begin(page: Page, id: string) {
  await startAt(page, 'engineer', examPage, { id })
  await button(page, '开始考试').click()
}

test('a paper with all six types is answered, checked, handed in and reviewed', async ({
  page,
  server,
}) => {
  await begin(page, 'exam-printers')
  await shows(page, '1 / 7')
  // Taps the button directly, because `next` waits for the question to disappear, and an empty
  // answer has to keep it on the screen.
  await button(page, '下一题').click()
  await says(page, '请填写您的答案，答案不能为空')
  await tick(page, '定影器')
  await tick(page, '515')

  // Going back drops the unsaved choice, and shows the saved answer of the earlier question.
  await option(page, '驱动版本过旧').click()
  await button(page, '上一题').click()
  await expect(option(page, '515')).toBeChecked()
  // Replaces the 515 that was already stored. That is why `port` must be 631 below, and why the
  // review marks this question wrong.
  await tick(page, '631')
  // The taps follow a different order from the stored text: 纸路中有异物 is tapped first but comes last
  // in `jam`, so the saved order must not depend on the order of tapping.
  await tick(page, '纸路中有异物', '纸张受潮', '搓纸轮磨损')
  await tick(page, '错')
  await write(page, '显影')
  // The &, the % and the spaces would be damaged by a request that is encoded wrongly; `stripe`
  // must come back character for character.
  await write(page, '先打印测试页 & 检查 100% 的感光鼓')
  await pickVideo(page)
  await button(page, '开始上传').click()
  await says(page, '上传成功')
  await next(page)
  await shows(page, '7 / 7')
  // A video answer is stored as the id of the uploaded file, so the file has to be looked up to
  // know what `cartridge` should hold.
  const video = server.world.files.list.find(({ name }) => name === 'answer')!
  expect(savedIn(server, 'exam-printers')).toEqual({
    fuser: '定影器',
    port: '631',
    jam: '纸张受潮,搓纸轮磨损,纸路中有异物',
    hot: '错误',
    steps: '显影',
    stripe: '先打印测试页 & 检查 100% 的感光鼓',
    cartridge: video.id,
  })

  await button(page, '重新检查').click()
  await expect(option(page, '定影器')).toBeChecked()
  // Six steps lead from question 1 to question 7, and the seventh to the closing screen with 提交试卷.
  for (let question = 0; question < 7; question++) await next(page)
  await button(page, '提交试卷').click()
  await says(page, '交卷成功')
  await expect(page).toHaveURL(/exam\/overlist/)

  await openPage(page, examPage, { id: 'exam-printers' })
  await shows(page, '判卷中')
  await button(page, '查看试卷').click()
  await shows(page, /单选题\(1\/2\).*最终得分:20正确答案:B\s*答案正确/)
  await next(page)
  await expect(option(page, '631')).toBeChecked()
  await expect(option(page, '9100')).toBeDisabled()
  await shows(page, /正确答案:D\s*答案错误\s*题目解析:515/)
  for (let question = 0; question < 5; question++) await next(page)
  // Five steps from question 2 have reached the video. Its content is the text that `pickVideo`
  // put into the file, so fetching the source proves that the review plays the uploaded file.
  const source = await shown(page).locator('video').getAttribute('src')
  expect(await (await page.request.get(source!)).text()).toBe('video')
  // The log already holds earlier loads of the paper, so the check is relative: one step back in
  // the review must load it exactly once more.
  const papers = sent(server, 'QW_API_getMyExamSubjectListMakeUp').length
  await button(page, '上一题').click()
  await expect(textBox(page)).toHaveValue(/先打印测试页/)
  expect(sent(server, 'QW_API_getMyExamSubjectListMakeUp')).toHaveLength(papers + 1)
  const refusal = { code: 1, msg: '', data: '试卷已停用' }
  server.fail('QW_API_getMyExamSubjectListMakeUp', refusal, 1)
  await button(page, '上一题').click()
  await says(page, '试卷已停用')
  // Three steps reach the closing screen only from question 5 (5 to 6, 6 to 7, 7 to the end), so
  // the step back from 6 went through although its reload was refused.
  for (let question = 0; question < 3; question++) await next(page)
  await button(page, '重新查看').click()
  await shows(page, '1 / 7')
})

for (const hours of [1, -1]) {
  test(`a phone clock that is off by ${hours} hour, or is changed, does not affect the time left`, async ({
    page,
    server,
  }) => {
    // Installed before the first page opens, so the app starts with the wrong time and has no
    // correct phone time to compare with.
    await page.clock.install({ time: Date.now() + hours * HOUR })
    await begin(page, 'exam-computers')
    await expect(page.getByRole('timer')).toHaveText(/还剩00时(29|30)分/)
    await tick(page, 'PCIe 插槽')

    // The user sets the clock in the phone's settings, and comes back.
    const asked = sent(server, 'QW_API_getMyExamDetail').length
    await setVisible(page, false)
    // `Date.now()` here is the test's own clock, not the page's. With `hours` at 1, the phone
    // jumps from one hour ahead to one hour behind, a change of two hours.
    await page.clock.setSystemTime(Date.now() - hours * HOUR)
    await setVisible(page, true)
    // Coming back to the foreground must ask the server for the exam once, so that the time left
    // rests on a new answer.
    await expect.poll(() => sent(server, 'QW_API_getMyExamDetail').length).toBe(asked + 1)
    await expect(page.getByRole('timer')).toHaveText(/还剩00时29分/)

    // The back end now sees an attempt that began 20 minutes earlier. Leaving and resuming makes
    // the page take over the shorter time, 30 - 20 = 10 minutes.
    examOf(server, 'exam-computers').attempts.get('engineer')!.started -= HOUR / 3
    await button(page, '返回').click()
    await button(page, '继续考试').click()
    await expect(page.getByRole('timer')).toHaveText(/还剩00时(09|10)分/)
    // Five seconds more than the ten minutes left. Only the page's clock moves, so for the back
    // end the exam is still running, and no hand-in has been sent at this point.
    await page.clock.fastForward('10:05')
    await expect(button(page, '已结束')).toBeDisabled()
    expect(sent(server, 'QW_API_setMyExam')).toEqual([])
  })
}

// Urumqi is at UTC+6 and Tokyo at UTC+9, one on either side of China's UTC+8, so an error in
// either direction would show.
for (const timezoneId of ['Asia/Urumqi', 'Asia/Tokyo']) {
  test.describe(`with the phone in ${timezoneId} and the back end in New York`, () => {
    test.use({ timezoneId })
    const { TZ } = process.env
    // `timezoneId` covers the page, and this variable the Node process. A local time passed
    // between them without its zone would be read hours off, which would distort the timer or
    // close the training.
    test.beforeAll(() => void (process.env.TZ = 'America/New_York'))
    test.afterAll(() => void (process.env.TZ = TZ))

    test('an exam lasts its 30 minutes, and a running training is open', async ({ page }) => {
      const halfAnHour = /还剩00时(29|30)分/
      await begin(page, 'exam-computers')
      await expect(page.getByRole('timer')).toHaveText(halfAnHour)
      await button(page, '返回').click()
      await button(page, '继续考试').click()
      await expect(page.getByRole('timer')).toHaveText(halfAnHour)

      await openPage(page, 'pages/module/train/detail', { id: 'training-printers' })
      await expect(button(page, '签到')).toBeEnabled()
    })
  })
}

test('setting the phone clock on the information page changes no exam time', async ({ page }) => {
  await page.clock.install()
  await startAt(page, 'engineer', examPage, { id: 'exam-computers' })
  await expect(button(page, '开始考试')).toBeVisible()
  // The clock changes between loading the exam and beginning it. An end time kept as a phone date
  // would now seem an hour further away, and the timer would start near 90 minutes instead of 30.
  await page.clock.setSystemTime(Date.now() - HOUR)
  await button(page, '开始考试').click()
  await expect(page.getByRole('timer')).toHaveText(/还剩00时(29|30)分/)
})

test('an exam that is begun from an outdated page gets the time that is left', async ({
  page,
  server,
}) => {
  // Starting from the list puts it at the bottom of the history, where the last step back of the
  // test has to arrive.
  await startAt(page, 'engineer', 'pages/module/exam/overlist')
  await openPage(page, examPage, { id: 'exam-computers' })
  await button(page, '开始考试').click()
  await tick(page, 'PCIe 插槽')
  examOf(server, 'exam-computers').attempts.get('engineer')!.started -= HOUR / 3

  // The page below was loaded before the attempt.
  server.fail('QW_API_getMyExamDetail', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '返回').click()
  await says(page, '系统繁忙')
  // The detail answer comes a second late, so the tap happens while the page still believes that
  // no attempt exists. The timer must nevertheless show the 10 minutes left, not a new half hour.
  server.fail('QW_API_getMyExamDetail', { late: 1000 }, 1)
  await button(page, '开始考试').click()
  await expect(page.getByRole('timer')).toHaveText(/还剩00时(09|10)分/)

  await button(page, '返回').click()
  await expect(button(page, '继续考试')).toBeVisible()
  await button(page, '返回').click()
  await expect(page).toHaveURL(/exam\/overlist/)
})

test('an exam that was left before its paper arrived is shown as begun', async ({ page }) => {
  await startAt(page, 'engineer', examPage, { id: 'exam-computers' })
  const release = await holdBack(page, apiPaths.QW_API_getMyExamSubjectListMakeUp)
  // Listening starts before the tap, because a request that went out earlier than the listener
  // would be missed.
  const asked = page.waitForRequest(/getMyExamSubjectList/)
  await button(page, '开始考试').click()
  await asked
  const reloaded = page.waitForResponse(/getMyExamDetail/)
  await page.goBack()
  await (await reloaded).finished()
  // The detail has been reloaded, but it still says 未考试, because the attempt begins with the paper
  // request that is being held. After the release, the page must correct its status without
  // another tap.
  await shows(page, '未考试')
  release()
  await shows(page, '考试中')
  await expect(button(page, '继续考试')).toBeVisible()
})

test('lost responses store no answer twice, and a double tap hands nothing in', async ({
  page,
  server,
}) => {
  const save = 'QW_API_setMyExamSubjectAnswer'
  await begin(page, 'exam-untimed')
  // Without a count the fault stays until `heal`. The answer is stored and only its response lost,
  // so `tick` can move on only if the page finds out by itself that the save worked.
  server.fail(save, 'lose')
  await tick(page, '错')

  // The reload fails too, so the retry must first fetch the id of the stored answer.
  server.fail('QW_API_getMyExamSubjectListMakeUp', { status: 502 }, 1)
  await option(page, '错').click()
  await button(page, '下一题').click()
  await says(page, '保存失败')
  server.heal(save)
  // A gateway gives up, and the server stores the answer a moment later.
  server.fail(save, { status: 502 }, 1)
  await option(page, '对').click()
  await button(page, '下一题').click()
  await says(page, '保存失败')
  // Waits until the question can be used again. The answer that is put in next should arrive after
  // the page has finished dealing with the failed save.
  await expect(shown(page).locator('[inert]')).toHaveCount(0)
  const { answers } = examOf(server, 'exam-untimed').attempts.get('engineer')!
  // Imitates the late save: an answer with an id that the page has not seen. The following step
  // has to cope with it and leave one correct entry for `strap`.
  answers.set('strap', { id: 'late', text: '正确' })
  await next(page)
  expect(savedIn(server, 'exam-untimed')).toEqual({ hot: '错误', strap: '正确' })

  server.fail(save, { late: 500 }, 1)
  await shown(page).locator('[aria-checked]').first().click()
  // Measured before the tap, since 提交试卷 takes this place on the closing screen and the second tap
  // of a double tap would hit it.
  const { x, y } = (await button(page, '下一题').boundingBox())!
  await button(page, '下一题').click()
  await page.waitForFunction(() => document.body.innerText.includes('提交试卷'))
  await page.touchscreen.tap(x + 20, y + 20)
  // A trial click runs Playwright's checks without clicking. It shows that the button is ready by
  // now, so the tap before it was ignored and not merely still on its way.
  await button(page, '提交试卷').click({ trial: true })
  expect(sent(server, 'QW_API_setMyExam')).toEqual([])

  server.fail('QW_API_setMyExam', 'lose')
  await button(page, '提交试卷').click()
  await says(page, '交卷成功')
  await expect(page).toHaveURL(/exam\/overlist/)
})

test('an answer is saved at the second attempt, also if the exam is left meanwhile', async ({
  page,
  server,
}) => {
  await begin(page, 'exam-untimed')
  await option(page, '错').click()
  server.fail('QW_API_setMyExamSubjectAnswer', { status: 502 }, 1)
  await button(page, '下一题').click()
  await says(page, '保存失败')
  // The retry loads the paper before it saves. Delaying that load by 1.5 seconds lets the user
  // leave in between, and the save must still follow, hence the poll at the end.
  server.fail('QW_API_getMyExamSubjectListMakeUp', { late: 1500 }, 1)
  await button(page, '下一题').click()
  await page.goBack()
  await expect(button(page, '继续考试')).toBeVisible()
  await expect.poll(() => savedIn(server, 'exam-untimed')).toEqual({ hot: '错误' })
})

test('a failed save or back step keeps the answer with its question', async ({ page, server }) => {
  await begin(page, 'exam-untimed')
  await tick(page, '错')
  await expect(page.getByRole('timer')).toBeHidden()
  await option(page, '对').click()

  const save = 'QW_API_setMyExamSubjectAnswer'
  // Covers a broken connection, a reply without an error message and a gateway error. No count is
  // given, so each fault lasts until the next one replaces it.
  for (const failure of ['drop', { code: 0, msg: '' }, { status: 502 }] as const) {
    server.fail(save, failure)
    const before = sent(server, save).length
    await button(page, '下一题').click()
    // The notice of the previous round may still be visible, so a new request must be seen first;
    // otherwise 保存失败 could match the old notice.
    await expect.poll(() => sent(server, save).length).toBeGreaterThan(before)
    await says(page, '保存失败')
  }
  // The paper still reloads after the lost save.
  await expect(shown(page).locator('[inert]')).toHaveCount(0)
  server.fail('QW_API_getMyExamSubjectListMakeUp', { code: 1, msg: '系统繁忙' }, 1)
  await button(page, '上一题').click()
  await says(page, '系统繁忙')
  await shows(page, '2 / 3')
  await expect(option(page, '对')).toBeChecked()

  // The expired login interrupts the save and leads to the sign-in page. The choice 对 was never
  // stored, so finding it checked afterwards means that the app kept it.
  server.fail(save, { code: 401, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '下一题').click()
  await fillSignIn(page)
  await openPage(page, examPage, { id: 'exam-untimed' })
  await button(page, '继续考试').click()
  await next(page)
  await expect(option(page, '对')).toBeChecked()

  // `next` taps once and needs the following question to appear, so after this refusal the app has
  // to repeat the save on its own.
  server.fail(save, { code: 70001, msg: '接口签名已失效' }, 1)
  await next(page)
  await shows(page, '3 / 3')
  expect(savedIn(server, 'exam-untimed')).toEqual({ hot: '错误', strap: '正确' })
})

test('an answer is kept when its page is left before the save is refused', async ({
  page,
  server,
}) => {
  // Cuts the paper to one question before the attempt begins, so the saved answers can be compared
  // as a whole.
  examOf(server, 'exam-printers').questions = paperOf('stripe')
  await begin(page, 'exam-printers')
  await textBox(page).fill('先检查感光鼓')
  const save = 'QW_API_setMyExamSubjectAnswer'
  const release = await holdBack(page, apiPaths[save])
  server.fail(save, { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '下一题').click()
  await page.goBack()
  await expect(page).toHaveURL(/exam\/exam/)
  // The refusal arrives when the question screen is already gone. The information page must report
  // it, and resuming must bring the typed text back.
  release()
  await says(page, '保存失败')
  await button(page, '继续考试').click()
  await expect(textBox(page)).toHaveValue('先检查感光鼓')
  await next(page)
  expect(savedIn(server, 'exam-printers')).toEqual({ stripe: '先检查感光鼓' })
})

test('a slow video upload belongs to its question', async ({ page, server }) => {
  examOf(server, 'exam-printers').questions = paperOf('stripe', 'cartridge')
  await begin(page, 'exam-printers')
  await write(page, '检查感光鼓')
  await pickVideo(page)
  server.fail('QW_API_EXAM_UPLOAD_VIDEO', 'garbage', 1)
  await button(page, '开始上传').click()
  await asks(page, '上传失败')
  await answer(page)
  await button(page, '下一题').click()
  await says(page, '请先上传视频')

  const release = await holdBack(page, apiPaths.QW_API_fileUpload)
  await button(page, '开始上传').click()
  await shows(page, '上传中...')
  await button(page, '上一题').click()
  await expect(textBox(page)).toHaveValue('检查感光鼓')
  // The upload finishes while the text question is on the screen. Its result has to go to
  // `cartridge` and leave the text of `stripe` alone.
  release()
  await says(page, '上传成功')
  await next(page)
  await shows(page, '视频已上传')
  await button(page, '返回').click()
  // An uploaded video is not yet an answer: until 下一题 saves it, leaving asks for confirmation.
  // After the save, the same button leaves without a question.
  await asks(page, '尚未保存')
  await answer(page, '取消')
  await next(page)
  await button(page, '返回').click()
  await button(page, '继续考试').click()
  await next(page)
  const video = server.world.files.list.find(({ name }) => name === 'answer')!
  expect(savedIn(server, 'exam-printers')).toEqual({ stripe: '检查感光鼓', cartridge: video.id })
  expect(sent(server, 'QW_API_EXAM_UPLOAD_VIDEO').at(-1)).toMatchObject({
    moduleName: 'video',
    type: '5',
    examSubjectId: 'cartridge',
    username: 'engineer',
  })
})

test('an upload can be aborted, survives an expired login, and a failed one keeps the answer', async ({
  page,
  server,
}) => {
  const upload = 'QW_API_EXAM_UPLOAD_VIDEO'
  examOf(server, 'exam-printers').questions = paperOf('cartridge')
  await begin(page, 'exam-printers')
  await pickVideo(page)
  server.fail(upload, 'stall', 1)
  await button(page, '开始上传').click()
  // The upload must have reached the server before 返回 is tapped, or there would be no running
  // transfer to warn about.
  await expect.poll(() => sent(server, upload)).toHaveLength(1)
  await button(page, '返回').click()
  await asks(page, '有文件尚未上传完成')
  await answer(page, '取消')
  // Choosing another file must cancel the stalled transfer, which the browser reports as a failed
  // request; the listener is therefore set before the choice.
  const aborted = page.waitForEvent('requestfailed')
  await pickVideo(page, '重新上传')
  await aborted

  server.fail(upload, { code: 401, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '开始上传').click()
  await fillSignIn(page)
  await openPage(page, examPage, { id: 'exam-printers' })
  await button(page, '继续考试').click()
  // The chosen video outlives the sign-in: the next tap uploads it without picking a file again.
  await shows(page, '视频未能上传')
  await button(page, '开始上传').click()
  await shows(page, '视频已上传')

  // Stays in force for both uploads below. The first repeats the stored video, the second sends a
  // newly chosen one; after either failure the earlier upload remains the answer.
  server.fail(upload, { code: 1, msg: '存储已满' })
  await button(page, '开始上传').click()
  await answer(page)
  await shows(page, '视频已上传')
  await pickVideo(page, '重新上传')
  await button(page, '开始上传').click()
  await answer(page)
  await shows(page, '答案仍是上次上传的视频')
  await next(page)
  const video = server.world.files.list.find(({ name }) => name === 'answer')!
  expect(savedIn(server, 'exam-printers')).toEqual({ cartridge: video.id })
})

test('an overdue attempt is handed in even while another page covers it', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', examPage, { id: 'exam-overdue' })
  const release = await holdBack(page, apiPaths.QW_API_getMyExamSubjectListMakeUp)
  await button(page, '查看试卷').click()
  await openPage(page, 'pages/module/live/list')
  // Gives the announced hand-in time to go on under the live page. Going back then finds the start
  // page, still waiting for the held paper.
  await page.waitForTimeout(2200)
  await button(page, '返回').click()
  await expect(page).toHaveURL(/exam\/start/)
  await openPage(page, 'pages/module/live/list')
  await shows(page, '主持人')
  release()
  await says(page, '交卷成功')
  await expect(page).toHaveURL(/live\/list/)
  expect(sent(server, 'QW_API_setMyExam')).toHaveLength(1)
})

for (const moment of ['during the notice', 'while the paper loads']) {
  test(`going back ${moment} does not cancel an announced hand-in`, async ({ page, server }) => {
    // Never released, so the hand-in must succeed without the paper having arrived.
    await holdBack(page, apiPaths.QW_API_getMyExamSubjectListMakeUp)
    await startAt(page, 'engineer', 'pages/module/exam/overlist')
    await openPage(page, examPage, { id: 'exam-overdue' })
    await button(page, '查看试卷').click()
    // In one case the page is left right after the tap, in the other only when the paper has been
    // requested.
    if (moment === 'while the paper loads') await page.waitForRequest(/getMyExamSubjectList/)
    await page.goBack()
    await says(page, '交卷成功')
    await expect(shown(page)).not.toContainText('考试中')
    expect(sent(server, 'QW_API_setMyExam')).toHaveLength(1)
  })
}

test('an attempt whose time is over is handed in, and leads to the make-up exam', async ({
  page,
  server,
}) => {
  // The attempt is an hour old in a 30-minute exam, so it is overdue as soon as the page opens.
  // Its single answer earns 20 points, below the 60 needed, which brings up the make-up exam.
  const answers = new Map([['ping', { id: '1', text: 'ping' }]])
  examOf(server, 'exam-computers').attempts.set('engineer', { started: Date.now() - HOUR, answers })
  await startAt(page, 'engineer', examPage, { id: 'exam-computers' })
  await button(page, '查看试卷').click()
  await says(page, '考试时间已结束，已为您自动交卷')
  await expect(page.getByRole('dialog')).toContainText(
    '及格分数:60分考试得分:20分考试状态:不及格补考计划名称:台式机硬件基础补考',
  )
  await button(page, '立即提交').click()
  await expect(page).toHaveURL(/exam\?id=exam-makeup&flag=1/)
  await button(page, '开始考试').click()
  await shows(page, '1 / 5')
})

test('an unstudied course, a missed window and a hidden score are respected', async ({ page }) => {
  await begin(page, 'exam-course')
  await says(page, '考试前请先将所关联的课程激光打印机原理与拆装学习完成')
  await openPage(page, examPage, { id: 'exam-missed' })
  await shows(page, '已过期')
  await button(page, '查看试卷').click()
  await says(page, '已过期并未完成的考试不能查看')
  await openPage(page, examPage, { id: 'exam-failed' })
  // The score is replaced by an asterisk, while the time used (0:22:0, without padding) and the
  // result stay visible.
  await shows(page, '0:22:0答题用时*考试得分不及格考试结果')
})
