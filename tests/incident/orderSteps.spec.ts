/*
 * Takes orders through their steps in a browser and checks that input survives failures, reloads
 * and navigation, and that a step is posted once and for the right order. Orders from
 * `server.world` are live objects, so a test can read the result of a tap from them or change an
 * order behind the page's back. `server.fail` sets how a request ends, `holdBack` delays one until
 * its release function is called, and `page.route` rewrites answers. All of these must be in place
 * before the action that sends the request. Where a step asks for confirmation, `answer` comes
 * between the tap and the post.
 */
import type { Locator, Page } from '@playwright/test'
import { currentOf, move } from '../../backend/areas/incident/records'
import { expect, openPage, sent, test } from '../support/app'
import { holdBack } from '../support/network'
import { openOrder, pickVisitTime, sign, take } from '../support/order'
import {
  addPhoto,
  answer,
  asks,
  button,
  pickPhoto,
  row,
  says,
  sheetsOfPdf,
  shown,
} from '../support/screen'

/** An engineer takes an order through its steps. */

const office = { latitude: 31.18943, longitude: 121.43746 }
test.use({ permissions: ['geolocation'], geolocation: office })

/** Opens a menu entry whose page marks the order for reloading. */
const feeRequest = 8

test('an order goes from its acceptance to the end of the visit', async ({ page, server }) => {
  // Triples the time limit, since this one test walks through a whole visit.
  test.slow()
  const order = server.world.incidents.find('30001')
  await openOrder(page, '30001')
  await take(page, '接单')
  expect(order.engineer).toBe('engineer')

  await page.getByLabel('沟通记录').fill('客户周五上午在场，进门需登记 100%')
  await button(page, '下一步').click()
  await says(page, '请输入 故障设备数量')
  // Typed key by key, so that the field can drop the letters as they come: of 2abc only the 2
  // remains.
  await page.getByLabel('故障设备数量').pressSequentially('2abc')
  await expect(page.getByLabel('故障设备数量')).toHaveValue('2')
  await pickVisitTime(page)
  await expect(page.getByRole('button', { name: '上门时段' })).toHaveText('上午/09:00')
  await take(page, '下一步')
  // Taking the step has added a record for the next one, so the finished step is now second to
  // last.
  expect(order.records.at(-2)?.values.get('沟通记录')?.value).toContain('登记 100%')

  // On the road the customer asks for another day, and calls back.
  await button(page, '挂起').click()
  await page.getByText('挂起原因', { exact: true }).first().click()
  await page.getByRole('option', { name: '客户不在现场' }).click()
  await page.getByText('计划解挂时间', { exact: true }).click()
  await button(page, '确定').last().click()
  await button(page, '提交').click()
  await button(page, '解挂').click()
  await says(page, '此工单已自动解挂')

  await take(page, '上门出发')
  // The appointment picked above is moved to the present directly in the back end, so that the
  // check-in and the arrival take place at the time of the visit.
  order.visitTime = new Date()
  await page.getByText('打卡', { exact: true }).click()
  await expect(page.getByText('已打卡')).toBeVisible()
  await take(page, '到达现场')

  await button(page, '离开现场').click()
  await says(page, '请先点击确认‘服务步骤（SSP）’')
  // `all` doesn't wait for elements to appear. The message before it makes sure that the page is
  // ready and the list of switches complete.
  for (const step of await page.getByRole('switch').all()) await step.click()
  await button(page, '离开现场').click()
  await says(page, '请上传 现场照片')
  await addPhoto(page)
  await page.getByLabel('开始处理时间').click()
  await button(page, '确定').click()
  await page.getByLabel('处理说明').fill('更换进纸搓轮')
  // Each tap uncovers the next thing that is missing: service steps, photo, signature, fault
  // category. A change to the order of these checks breaks the expectations here.
  await button(page, '离开现场').click()
  await says(page, '请您去点击签名!')
  await sign(page)
  await button(page, '离开现场').click()
  await says(page, '故障分类确认未选择！')
  await page.getByText('请点击选择故障分类').click()
  await page.getByRole('option', { name: '硬件故障' }).click()
  await page.getByRole('option', { name: '打印设备' }).click()
  await button(page, '确认').click()
  await take(page, '离开现场')

  // Every step posts to the same request, so the last one belongs to 离开现场. The coordinates are
  // taken out because they are converted and can't be compared exactly.
  const { latitude, longitude, ...body } = server.requests.findLast(
    ({ key }) => key === 'QW_API_INC_NEXT_STEP',
  )?.body as Record<string, string>
  // The category is sent as the path through both levels, ids joined by a comma and names by a
  // slash.
  expect(body).toMatchObject({
    isStatement: '1',
    breakdownClassifyId: '1,11',
    breakdownClassifyName: '硬件故障/打印设备',
    isSkip: '0',
  })
  // The back end's GCJ-02 coordinates differ from GPS coordinates by a few hundred metres.
  expect(Number(latitude) - office.latitude).not.toBe(0)
  // One digit of precision allows a difference of less than 0.05 degrees, enough for the shift
  // between the two systems but not for another city.
  expect(Number(longitude)).toBeCloseTo(office.longitude, 1)

  await button(page, '关单').click()
  await expect(page).toHaveURL(/sDetailPop\/close/)
})

