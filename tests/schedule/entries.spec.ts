/*
 * Follows entries from the form to the calendar and back: a visit booked in an order, an entry of
 * the engineer's own, and what is shown when answers come late or fail. Expected values are
 * largely taken from the test's own back end or reckoned from today, so the tests are not tied to
 * a fixed date. Failures are set up for a single request, after which the same action has to
 * succeed.
 */
import type { Page, Route } from '@playwright/test'
import { dateFromToday, dateText, formatDate } from '../../src/core/values/dates'
import { expect, sent, signIn, startAt, test } from '../support/app'
import { pickVisitTime, take } from '../support/order'
import { button, choose, pickPhoto, row, says, shown } from '../support/screen'

const schedulePage = 'pages/module/schedule/schedule'
const day = (page: Page, date: string) =>
  shown(page).getByRole('button', { name: formatDate(date, 'YYYY年M月D日') })
const card = (page: Page, name: string) =>
  shown(page).getByRole('listitem').getByRole('button', { name })
const detail = (page: Page) => page.getByRole('dialog', { name: '日程详情' })
const closeDetail = (page: Page) => detail(page).getByText('关闭', { exact: true }).click()

test('a booked visit shows in the calendar', async ({ page, server }) => {
  const order = server.world.incidents.find('30011')
  await startAt(page, 'engineer', 'pages/module/workorder/detail', {
    id: { id: order.id },
  })
  await page.getByLabel('沟通记录').fill('客户上午在场')
  await page.getByLabel('故障设备数量').fill('1')
  await pickVisitTime(page)
  await take(page, '下一步')

  // Starts the app afresh at home, so the visit has to come from the back end and not from what
  // the order page still holds.
  await signIn(page)
  await button(page, '日程').click()
  await expect(day(page, dateText())).toHaveAccessibleName(/有安排/)
  await shown(page)
    .getByRole('listitem')
    .filter({ has: page.locator('time', { hasText: '09:00' }) })
    .getByRole('button', { name: order.code })
    .click()
  await expect(detail(page)).toContainText(`预约时间：${dateText()} 09:00`)
  await expect(detail(page)).toContainText('服务内容：复印机扫描件有黑线')
  await expect(detail(page)).toContainText(order.customer.address)
  await closeDetail(page)
  await button(page, '返回').click()
  await expect(page).toHaveURL(/tabBar\/home\/home/)
})

test('an own entry with a photo is saved and shown; a refusal keeps the input', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', schedulePage)
  await button(page, '新增日程').click()
  // Saves the empty form first: the reason is the first thing it must ask for.
  await button(page, '保存').click()
  await says(page, '请选择占用原因')
  await choose(page, '占用原因', '项目支持')
  await page.getByPlaceholder('请输入项目名称').fill('门店改造')
  await page.getByPlaceholder('请输入单号').fill('XM-7')
  await page.getByPlaceholder('请输入内容标题').fill('收银台布线')
  await page.getByPlaceholder('请输入内容描述').fill('带 50 米网线')
  await choose(page, '上门省市', '江苏省', '苏州市')
  await button(page, '确定').click()
  await expect(shown(page).getByText('江苏省-苏州市')).toBeVisible()
  await page.getByPlaceholder('请输入详细地址').fill('观前街 1 号')

  await page.getByRole('switch').click()
  // Switched on and off again, the form must hold no start time left over from the whole day,
  // which is why the save below is refused.
  await page.getByRole('switch').click()
  await button(page, '保存').click()
  await says(page, '请选择开始时间')
  // On for good this time: the entry is sent with dateType 1, from 00:00 to 23:59.
  await page.getByRole('switch').click()
  // Fails the first upload only, so the photo has to offer a retry, which then goes through.
  server.fail('QW_API_INC_saveFilesByOss', { status: 502 }, 1)
  await pickPhoto(page, { albumOnly: true })
  // The tile is small: its middle must not belong to the delete button.
  await row(page, '重试').click()
  await expect(page.getByRole('button', { name: /^IMG_1/ })).toBeVisible()

  server.fail('saveEngineerCalendar', { code: 500, msg: '该时段已被占用' }, 1)
  await button(page, '保存').click()
  await says(page, '该时段已被占用')
  // Nothing is typed again after the refusal. The body checked below therefore also proves that
  // the form kept its input.
  await button(page, '保存').click()
  await says(page, '保存成功')
  expect(sent(server, 'saveEngineerCalendar').at(-1)).toEqual({
    occupationReasons: '2',
    projectName: '门店改造',
    incidentCode: 'XM-7',
    title: '收银台布线',
    content: '带 50 米网线',
    provinceName: '江苏省',
    cityName: '苏州市',
    provinceId: '320000',
    cityId: '320500',
    address: '观前街 1 号',
    dateType: '1',
    startDate: `${dateText()} 00:00`,
    endDate: `${dateText()} 23:59`,
    files: server.world.files.list.at(-1)?.id,
  })

  await card(page, 'XM-7').click()
  await expect(detail(page)).toContainText(`${dateText()} 00:00 ~ ${dateText()} 23:59`)
  await expect(detail(page)).toContainText('上门省市：江苏省苏州市')
  // A picture that fails to load has a natural width of 0, so this checks that the stored file
  // really arrives.
  await expect(detail(page).locator('img')).toHaveJSProperty('naturalWidth', 1)
  await closeDetail(page)
  await button(page, '新增日程').click()
  // After a successful save, a new entry must start from an empty form.
  await expect(shown(page).getByText('请选择占用原因')).toBeVisible()
})

