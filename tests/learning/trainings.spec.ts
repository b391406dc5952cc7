/*
 * Follows trainings from the calendar to the sign-in, and opens live broadcasts. The tests change
 * the running backend or its answers and then check that the page copes: through a retry button,
 * through a reload when it is shown again after being hidden, or by turning to the login page.
 * `setVisible` plays the part of leaving the app and coming back.
 */
import dayjs from 'dayjs'
import { setVisible } from '../exams/paper'
import { expect, openPage, signIn, startAt, test } from '../support/app'
import { button, says, shown } from '../support/screen'

test('a training is opened from the calendar and signed in to', async ({ page, server }) => {
  const row = (name: string) => shown(page).getByRole('button', { name })
  await startAt(page, 'engineer', 'pages/module/train/train')
  await expect(shown(page).locator('[aria-current=date]').first()).toContainText('培+考')
  await row('激光打印机维修实训').click()
  await button(page, '点击查看').click()
  await expect(shown(page)).toContainText('杨帆,......')
  // A refused sign-in still has code 0 and gives its reason in `msg`, which the page shows. For a
  // `msg` of '0' it shows a general message instead. Each refusal holds for one call, so the third
  // click gets through.
  server.fail('QW_API_getTrainPlanCheckIn', { code: 0, msg: '签到人数已满' }, 1)
  await button(page, '签到').click()
  await says(page, '签到人数已满')
  server.fail('QW_API_getTrainPlanCheckIn', { code: 0, msg: '0' }, 1)
  await button(page, '签到').click()
  await says(page, '签到失败')
  await button(page, '签到').click()
  await expect(button(page, '已签到')).toBeDisabled()
  await button(page, '返回').click()

  // The chosen day outlasts a visit to another page.
  const tomorrow = dayjs().add(1, 'day')
  await row(tomorrow.format('YYYY年M月D日')).click()
  await row('查看考试培训>').click()
  await row('服务器维护专项培训').click()
  await expect(button(page, '未开始')).toBeDisabled()
  await row('机架式服务器维护入门').click()
  await says(page, '培训未开始')
  await button(page, '返回').click()
  await page.getByRole('tab', { name: '进行中' }).click()
  await page.getByRole('tab', { name: '培训' }).click()
  await expect(shown(page).locator('.to-do')).toHaveText([/激光打印机维修实训.*已签入.*待考试/])
  await button(page, '返回').click()
  // The date in front of the name shows that the calendar still stands on tomorrow.
  await row(`(${tomorrow.format('YYYY-MM-DD')}) 打印机维修综合考试`).click()
  await expect(button(page, '开始考试')).toBeVisible()

  // Code 302 comes in the body of the answer, not as an HTTP redirect, so the page itself has to
  // turn to the login.
  server.fail('QW_API_getTrainPlanDetail', { code: 302, msg: '请重新登录' })
  await openPage(page, 'pages/module/train/detail', { id: 'training-printers' })
  await expect(page).toHaveURL(/login\/login/)
})

test('the next morning the calendar lists the exams of the new day', async ({ page }) => {
  const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD')
  const exams = shown(page).getByRole('button', { name: '去考试' })
  await startAt(page, 'engineer', 'pages/module/train/train')
  await expect(exams.nth(1)).toBeVisible()
  await setVisible(page, false)
  // The real answer is fetched and only its `currentDate` is moved on. The route is set while the
  // page is hidden, so the reload on showing it again brings the new day, although the browser's
  // own clock still says today.
  await page.route('**/my/getMyPlanList', async (route) => {
    const json = (await (await route.fetch()).json()) as { data: object }
    await route.fulfill({ json: { ...json, data: { ...json.data, currentDate: tomorrow } } })
  })
  await setVisible(page, true)
  await expect(exams).toContainText([`(${tomorrow}) 打印机维修综合考试`])
})

test('a refused list of exams hides neither trainings nor courses', async ({ page, server }) => {
  // One refusal only, so that the retry button can succeed.
  server.fail('QW_API_getMyExamList', { code: 1, msg: '系统繁忙' }, 1)
  await startAt(page, 'engineer', 'pages/module/train/train')
  await expect(shown(page)).toContainText(/激光打印机维修实训\s*去培训/)
  await button(page, '重试').click()
  await expect(shown(page)).toContainText('去考试')

  server.fail('kv_api_course_getTodoExamList', { code: 1, msg: '系统繁忙' })
  await openPage(page, 'pages/module/myStudy/studyDetails', { id: 'course-printers' })
  await page.getByRole('tab', { name: '我的待办' }).click()
  await expect(shown(page).getByText('去学习').first()).toBeVisible()
})

test('a training that begins while its page is open can be signed in to, also when the answer is lost', async ({
  page,
  server,
}) => {
  const { window } = server.world.learning.trainings.find(({ id }) => id === 'training-printers')!
  // `window` belongs to the running backend, so assigning to it shifts the training. The original
  // start is kept here because the next line moves it an hour ahead, and it is put back later.
  const { start } = window
  window.start = Date.now() + 3_600_000
  await startAt(page, 'engineer', 'pages/module/train/detail', { id: 'training-printers' })
  await expect(button(page, '未开始')).toBeDisabled()
  window.start = start
  await setVisible(page, false)
  await setVisible(page, true)
  // The backend records the sign-in but its response is lost; the button must change all the same.
  server.fail('QW_API_getTrainPlanCheckIn', 'lose')
  await button(page, '签到').click()
  await expect(button(page, '已签到')).toBeDisabled()
})

test('a broadcast loads its whole address, and only a web address', async ({ page, server }) => {
  await signIn(page)
  server.fail('QW_API_LIVE_LIST', { status: 502 }, 1)
  await openPage(page, 'pages/module/live/list')
  await button(page, '重试').click()
  await page.getByRole('button', { name: '机房巡检常见问题答疑' }).click()
  await expect(page.frameLocator('iframe').getByText('机房巡检常见问题答疑')).toBeVisible()

  // `liveUrl` arrives as a page parameter, so a `javascript:` address has to end in a message and
  // not in the iframe.
  await openPage(page, 'pages/module/live/detail', { liveId: '1', liveUrl: 'javascript:alert(1)' })
  await expect(shown(page)).toContainText(/课件预览\s*无法打开此地址/)
})