test('a refused and an unanswered step keep what was typed and photographed', async ({
  page,
  server,
}) => {
  await openOrder(page, '30024')
  await page.getByLabel('巡检设备数量').fill('24')
  await page.getByLabel('巡检结论').click()
  await page.getByRole('option', { name: '有隐患，已处理' }).click()
  await addPhoto(page)
  await page.getByLabel('发现的问题').fill('3 号柜风扇异响')
  // Runs after each kind of failure. The count of one also shows that a repeated attempt doesn't
  // add the photo a second time.
  const isKept = async () => {
    await expect(page.getByLabel('发现的问题')).toHaveValue('3 号柜风扇异响')
    await expect(page.getByRole('button', { name: '巡检结论' })).toHaveText('有隐患，已处理')
    await expect(page.getByRole('button', { name: /^IMG_1/ })).toHaveCount(1)
  }

  // The form is stored before the question about the step appears, so this failure shows up
  // without an answer to any dialog. The refusal further down comes from the step itself, after
  // the answer.
  server.fail('QW_API_INC_TEMP_SAVE', 'drop')
  await button(page, '完成巡检').click()
  await says(page, '数据异常')
  await isKept()
  server.heal('QW_API_INC_TEMP_SAVE')

  server.fail('QW_API_INC_NEXT_STEP', { code: 1, msg: '请先联系客户' }, 1)
  await button(page, '完成巡检').click()
  await answer(page)
  await says(page, '请先联系客户')
  await isKept()

  // The answer is lost, but the reloaded order shows that the step was taken.
  server.fail('QW_API_INC_NEXT_STEP', 'lose', 1)
  await button(page, '完成巡检').click()
  await answer(page)
  await asks(page, '当前单据下一步成功！')
  await answer(page)
  await expect(button(page, '关单')).toBeVisible()
})

test('what was entered outlives a reload and the page itself', async ({ page, server }) => {
  server.world.incidents.find('30011').extraActions = [feeRequest]
  await openOrder(page, '30011')
  await page.getByLabel('沟通记录').fill('先打客户手机')
  // Set while the order is still open, so that the reload on the way back from the fee page is the
  // one that fails.
  server.fail('getIncActivityForm', 'drop')
  await page.getByRole('button', { name: '更多' }).click()
  await page.getByText('特费申请').first().click()
  await expect(page).toHaveURL(/apSpecEx/)
  await page.goBack()
  await says(page, '加载失败')
  await expect(page.getByLabel('沟通记录')).toHaveValue('先打客户手机')
  // Reloading the step's form failed, so the tap loads it first.
  const forms = () => server.requests.filter(({ key }) => key === 'getIncActivityForm').length
  server.heal('getIncActivityForm')
  const before = forms()
  await button(page, '下一步').click()
  // This message needs the form's list of required fields, so it shows that the form was loaded
  // and checked within the same tap. The count confirms exactly one load.
  await says(page, '请输入 故障设备数量')
  expect(forms()).toBe(before + 1)

  await page.goBack()
  await expect(page).toHaveURL(/home/)
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30011' } })
  await expect(page.getByLabel('沟通记录')).toHaveValue('先打客户手机')

  await button(page, '暂存').click()
  await says(page, '暂存成功')
  // Typed after the save, so it exists only on the device, while 沟通记录 is also stored on the
  // server. Reopening the order must bring back both.
  await page.getByLabel('现场联系人').fill('前台小李')
  await openPage(page, 'pages/tabBar/home/home')
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30011' } })
  await expect(shown(page).getByLabel('沟通记录')).toHaveValue('先打客户手机')
  await expect(shown(page).getByLabel('现场联系人')).toHaveValue('前台小李')
})

