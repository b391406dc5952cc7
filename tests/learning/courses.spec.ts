/*
 * Plays courses in a browser, from lists and lessons to exams and comments, and checks both what
 * the page shows and what the backend received. The tests hold the running backend as `server`:
 * they read and change its data through `server.world`, break a call with `server.fail` and look
 * up received requests with `sent`. Tests that step through the ten-second reports install
 * Playwright's fake clock before the page opens, so that the page's timers obey it. The others run
 * in real time.
 */
import type { Page } from '@playwright/test'
import { findCourse } from '../../backend/areas/learning/courses'
import type { Backend } from '../../backend/server'
import { apiPaths } from '../../src/core/request/apiPaths'
import { setVisible } from '../exams/paper'
import { expect, openPage, sent, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { button, row, says, shown } from '../support/screen'

const openCourse = (page: Page, id: string) =>
  startAt(page, 'engineer', 'pages/module/myStudy/studyDetails', { id })
const tab = (page: Page, name: string) => shown(page).getByRole('tab', { name }).click()
const watermark = (page: Page) => shown(page).locator('.watermark')

const video = (page: Page) => shown(page).locator('video')
const position = (page: Page) => video(page).evaluate((one: HTMLVideoElement) => one.currentTime)
/**
 * Resolves once the browser has finished the jump, so a read of the position afterwards sees its
 * result. `seeked` is fired later from the event loop, so adding the listener after setting
 * `currentTime` does not miss it.
 */
const seek = (page: Page, seconds: number) =>
  video(page).evaluate(async (one: HTMLVideoElement, to) => {
    one.currentTime = to
    await new Promise((done) => one.addEventListener('seeked', done))
  }, seconds)
const isReady = (page: Page) => expect(video(page)).toHaveJSProperty('readyState', 4)

/**
 * Returns the backend's own objects: a value put into `studied` reaches the page, and what the
 * page reports can be read back from it.
 */
const itemsOf = (server: Backend, id: string) => findCourse(server.world, id).items

test('a video resumes where it was left, is watched to its end and unlocks its exam', async ({
  page,
  server,
}) => {
  const { studied } = itemsOf(server, 'course-printers')[0]!
  studied.set('engineer', 14)
  await startAt(page, 'engineer', 'pages/module/exam/overlist')
  await tab(page, '进行中')
  await row(page, '激光打印机原理与拆装').click()
  await expect.poll(() => position(page)).toBe(14)
  await expect(watermark(page)).toContainText('陈志远 engineer')
  // 15.6 is stored as 15, in whole seconds and rounded down. Leaving the page sends the one report
  // expected below.
  await seek(page, 15.6)
  await button(page, '返回').click()
  await expect(watermark(page)).toHaveCount(0)
  await expect.poll(() => studied.get('engineer')).toBe(15)
  expect(sent(server, 'kv_api_video_updateProgress')).toHaveLength(1)

  await row(page, '激光打印机原理与拆装').click()
  await expect.poll(() => position(page)).toBe(15)
  await tab(page, '课件列表')
  // Fifteen seconds are 75% of a 20-second lesson. No fake clock runs here, so the rest plays in
  // real time and needs the longer timeout.
  await expect(row(page, '成像原理')).toContainText('已学75%')
  await button(page, '立即学习').click()
  await expect(row(page, '成像原理')).toContainText('已完成', { timeout: 20_000 })
  await seek(page, 3)
  expect(await position(page)).toBe(3)

  await tab(page, '我的待办')
  await row(page, '去考试').click()
  await button(page, '开始考试').click()
  await expect(page).toHaveURL(/exam\/start/)

  await button(page, '返回').click()
  await expect(button(page, '继续考试')).toBeVisible()
  // Handing the exam in directly on the backend saves answering it. The open page knows nothing of
  // this, so the to-do list has to be fetched again on return to show the change.
  const exam = server.world.exams.find(({ courseId }) => courseId === 'course-printers')!
  exam.attempts.get('engineer')!.handedIn = Date.now()
  await button(page, '返回').click()
  // This wait comes first because `toBeHidden` also passes while the list is still empty.
  await expect(row(page, '去学习')).toBeVisible()
  await expect(row(page, '去考试')).toBeHidden()
})

test('dragging to the end finishes nothing, and each item keeps its own position', async ({
  page,
  server,
}) => {
  const [first, second] = itemsOf(server, 'course-servers').map(({ file }) => file.id)
  const reports = () => sent(server, 'kv_api_seriesVideo_updateProgress')
  await page.clock.install()
  await openCourse(page, 'course-servers')
  await isReady(page)
  await seek(page, 1.7)
  // From 1.7 the jump to 20 is put back to 2. The `ended` event dispatched there must not count as
  // finishing the lesson, which the empty `kv_api_course_playover` list below confirms.
  await seek(page, 20)
  await expect.poll(() => position(page)).toBe(2)
  await video(page).dispatchEvent('ended')

  // The failed item must not inherit the position of the first.
  server.fail('kv_api_seriesVideo_detail', 'drop')
  await tab(page, '课件列表')
  await row(page, '第二课').click()
  await expect(button(page, '重试')).toBeVisible()
  server.heal('kv_api_seriesVideo_detail')
  await button(page, '重试').click()
  await isReady(page)
  // `toMatchObject` on an array also compares its length: one report, for the first item. A report
  // sent for the second while its detail had failed would show up here.
  expect(reports()).toMatchObject([{ fileId: first }])
  expect(sent(server, 'kv_api_course_playover')).toEqual([])
  await expect(row(page, '第一课')).toContainText('已学')

  // A tap on the item that is playing leaves its reports running.
  await video(page).evaluate((one: HTMLVideoElement) => one.play())
  await row(page, '第二课').click()
  // Ten seconds are one reporting interval. `reports()[1]` is undefined until the second item's
  // report arrives, and the poll simply tries again.
  await page.clock.fastForward(10_000)
  await expect.poll(() => reports()[1]).toMatchObject({ fileId: second })
  await expect.poll(() => sent(server, 'kv_api_updateCourseRecord')).not.toEqual([])
})

test('a late answer neither takes a favourite back nor restarts a series', async ({
  page,
  server,
}) => {
  const second = itemsOf(server, 'course-servers')[1]!.file.id
  const played = () => sent(server, 'kv_api_seriesVideo_detail')
  const loads = () => sent(server, 'kv_api_get_course_coverDetail')
  await openCourse(page, 'course-servers')
  await isReady(page)
  await tab(page, '课件列表')
  await row(page, '第二课').click()
  await expect.poll(() => played().length).toBe(2)
  await isReady(page)
  const shownVideo = await video(page).getAttribute('src')
  // Hiding and showing the page reloads the course. The `src` must stay as it was, or the lesson
  // being watched would start over.
  await setVisible(page, false)
  await setVisible(page, true)
  await expect.poll(() => loads().length).toBeGreaterThan(1)
  await expect(video(page)).toHaveAttribute('src', shownVideo!)

  await openPage(page, 'pages/module/live/list')
  await expect(shown(page)).toContainText('主持人')
  // Just one answer is late, the one to the reload on return. It is due three seconds later, after
  // the tap on the second item and after the favourite.
  server.fail('kv_api_get_course_coverDetail', { late: 3000 }, 1)
  await button(page, '返回').click()
  await expect.poll(() => played().length, 'a return begins with the first video').toBe(3)
  await isReady(page)

  await row(page, '第二课').click()
  const before = loads().length
  await button(page, '收藏').click()
  await expect(shown(page).getByRole('button', { name: '收藏', pressed: true })).toBeVisible()
  // The favourite causes a reload of its own. The pause then outlasts the late answer, without
  // which the last checks would prove nothing: two requests before the visit, one on return and
  // one for the tap make four.
  await expect.poll(() => loads().length).toBeGreaterThan(before)
  await page.waitForTimeout(3000)
  await expect(shown(page).getByRole('button', { name: '收藏', pressed: true })).toBeVisible()
  expect(played()).toHaveLength(4)
  expect(played()[3]).toMatchObject({ fileId: second })
})

for (const fullscreenEnabled of [true, false]) {
  const device = fullscreenEnabled ? 'with' : 'without'
  test(`a full-screen video keeps its watermark ${device} the browser's full screen`, async ({
    page,
    server,
  }) => {
    const isBrowserFull = () => page.evaluate(() => !!document.fullscreenElement)
    const coversWindow = () => video(page).evaluate((one) => one.clientHeight === innerHeight)
    // Init scripts run before the page's own, so this has to be added before the course is opened.
    await page.addInitScript(
      (value) => Object.defineProperty(document, 'fullscreenEnabled', { value }),
      fullscreenEnabled,
    )
    await page.clock.install()
    await openCourse(page, 'course-printers')
    // The video has to fill the window in both variants, while the browser itself goes full screen
    // only where that is enabled.
    async function enter() {
      await button(page, '全屏').click()
      await expect.poll(isBrowserFull).toBe(fullscreenEnabled)
      await expect.poll(coversWindow).toBe(true)
      await expect(watermark(page)).toBeVisible()
    }

    // The ways out are functions so that each runs after its own `enter`. Going back must close
    // the full screen but stay on the course, otherwise the next `enter` finds no button.
    for (const leave of [() => button(page, '退出全屏').click(), () => page.goBack()]) {
      await enter()
      await leave()
      await expect.poll(isBrowserFull).toBe(false)
      await expect.poll(coversWindow).toBe(false)
    }

    await enter()
    // This ends the login on the backend alone. The page learns of it from its next request, which
    // playing and ten seconds on the clock bring about.
    server.world.accounts.sessions.clear()
    await video(page).evaluate((one: HTMLVideoElement) => one.play())
    await page.clock.fastForward(10_000)
    await expect(page.getByPlaceholder('请输入用户名')).toBeVisible()
    await expect.poll(isBrowserFull).toBe(false)
  })
}

test('reading counts up, and heartbeat and watermark end with the page or the login', async ({
  page,
  server,
}) => {
  const reports = () => sent(server, 'kv_api_document_updateProgress').length
  const heartbeats = () => sent(server, 'kv_api_updateCourseRecord').length
  await page.clock.install()
  await openCourse(page, 'course-parts')
  await button(page, '立即学习').click()
  await says(page, '75%')
  await page.frameLocator('iframe').getByText('申请前核对机型和备件号。').click()
  await expect(watermark(page)).toBeVisible()
  await page.clock.runFor(30_000)
  await says(page, '100%')
  // Ten seconds add about 17 points, as for a reading time of 60 seconds: 75%, 92%, 100%. Two
  // reports therefore complete the document and then stop, while the heartbeat goes on to a third.
  await expect.poll(() => [reports(), heartbeats()]).toEqual([2, 3])

  await button(page, '返回').click()
  await tab(page, '课件列表')
  await expect(row(page, '备件申请与签收')).toContainText('已完成')
  await expect(watermark(page)).toHaveCount(0)
  // A timer that had outlived the reader would send three more heartbeats in this time; the count
  // below is still 3.
  await page.clock.runFor(30_000)
  await row(page, '旧件退返要求').click()
  await says(page, '0%')
  expect([reports(), heartbeats()]).toEqual([3, 3])
  expect(sent(server, 'QW_API_get_courseStatus')).toHaveLength(1)

  server.world.accounts.sessions.clear()
  // The next report and heartbeat are refused, which raises both counts to 4. The 30 seconds on
  // the login form must then add nothing.
  await page.clock.runFor(10_000)
  await expect(page.getByPlaceholder('请输入用户名')).toBeVisible()
  await expect(watermark(page)).toHaveCount(0)
  await page.clock.runFor(30_000)
  await page.getByPlaceholder('请输入用户名').fill('engineer')
  expect([reports(), heartbeats()]).toEqual([4, 4])
})

test('reading without a connection counts as soon as there is one again', async ({
  page,
  server,
}) => {
  const reports = () => sent(server, 'kv_api_document_updateProgress')
  await page.clock.install()
  await openCourse(page, 'course-parts')
  await tab(page, '课件列表')
  await button(page, '立即学习').click()
  await says(page, '75%')
  server.fail('kv_api_document_updateProgress', { status: 502 })
  await page.clock.runFor(30_000)
  await expect.poll(() => reports().length).toBe(3)
  await says(page, '75%')

  server.heal('kv_api_document_updateProgress')
  await page.clock.runFor(10_000)
  await says(page, '100%')
  // Three refused reports and two accepted ones, each for ten seconds; two steps are what 75%
  // needs to reach 100%. Time read offline is sent in portions of ten, not as one larger sum.
  expect(reports()).toEqual(Array(5).fill(expect.objectContaining({ playTime: '10' })))
  await button(page, '返回').click()
  await expect(row(page, '备件申请与签收')).toContainText('已完成')
})

test('a report that arrives after the course has reloaded still counts there', async ({
  page,
  server,
}) => {
  await openCourse(page, 'course-parts')
  await tab(page, '课件列表')
  await button(page, '立即学习').click()
  await says(page, '75%')
  const loads = () => sent(server, 'kv_api_get_course_coverDetail').length
  const before = loads()
  // The held report reaches the backend only after the course has been requested again. The reload
  // cannot know of it, so the step from 75% to 92% has to come from the late report itself.
  const release = await holdBack(page, apiPaths.kv_api_document_updateProgress)
  await button(page, '返回').click()
  await expect.poll(loads).toBe(before + 1)
  release()
  await expect(row(page, '备件申请与签收')).toContainText('已学92%')
})

test('comments are sanitised, answered, liked and paged', async ({ page, server }) => {
  await openCourse(page, 'course-printers')
  await button(page, '收藏').click()
  await expect(button(page, '收藏')).toHaveText('2')
  await tab(page, '课件讨论')
  await row(page, '写评论').click()
  const editor = page.getByPlaceholder('请输入评论')
  await editor.fill('  ')
  await button(page, '发表').click()
  await says(page, '评论不能为空，请输入评论')

  // The refusal holds for one call. The text stays in the editor, so the second click posts it
  // without typing it again.
  server.fail('QW_API_setCourseMessage', { code: 1, msg: '评论过于频繁' }, 1)
  await editor.fill('<b>好课</b><script>alert(1)</script><img src="data:," onerror="alert(2)">')
  await button(page, '发表').click()
  await says(page, '评论过于频繁')
  await button(page, '发表').click()
  const own = page.getByRole('article').first()
  await expect(own.locator('b')).toHaveText('好课')
  await expect(own.locator('script, [onerror]')).toHaveCount(0)

  const like = own.getByRole('button', { name: '点赞' })
  const likeOf = (index: number) =>
    page.getByRole('article').nth(index).getByRole('button', { name: '点赞' }).first()
  const likes = sent(server, 'QW_API_setVoteLog').length
  const release = await holdBack(page, apiPaths.QW_API_setVoteLog)
  // Two comments can be liked at the same time, but the third click repeats one whose request is
  // still held. It gets the message instead of a request, so the count grows by two.
  for (const index of [1, 2, 1]) await likeOf(index).click()
  await says(page, '正在提交，请稍候')
  release()
  await expect.poll(() => sent(server, 'QW_API_setVoteLog').length).toBe(likes + 2)

  server.fail('QW_API_setVoteLog', { code: 1, msg: '点赞失败' }, 1)
  await like.click()
  await says(page, '点赞失败')
  await expect(like).toHaveText('0')
  await like.click()
  await expect(like).toHaveText('1')

  const question = page.getByRole('article').nth(1)
  await question.getByRole('button', { name: '回复' }).last().click()
  await expect(editor).toHaveValue('@何国强 ')
  await editor.fill('@何国强 明白了')
  // The answer comes after the discussion tab has been left and entered again. The reply must
  // still appear under its question, and the earlier like must be kept.
  const answered = await holdBack(page, apiPaths.QW_API_setCourseMessage)
  await button(page, '发表').click()
  await expect(editor).not.toBeEditable()
  await tab(page, '课件列表')
  await tab(page, '课件讨论')
  answered()
  await expect(question).toContainText(/@何国强：\s*明白了/)
  await expect(like).toHaveText('1')

  await button(page, '下一页').click()
  await row(page, '共11条回复>>').click()
  await expect(page.getByText('收到，谢谢老师。')).toHaveCount(11)
  await expect(button(page, '下一页')).toBeDisabled()
})

test('a lost response posts no comment twice, and an empty reply is discarded', async ({
  page,
  server,
}) => {
  await openCourse(page, 'course-printers')
  await tab(page, '课件讨论')
  // A reply is begun and given up without text. The comment written next must not be sent as that
  // reply, which the `replyType` at the end shows.
  await button(page, '回复').first().click()
  await row(page, '写评论').click()
  const editor = page.getByPlaceholder('请输入评论')
  await editor.fill('讲得很清楚')
  // `lose` lets the backend carry the request out and loses the response. The page has to find out
  // that the comment exists and close the editor, instead of leaving it open for another attempt.
  server.fail('QW_API_setCourseMessage', 'lose')
  await button(page, '发表').click()
  await expect(editor).toBeHidden()
  await expect(page.getByRole('article').first()).toContainText('讲得很清楚')
  expect(sent(server, 'QW_API_setCourseMessage')[0]).toMatchObject({ replyType: 'comment' })
})

test('the hub and the study page list the courses by type', async ({ page }) => {
  await startAt(page, 'engineer', 'pages/tabBar/study/study')
  await expect(row(page, '60.00%')).toContainText('学习中')
  await row(page, '2 培训').click()
  await expect(shown(page).locator('.to-do')).toHaveText([/维修实训/, /专项培训/])

  await startAt(page, 'engineer', 'pages/module/myStudy/myStudyPage')
  await tab(page, '系列文档')
  await row(page, '客户沟通与服务礼仪').click()
  await tab(page, '课件列表')
  await row(page, '现场沟通').click()
  await expect(page.frameLocator('iframe').getByText('动手前说明方案')).toBeVisible()
  await button(page, '返回').click()
  await expect(row(page, '现场沟通')).toContainText('已学33%')
})
