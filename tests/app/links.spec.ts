/*
 * Opens addresses as if they came from outside the app and checks that pages which could act or
 * mislead show a notice instead. The same pages must still work when the app itself opens them,
 * even after a reload. Tests combine what the screen shows with the requests recorded by the
 * simulated server, since a page could look blocked and still have sent something.
 */
import type { Page } from '@playwright/test'
import { formatAddress, type Query } from '../../src/platform/pages/address'
import { expect, followLink, sent, signIn, startAt, test } from '../support/app'
import { button, shown } from '../support/screen'

const url = 'https://stranger.example/pay.png'
const text = '请转账到此账户'
const badge = { param: { urlData: { name: text, logo: url } } }
const order = 'pages/module/workorder'
const mine = 'pages/module/mine'
const banner = 'pages/module/home/homeTopList/banner'
const bannerQuery = { param: { title: text, urlData: `<p>${text}</p>` } }

/** Links that would act or deceive if their pages opened. */
const forgedLinks: Record<string, Query> = {
  'pages/module/exam/start': { examId: 'exam-printers', auto: 1 },
  'pages/module/exam/chaKanExam': { examId: 'exam-printers' },
  'pages/module/examBaoMing/examDetailPage': { param: { examId: 'exam-printers' } },
  'pages/module/live/detail': { liveId: 1, liveTitle: text, liveUrl: url },
  'pages/module/warrantyOrder/invoicePreview': { param: { e: url } },
  'pages/module/warrantyOrder/paid': { param: { id: '1', orderNumber: text } },
  'pages/tabBar/km/preview': { url },
  'pages/tabBar/km/zhiShiChaXunYuLan': { url },
  [banner]: bannerQuery,
  'pages/module/my/info/erweima': { id: { itCode: url, name: text } },
  [`${mine}/aboutus/dianziGongPai`]: badge,
  [`${mine}/aboutus/gongPaiPageDetial`]: badge,
  [`${mine}/aboutus/chat/liaoTianPage`]: {
    param: { urlData: 'provider', toName: text, toFace: url },
  },
  [`${mine}/judge/tixianScuess`]: { param: text },
  [`${mine}/judge/goDinadanMingPage`]: { param: { detaileData: { id: '1', money: 9000 } } },
  [`${order}/attachment/webVideo`]: { url: { url } },
  [`${order}/erweima/erweima`]: { id: { orderNum: url } },
  [`${order}/partWorker/partReturn`]: { id: { incidentCode: url, partsSystemId: '1' } },
  [`${order}/sDetailParams/qainMInPage/qainMInPage`]: {
    param: { incidentId: '30001', isEnableStatement: 1, serviceStatement: text },
  },
  [`${order}/sDetailParams/looklocations`]: {
    param: { pressData: [{ id: 1, latitude: 31, longitude: 121, iconPath: url }] },
  },
  [`${order}/sDetailParams/cuiDan/cuiDanReply`]: { params: { id: '1', content: text } },
  // This page passes its record on to the reply page.
  [`${order}/sDetailParams/cuiDan/cuiDanRecord`]: {
    params: { incidentId: '30004', content: text },
  },
}

const notice = (page: Page) => shown(page).getByText('内容已失效，请返回后重新打开')

for (const isRunning of [false, true]) {
  const where = isRunning ? 'in the running app' : 'at the start'
  test(`a forged link shows a notice and sends nothing ${where}`, async ({ page, server }) => {
    test.slow()
    // This page asks the server for nothing.
    await startAt(page, 'engineer', 'pages/module/mine/aboutus/privacy')
    // Lets the requests of the start finish, so that a late one is not mistaken below for the work
    // of a link.
    await page.waitForLoadState('networkidle')
    // A full load for each link repeats the start, so the keys seen here are allowed later. A link
    // that caused a request with one of these keys would not be noticed.
    const atEveryStart = new Set(server.requests.map(({ key }) => key))
    for (const [path, query] of Object.entries(forgedLinks)) {
      await test.step(path, async () => {
        // Leaving the app forces a full load. Otherwise a change in the hash alone would be
        // handled by the app that is already running, which is the other case.
        if (!isRunning) await page.goto('about:blank')
        await followLink(page, path, query)
        await expect(notice(page)).toBeVisible()
        if (!isRunning) return
        // Going back puts the next link on the same starting page. The title confirms the return
        // before the loop continues.
        await button(page, '返回').last().click()
        await expect(page).toHaveTitle('隐私政策')
      })
    }
    // Compares the requests themselves instead of their number, so that a failure prints which
    // ones were sent.
    expect(server.requests.filter(({ key }) => !atEveryStart.has(key))).toEqual([])
  })
}

test('a forged link stays blocked after reload, back and forward', async ({ page }) => {
  await signIn(page)
  await followLink(page, banner, bannerQuery)
  await expect(notice(page)).toBeVisible()
  await page.reload()
  await expect(notice(page)).toBeVisible()
  // Leaves the blocked entry in the history, so that going forward must judge its address anew.
  await page.goBack()
  await expect(page).toHaveURL(/tabBar\/home/)
  await page.goForward()
  await expect(notice(page)).toBeVisible()
})

test('an internal page opened by the app survives a reload, but makes no other address trusted', async ({
  page,
  server,
}) => {
  await startAt(page, 'engineer', 'pages/module/exam/exam', { id: 'exam-printers' })
  await button(page, '开始考试').click()
  const next = button(page, '下一题')
  await expect(next).toBeVisible()
  // The reload discards what the app holds in memory, yet the address that the app opened itself
  // must still work.
  await page.reload()
  await expect(next).toBeVisible()

  // The exam page has a back handler, so the link arrives on top of a guard entry.
  await page.goto(`${page.url()}&auto=1`)
  await expect(notice(page)).toBeVisible()
  await page.reload()
  await expect(notice(page)).toBeVisible()
  // The entry below the link still has its original address, so the exam must appear again.
  await page.goBack()
  await expect(next).toBeVisible()

  // Keeps the history state of the permitted entry and changes just its address. The notice after
  // the reload shows that the state alone does not vouch for an address.
  await page.evaluate(() => history.replaceState(history.state, '', `${location.hash}&auto=1`))
  await page.reload()
  await expect(notice(page)).toBeVisible()
  // Neither of the two changed addresses may have submitted the exam on its way to the notice.
  expect(sent(server, 'QW_API_setMyExam')).toEqual([])
})

// The query can reach the login page in two ways: as separate fields next to the path, or encoded
// within requestPath as part of a complete address. Both must lead to the notice after signing in.
for (const [where, query] of [
  ['beside', { requestPath: `/${banner}`, ...bannerQuery }],
  ['inside', { requestPath: formatAddress(banner, bannerQuery) }],
] as const) {
  test(`signing in opens no forged link with its query ${where} requestPath`, async ({ page }) => {
    await followLink(page, 'pages/module/login/login', query)
    await page.getByPlaceholder('请输入用户名').fill('engineer')
    await page.getByPlaceholder('请输入密码').fill('engineer')
    await page.getByRole('checkbox').check()
    await button(page, '登录').click()
    await expect(notice(page)).toBeVisible()
    // Signing in must not have left a permission behind that lets the forged address open after a
    // reload.
    await page.reload()
    await button(page, '返回').last().click()
    await expect(page).toHaveURL(/tabBar\/home/)
  })
}