test('a tap during a reload waits for the form, which takes no input meanwhile', async ({
  page,
  server,
}) => {
  server.world.incidents.find('30011').extraActions = [feeRequest]
  await openOrder(page, '30011')
  await page.getByLabel('沟通记录').fill('先打客户手机')
  await page.getByRole('button', { name: '更多' }).click()
  await page.getByText('特费申请').first().click()
  await expect(page).toHaveURL(/apSpecEx/)
  // These are the live values of the current record. Filling in the contact here stands for a
  // change made elsewhere while the engineer is on the fee page.
  const { values } = currentOf(server.world.incidents.find('30011'))
  values.set('现场联系人', { value: '前台小李' })
  // Installed before going back, so that it catches the form request of that reload.
  const release = await holdBack(page, 'getIncActivityForm')
  await page.goBack()
  await button(page, '暂存').click()
  // Typed while the form is held back. Neither the field nor the saved value may contain the added
  // characters.
  await page.getByLabel('沟通记录').fill('先打客户手机，再')
  release()
  await says(page, '暂存成功')
  await expect(page.getByLabel('沟通记录')).toHaveValue('先打客户手机')
  expect(values.get('沟通记录')?.value).toBe('先打客户手机')
  // Had the save gone ahead with the form from before the reload, it could have replaced this
  // contact with an empty one.
  expect(values.get('现场联系人')?.value).toBe('前台小李')
})

test('the focused field stays above the buttons', async ({ page }) => {
  // The window size with the keyboard open.
  await page.setViewportSize({ width: 390, height: 500 })
  // The field scrolls into view in the frame after a keystroke.
  const isAbove = (field: Locator, buttons: Locator) =>
    expect(async () => {
      const [upper, lower] = [await field.boundingBox(), await buttons.boundingBox()]
      expect((upper?.y ?? 0) + (upper?.height ?? 0)).toBeLessThan(lower?.y ?? 0)
    }).toPass({ timeout: 10_000 })
  await openOrder(page, '30011')
  await page.getByLabel('沟通记录').focus()
  // Tab leaves the scrolling to the page. A Playwright click would bring the field into view by
  // itself and hide a failure.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  const count = page.getByLabel('故障设备数量')
  await expect(count).toBeFocused()
  await isAbove(count, page.getByRole('navigation', { name: '工单操作' }))

  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30013' } })
  await button(page, '挂起').click()
  const remarks = page.getByLabel('备注')
  // Fourteen line breaks make 15 lines, so the end of the text lies far below the field's start
  // when the last key is pressed.
  await remarks.pressSequentially('客户下午开会\n'.repeat(14) + '另约时间')
  await isAbove(remarks, button(page, '提交'))
})

test('leaving during an upload asks first', async ({ page, server }) => {
  await openOrder(page, '30021')
  // A stalled upload starts but doesn't finish, which keeps the page in the state that this test
  // needs.
  server.fail('oss', 'stall')
  // The wait is set up before the photo is picked, as a request sent earlier than the wait would
  // be missed. Awaiting it afterwards guarantees that the upload is under way when the test goes
  // back.
  const upload = page.waitForRequest((request) =>
    Boolean(request.headers()['content-type']?.startsWith('multipart')),
  )
  await pickPhoto(page)
  await upload
  await page.goBack()
  await expect(page.getByRole('alertdialog')).toContainText('有文件尚未上传完成')
  await answer(page, '取消')
  await button(page, '离开现场').click()
  await says(page, '文件正在上传，请稍候')
  // The page's own back button asks the same question as the browser's, and this time the answer
  // lets the page go.
  await button(page, '返回').click()
  await answer(page)
  await expect(page).toHaveURL(/home/)
})

