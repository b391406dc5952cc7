/*
 * Checks the sharing of an invitation code and the daily clock-in with its points. The first test
 * catches the link that the app shares and opens it in a second browser; the other follows a
 * clock-in from the calendar to the list of points. Both begin with one server failure, to show
 * that the page recovers from it.
 */
import dayjs from 'dayjs'
import { expect, openPage, otherBrowser, sent, startAt, test } from '../support/app'
import { button, says, shown } from '../support/screen'

test('a shared invitation shows its code to someone who is not signed in', async ({
  page,
  server,
}) => {
  await page.addInitScript(() => {
    // Keeps the shared link where the test can read it, in place of the system's share dialog.
    navigator.share = async (message) => sessionStorage.setItem('shared', message?.url ?? '')
  })
  server.fail('QW_SP_get_InvitationCode', { code: 500, msg: '服务繁忙' }, 1)
  await startAt(page, 'engineer', 'pages/module/my/inviteCode/currentCode')
  await button(page, '重试').click()
  await expect(shown(page).getByRole('row')).toHaveCount(3)
  await button(page, '分享给好友').click()
  // waitForFunction goes on until the value is truthy, so neither a missing entry nor an empty
  // link ends the wait.
  const shared = await page.waitForFunction(() => sessionStorage.getItem('shared'))
  const url = String(await shared.jsonValue())
  // The code travels as JSON, hence the quotes, encoded as %22, on both sides of it.
  expect(url).toContain('/h5/#/pages/module/my/inviteCode/shareInviteCode?code=%22QW0101%22&time=')

  const visitor = await otherBrowser(page)
  await visitor.goto(url)
  await expect(shown(visitor)).toContainText('邀请码：QW0101')
  await expect(visitor.getByText('有效期截止到')).toHaveText(/-\d\d 23:59$/)
})

test('a daily clock-in counts once the server has it, and earns points', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', 'pages/module/mine/aboutus/ImportCalendar')
  server.fail('QW_API_clockIn', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '签到').click()
  await says(page, '系统繁忙')
  await button(page, '立即签到').click()
  await says(page, `签到成功${dayjs().date()}号`)
  await expect(page.getByRole('img', { name: '今日已签到' })).toBeVisible()

  const month = dayjs().subtract(1, 'month')
  await button(page, '上个月').click()
  const { dailyClockIns } = server.world
  // The expected number comes from the server's own data, so it holds in whatever month the test
  // runs.
  const signed = dailyClockIns.filter(({ time }) => month.isSame(time, 'month'))
  await expect(shown(page)).toContainText(`当前已签到 ${signed.length} 天`)
  // The last request must span the whole month: for one of 30 days, from the 1st at 00:00:00 to
  // the 30th at 23:59:59.
  expect(sent(server, 'QW_API_clockInRecord').at(-1)).toEqual({
    itCode: 'engineer',
    startclockInTime: month.format('YYYY-MM-01 00:00:00'),
    endclockInTime: month.format(`YYYY-MM-${month.daysInMonth()} 23:59:59`),
  })
  // `day(-1)` is the Saturday before the week, counted from Sunday, in which the month ends. If
  // the 30th is a Wednesday, that week starts on the 27th and the 26th is clicked. The result lies
  // one to seven days before the month's end, so it stays in the month.
  await button(page, `${month.endOf('month').day(-1).date()}`).click()
  await says(page, '不支持补签')

  await openPage(page, 'pages/module/mine/aboutus/daKaNumPage')
  const rows = shown(page).getByRole('article')
  await expect(rows.first()).toHaveText(
    new RegExp(`^${dayjs().format('YYYY-MM-DD')} ..:..打卡\\+5分`),
  )
  // Scrolling to the last row makes the list load the rest, which the count below expects in full.
  await rows.last().scrollIntoViewIfNeeded()
  await expect(rows).toHaveCount(dailyClockIns.length)
})
