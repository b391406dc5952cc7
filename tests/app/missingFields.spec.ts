/*
 * Walks through the app in tours, one test for each, and looks for traces of absent values in the
 * visible text. A tour thins out the answers, starts the app as its user and then opens its pages
 * one after another in the same session. Every page is checked once when it opens and again after
 * a click on each further tab.
 */
import type { Page } from '@playwright/test'
import { dateText } from '../../src/core/values/dates'
import type { pages } from '../../src/pages'
import type { Query } from '../../src/platform/pages/address'
import { expect, openPage, startAt, test } from '../support/app'
import { shown } from '../support/screen'
import { answersShown, omitFromAnswers } from '../support/sparse'

/*
 * The server may leave out a field instead of sending null. Opens the main lists and details with
 * such answers, and each of their tabs. The fixture fails a test on any page error.
 */

type Path = keyof typeof pages extends `pages/${infer Rest}` ? Rest : never
/**
 * A plain path opens without a query. Paths are written without the leading "pages/", which the
 * loop below puts back, and the compiler rejects one that the page table does not contain.
 */
type Visit = Path | [Path, Query]

/**
 * The detail page takes its record nested under "id": order('30011') gives { id: { id: '30011' }
 * }.
 */
const order = (id: string) => ({ id: { id } })
const board = { kanbanId: '12', boardType: 'team' }

/**
 * The name becomes part of the test's title. The user decides which account opens the visits, so
 * pages are grouped by an account that can show them with data.
 */
const tours: [name: string, user: string, visits: Visit[]][] = [
  [
    'orders',
    'engineer',
    [
      'tabBar/home/home',
      'tabBar/workorder/workorderlist',
      ['module/workorder/detail', order('30011')],
      ['module/workorder/detail', order('30013')],
      ['module/workorder/project-detail', order('30018')],
      'module/warrantyOrder/orderList',
      'module/home/homeTopList/notice',
      'module/schedule/schedule',
    ],
  ],
  [
    'tasks and learning',
    'engineer',
    [
      'module/task/taskCenter',
      ['module/task/subtask', { id: '12' }],
      ['module/task/task', { id: '102', ...board }],
      ['module/task/taskItem', { id: '202', taskId: '102', ...board }],
      ['module/task/jobDetail', { taskDetailId: '301' }],
      'module/train/train',
      ['module/train/detail', { id: 'training-printers' }],
      ['module/exam/exam', { id: 'exam-printers' }],
      'module/examBaoMing/myPageZhengShuTab',
      'module/myStudy/myStudyPage',
      ['module/myStudy/studyDetails', { id: 'course-printers' }],
    ],
  ],
  [
    'profile',
    'engineer',
    [
      'tabBar/my/my',
      'module/my/info/info',
      'module/my/info/selectCityList',
      'module/my/productLine/selectedLine',
      'module/my/inviteCode/currentCode',
      'module/mine/aboutus/addressList',
      'module/mine/aboutus/daKaNumPage',
      'module/mine/aboutus/gongPaiPage',
      'module/mine/aboutus/chat/chatList',
    ],
  ],
  [
    'wallet',
    'provider',
    ['tabBar/my/my', 'module/mine/judge/wallets/mywallet', 'module/mine/judge/yinXingKa'],
  ],
  ['parts', 'stockist', ['tabBar/parts/parts']],
  [
    'order history',
    'onsite',
    [
      ['module/workorder/detail', order('30150')],
      ['module/workorder/attachment/attachment', { id: { incidentId: '30150' } }],
      [
        'module/workorder/progress-hui-Bao-Page/gongDan-hui-Bao-Page',
        { param: { incidentId: '30150' } },
      ],
    ],
  ],
  [
    'rejected forms and fees',
    'applicant',
    ['tabBar/other/fu-jian-bo-hui/rejectPendingTabPage', 'tabBar/other/specialFee/waitSpecialCost'],
  ],
  [
    'coordination',
    'coordinator',
    [
      'module/monitor/Regionalkanban/Regionalkanban',
      'module/workerQuYu/guanDan-teFei-shenHe/gongPage',
      'tabBar/other/waitAppointment',
    ],
  ],
  [
    'boards',
    'supervisor',
    [
      'module/monitor/area/area-board',
      'module/monitor/Customer/Customer',
      'module/monitor/nationalCoordination/nationalCoordination',
      'module/monitor/qiangDanCount/qiangDanCount',
      ['module/monitor/qiangDanCount/todayDanCount', { param: { type: 1, time: dateText() } }],
      'module/monitor/weiDuanDan/weiDuanDanTotal',
      'module/monitor/inDoorPreview/inDoorPreview',
    ],
  ],
]

async function expectReadable(page: Page, where: string) {
  await expect(shown(page)).toBeVisible()
  // The text below is read once, without retries, so the answers must be on the screen first. The
  // check is soft: one unreadable page is reported with its path, and the tour goes on to the
  // next.
  await answersShown(page)
  // A page that fails to load would prove nothing.
  expect
    .soft(await shown(page).innerText(), where)
    .not.toMatch(/undefined|NaN|Invalid Date|加载失败|内容已失效/)
}

for (const [name, user, visits] of tours) {
  test(`${name}: pages cope with answers that lack optional fields`, async ({ page }) => {
    // Must come before the start, so that it also covers the first requests of the app.
    await omitFromAnswers(page)
    // Starts on a page that asks the server for nothing, so that the first visit is the first page
    // under test.
    await startAt(page, user, 'pages/module/mine/aboutus/privacy')
    for (const visit of visits) {
      // Both forms become a tuple; for a plain path the query is undefined.
      const [path, query] = typeof visit === 'string' ? [visit] : visit
      await openPage(page, `pages/${path}`, query)
      await expectReadable(page, path)
      const tabs = shown(page).getByRole('tab')
      // Starts at 1 because the check above has covered the page as it opened. With three tabs it
      // clicks indexes 1 and 2, reported as tab 2 and tab 3; a page without tabs skips the loop.
      // The count is read anew in each round, as a click may change the tabs.
      for (let index = 1; index < (await tabs.count()); index++) {
        // A prompt of the page may cover its tabs.
        await tabs.nth(index).dispatchEvent('click')
        await expectReadable(page, `${path}, tab ${index + 1}`)
      }
    }
  })
}