test('the bar works while the form still loads, and a refused form doesn’t block the step', async ({
  page,
  server,
}) => {
  const order = server.world.incidents.find('30013')
  // The order is hung up directly in the back end, so the bar offers 解挂 as soon as it appears.
  order.hangUp = { reason: '等待备件', begin: new Date(), until: '' }
  const release = await holdBack(page, 'getIncActivityForm')
  await openOrder(page, '30013')
  await button(page, '解挂').click()
  await says(page, '此工单已自动解挂')
  await shown(page).getByRole('button', { name: '更多' }).click()
  await expect(shown(page).getByRole('dialog', { name: '更多' })).toBeVisible()
  // Closes the menu and leaves the order open; the step below is taken on the same page.
  await page.goBack()

  // The refusal is set before the release, so the held request runs into it. A form that the
  // server refuses doesn't stop the step, whereas one that failed to load is fetched again on the
  // tap.
  server.fail('getIncActivityForm', { code: 1, msg: '表单未配置' })
  release()
  await says(page, '表单未配置')
  await take(page, '上门出发')
  await expect(button(page, '到达现场')).toBeVisible()
})

test('暂存 saves the texts and the stored photos while another photo has failed', async ({
  page,
  server,
}) => {
  await openOrder(page, '30024')
  await addPhoto(page)
  // The first photo is already stored, so the failure concerns the second one alone.
  server.fail('oss', 'drop')
  await pickPhoto(page)
  const retry = row(page, '重试')
  await expect(retry).toBeVisible()
  await page.getByLabel('发现的问题').fill('3 号柜风扇异响')
  await button(page, '暂存').click()
  await says(page, '暂存成功')
  const { values } = currentOf(server.world.incidents.find('30024'))
  expect(values.get('发现的问题')?.value).toBe('3 号柜风扇异响')
  // Remembers the value with one photo, which the last check uses as the beginning of the value
  // with two.
  const stored = values.get('机房照片')?.value
  expect(stored).toBeTruthy()

  server.heal('oss')
  await retry.click()
  await expect(row(page, /^IMG_1/)).toHaveCount(2)
  await button(page, '暂存').click()
  // The photos are joined by commas in the order they were added: if a1 was stored, a value such
  // as a1,b2 passes and b2,a1 doesn't. Polling gives the second save time to arrive.
  await expect.poll(() => values.get('机房照片')?.value).toMatch(new RegExp(`^${stored},.`))
})

/** Opens a step form whose first field has this file as its template. */
async function openTemplate(page: Page, fileId: string) {
  // The real answer is fetched and only its first field changed, so the rest of the form stays as
  // the back end built it. The route must exist before the order opens, because the form is
  // requested then.
  await page.route('**/getIncActivityForm', async (route) => {
    const response = await route.fetch()
    const answer = (await response.json()) as { data: { activityFieldInfoList: object[] } }
    Object.assign(answer.data.activityFieldInfoList[0]!, { fileId, tempFileType: '.pdf' })
    await route.fulfill({ response, json: answer })
  })
  await openOrder(page, '30021')
}

test('a missing template fails to download', async ({ page }) => {
  // The back end has no file with this id, so the button appears but its download fails.
  await openTemplate(page, 'gone')
  await button(page, '[下载模板]').click()
  await says(page, '下载失败')
})

test.describe(() => {
  // MicroMessenger in the user agent is how WeChat's browser identifies itself. The unnamed group
  // keeps the setting away from the other tests.
  test.use({ userAgent: 'Mozilla/5.0 (iPhone) Mobile MicroMessenger/8.0.50' })

  test('in WeChat, which downloads nothing, a template opens above the form', async ({
    page,
    server,
  }) => {
    await openTemplate(page, server.world.files.addDocument('巡检表').id)
    await page.getByLabel('设备序列号').fill('PF2XK7M9')
    await button(page, '[下载模板]').click()
    await expect(sheetsOfPdf(page)).toBeVisible()
    // Going back must close the template and not the order, or the serial number typed before
    // would be lost from view.
    await page.goBack()
    await expect(page.getByLabel('设备序列号')).toHaveValue('PF2XK7M9')
  })
})