test('late answers never replace those of the latest choice', async ({ page, server }) => {
  await startAt(page, 'engineer', schedulePage)
  await expect(card(page, '服务站周例会')).toBeVisible()

  /** Holds back the next request to a path. The returned function lets it go and awaits its answer. */
  async function hold(path: string) {
    let held: Route | undefined
    // Keeps the first matching request and lets later ones pass, so a newer answer can overtake
    // the held one.
    await page.route(`**/${path}`, (route) => (held ? route.continue() : void (held = route)))
    return async () => {
      if (!held) throw new Error(`No request to ${path}`)
      await held.continue()
      // Waits for the whole answer and then for a frame, so that the page has had the chance to
      // show it. Without this, the checks that follow could pass before the late answer has any
      // effect.
      await (await held.request().response())?.finished()
      await page.evaluate(() => new Promise(requestAnimationFrame))
    }
  }

  // Must be in place before the click that sends the request. The second card's request then goes
  // through while the first still waits.
  const answerDetail = await hold('getEngineerCalendarDetail')
  await card(page, server.world.incidents.find('30013').code).click()
  await closeDetail(page)
  await card(page, '服务站周例会').click()
  await expect(detail(page)).toContainText('标题：服务站周例会')
  await answerDetail()
  await expect(detail(page)).toContainText('标题：服务站周例会')
  await expect(detail(page)).not.toContainText('上门省市')
  await closeDetail(page)

  // Two months ahead there are no entries and no marks.
  await page.getByRole('tab', { name: '日视图' }).click()
  // Clicks inside the page in one go, which is much quicker than sixty separate clicks from the
  // test.
  await button(page, '后一天').evaluate((arrow: HTMLElement) => {
    for (let days = 0; days < 60; days++) arrow.click()
  })
  // Set before the change of view, so that it catches the request for marks that the month view
  // sends.
  const answerMarks = await hold('getEngineerCalendarDate')
  await page.getByRole('tab', { name: '月视图' }).click()
  // Set only now, so that it catches the rows of the day clicked next and not those of a day
  // chosen before.
  const answerRows = await hold('home/calendar')
  await shown(page)
    .getByRole('button', { name: /年\d+月/, pressed: false })
    .nth(15)
    .click()
  await button(page, '回到今天').click()
  await expect(day(page, dateText())).toHaveAccessibleName(/有安排/)
  await expect(card(page, '服务站周例会')).toBeVisible()
  // Both late answers belong to the distant month and are empty. If either were accepted, today's
  // mark or the meeting would vanish.
  await answerMarks()
  await answerRows()
  await expect(day(page, dateText())).toHaveAccessibleName(/有安排/)
  await expect(card(page, '服务站周例会')).toBeVisible()
})

test('a day that fails to load shows no entries of another day', async ({ page, server }) => {
  await startAt(page, 'engineer', schedulePage)
  await expect(card(page, '服务站周例会')).toBeVisible()
  server.fail('getCalendarDate', { code: 500, msg: '系统繁忙' }, 1)
  await day(page, dateFromToday(2, 'day')).click()
  await says(page, '系统繁忙')
  // The old rows must go even though no new ones have come, or they would pass for those of the
  // chosen day.
  await expect(card(page, '服务站周例会')).toBeHidden()
  // The failure was set for one request, so the retry gets the real rows.
  await button(page, '重试').click()
  await expect(card(page, 'XM2600318')).toBeVisible()
})