test('two quick taps advance only one step, also when another user has advanced it first', async ({
  page,
  server,
}) => {
  const posts = () => server.requests.filter(({ key }) => key === 'QW_API_INC_NEXT_STEP').length
  await openOrder(page, '30013')
  // Both clicks land before the question is answered, yet just one question and one post may
  // follow. The check for a leftover dialog comes after the next step's button has appeared.
  await button(page, '上门出发').dblclick()
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('成功！')
  await answer(page)
  await expect(button(page, '到达现场')).toBeVisible()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
  expect(posts()).toBe(1)

  const order = server.world.incidents.find('30013')
  order.visitTime = new Date()
  await button(page, '到达现场').click()
  await asks(page, '是否')
  // Another user takes the step while the question is open, so the answer confirms a step that is
  // already over. The page must reload the order and not advance it again.
  move(order, 1)
  await answer(page)
  await says(page, '工单已更新')
  await expect(button(page, '离开现场')).toBeVisible()
  // One step on from 到达现场 and no further: the late answer has moved nothing.
  expect(currentOf(order).step.name).toBe('现场处理')
})

test('a slow step of a closed order page shows no question over the next order', async ({
  page,
  server,
}) => {
  const release = await holdBack(page, 'tempSaveStep')
  await openOrder(page, '30024')
  await button(page, '跳过表单').click()
  await expect(page.getByText('加载中...').first()).toBeVisible()
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30013' } })
  // Waiting for the second order's number makes sure that the first order's save is released while
  // another order is on the screen.
  await expect(page.getByText('GD2600013')).toBeVisible()
  release()
  await button(page, '上门出发').click()
  await asks(page, '是否确认操作?')
  await answer(page)
  await asks(page, '成功！')
  // Both orders could ask the same question, so its text doesn't tell which one is speaking. The
  // single post, with the second order's id, does.
  expect(sent(server, 'QW_API_INC_NEXT_STEP')).toMatchObject([{ incidentId: '30013' }])
})

test('an open question goes away when another order opens', async ({ page }) => {
  await openOrder(page, '30013')
  await button(page, '上门出发').click()
  await asks(page, '是否确认操作?')
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30001' } })
  // The dialogs are counted after the new order has appeared, since a count taken too early would
  // describe the old page.
  await expect(button(page, '接单')).toBeVisible()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)
})

test('a position that arrives late, while the question is open, is posted', async ({
  page,
  server,
}) => {
  await page.addInitScript(() => {
    // The position is delivered after 8 seconds on the page's clock, as the argument that
    // `setTimeout` passes on to the callback. The entry in the session storage tells the test that
    // locating has begun.
    navigator.geolocation.getCurrentPosition = (found) => {
      setTimeout(found, 8000, { coords: { latitude: 31.2, longitude: 121.4 } })
      sessionStorage.setItem('locating', '1')
    }
  })
  // Installed before the order opens, so that the page's timers run on the controllable clock.
  await page.clock.install()
  await openOrder(page, '30001')
  await button(page, '接单').click()
  await asks(page, '是否确认接单?')
  // The timer has to exist before the clock moves. Then 10 seconds of page time pass the 8 that
  // the position needs, all while the question is still open.
  await page.waitForFunction(() => sessionStorage.getItem('locating'))
  await page.clock.runFor(10_000)
  await answer(page)
  await asks(page, '成功！')
  // The latitude is converted before it is posted, so its beginning is compared. Without the late
  // position the field would be an empty string and wouldn't match.
  expect(sent(server, 'QW_API_INC_NEXT_STEP')).toMatchObject([
    { latitude: expect.stringMatching(/^31\./) },
  ])
})

test('an order shows although its groups or their fields are missing', async ({ page }) => {
  test.slow()
  type Groups = Record<string, unknown>
  // The route below calls whatever function this variable holds when a request arrives. It starts
  // by changing nothing, so that the first order opens normally.
  let change: (data: Groups) => Groups = (data) => data
  await page.route('**/inc/detail', async (route) => {
    const response = await route.fetch()
    const { data } = (await response.json()) as { data: Groups }
    await route.fulfill({ response, json: { code: 0, data: change(data) } })
  })
  // The groups are null, then absent or without their content, then reduced to a few fields, and
  // finally all gone. The page has to cope with each of these.
  const changes: (typeof change)[] = [
    (data) => ({ ...data, incActivityInfo: null, incCusInfo: null }),
    (data) => ({ ...data, incActivityInfo: { activityId: '' }, incCusInfo: undefined }),
    () => ({ incBaseInfo: { isBack: 0, upgradeStatus: 1 }, handlerInfo: {}, appointmentVo: {} }),
    () => ({}),
  ]
  await openOrder(page, '30011')
  // The loop assigns to the outer variable, which is how the route gets the next change. With two
  // pages for each of the four changes, the order is opened eight times.
  for (change of changes) {
    for (const path of ['project-detail', 'detail']) {
      await openPage(page, `pages/module/workorder/${path}`, { id: { id: '30021' } })
      await expect(shown(page).getByText('工单编号：')).toBeVisible()
      await expect(shown(page).getByText('SOW')).toBeVisible()
      // Checked after the labels are visible, because an empty page would pass it too.
      await expect(shown(page)).not.toContainText(/undefined|NaN/)
    }
  }
})

test('an order that moves on while it loads is shown where it is', async ({ page, server }) => {
  const order = server.world.incidents.find('30011')
  const { length: steps } = order.records
  await page.route('**/getIncActivityForm', (route) => {
    // The order advances just as its form is requested, so the detail answer is already out of
    // date. Comparing with the initial number of records limits this to one move; otherwise each
    // later form request would push the order further.
    if (order.records.length === steps) move(order, 1)
    return route.continue()
  })
  await openOrder(page, '30011')
  await expect(button(page, '上门出发')).toBeVisible()
  await expect(page.getByText('表单填写')).toHaveCount(0)
})

test('the skip button leaves the required fields out, and the step warns first', async ({
  page,
  server,
}) => {
  await openOrder(page, '30024')
  await button(page, '完成巡检').click()
  await says(page, '请输入 巡检设备数量')
  // The same empty field that stopped the step a moment ago is no obstacle now. The warning about
  // the step still has to be answered before it is posted, with `isSkip` as 1.
  await button(page, '跳过表单').click()
  await expect(page.getByRole('alertdialog')).toContainText('提交后巡检记录不能再修改')
  await answer(page)
  await expect(page.getByRole('alertdialog')).toContainText('成功！')
  expect(server.requests.findLast(({ key }) => key === 'QW_API_INC_NEXT_STEP')?.body).toMatchObject(
    { isSkip: '1', type: '2' },
  )
})

test('parts that are to be returned can wait, or lead to their list', async ({ page }) => {
  await openOrder(page, '30022')
  await button(page, '离开现场').click()
  await expect(page.getByRole('dialog', { name: '提示' })).toContainText('2 件旧件待退返')
  await button(page, '我已知晓后续退返').click()
  // The notice has been acknowledged, so this second tap passes it and reaches the usual checks of
  // the form.
  await button(page, '离开现场').click()
  await says(page, '请先点击确认‘服务步骤（SSP）’')

  // Assigning goes on at once.
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30029' } })
  await button(page, '分派').click()
  await expect(button(page, '我已知晓后续退返')).toBeVisible()
  // Going back closes the notice without acknowledging it, so the next tap on 分派 shows it again.
  await page.goBack()
  await expect(page).toHaveURL(/workorder\/detail/)
  await button(page, '分派').click()
  await button(page, '我已知晓后续退返').click()
  await expect(page).toHaveURL(/sDetailPop\/resign/)

  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30023' } })
  await button(page, '离开现场').click()
  await button(page, '去标记换件').click()
  await expect(page).toHaveURL(/tabBar\/parts/)
  // The parts list opens already filtered by this order's number, on the tab with the parts still
  // to be returned.
  await expect(page.getByText('搜索条件：GD2600023')).toBeVisible()
  await expect(page.getByRole('tab', { name: '待退返', selected: true })).toBeVisible()
})

test.describe('without the position', () => {
  test.use({ permissions: [] })

  test('a step that needs the position offers the settings, and other steps proceed without it', async ({
    page,
    server,
  }) => {
    await openOrder(page, '30018')
    await page.getByText('打卡', { exact: true }).click()
    await expect(page.getByRole('alertdialog')).toContainText('未获取到您的GPS定位信息')
    await answer(page, '取消')
    // The check-in was abandoned for lack of a position, so the arrival that depends on it is
    // refused.
    await button(page, '到达现场').click()
    await says(page, '请您去打卡!')

    await openPage(page, 'pages/module/workorder/detail', { id: { id: '30001' } })
    await take(page, '接单')
    // Accepting an order doesn't require a position, so it goes through with both coordinates as
    // empty strings.
    expect(
      server.requests.findLast(({ key }) => key === 'QW_API_INC_NEXT_STEP')?.body,
    ).toMatchObject({ latitude: '', longitude: '' })
  })
})
