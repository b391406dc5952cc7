/*
 * Drives the closing and assigning pages in a browser against a simulated back end, and checks
 * both what the screen says and what was posted. `server.fail` and `server.heal` decide how a
 * request ends, so they have to run before the tap that sends it. `server.world` holds the orders
 * behind the pages: the tests read results from it and change it to set up a case. `sent` lists
 * the posts of one request, which shows whether something went out twice or too early.
 */
import type { Locator, Page } from '@playwright/test'
import { currentOf } from '../../backend/areas/incident/records'
import { materials } from '../../backend/areas/parts/catalogue'
import { addLine } from '../../backend/areas/parts/lines'
import { expect, fillSignIn, openPage, signIn, sent, test } from '../support/app'
import { answer, asks, button, choose, says, shown } from '../support/screen'

/** Closing an order, and assigning it to somebody else. */

test.use({ permissions: ['geolocation'], geolocation: { latitude: 31.19, longitude: 121.43 } })

/** Opens the order's detail page and taps its main button. */
async function openEnd(page: Page, id: string, name: '关单' | '分派') {
  await openPage(page, 'pages/module/workorder/detail', { id: { id } })
  await button(page, name).click()
}

test('a long description survives every refusal, and then closes the order', async ({
  page,
  server,
}) => {
  // The sentence has 22 characters, so 90 copies make 1980 and the cut leaves 1795. With the two
  // characters composed further down, the posted description has 1797. The space and the percent
  // sign must arrive unchanged.
  const text = '更换显示器后，色彩与亮度已经校准 100%。'.repeat(90).slice(0, 1795)
  const describe = page.getByLabel('关单描述')
  await signIn(page)
  await openEnd(page, '30026', '关单')
  await describe.fill(text)
  await button(page, '保存').click()
  await says(page, '请选择关单原因')
  await choose(page, '关单原因', '更换备件后恢复')

  // None of these failures has a count, so each stays in force until the next `fail` for the same
  // request replaces it. The second value is what the user reads: the server's own message if it
  // sent one, otherwise a general text.
  const failures = [
    ['drop', '数据异常'],
    [{ status: 502 }, '网络请求失败'],
    [{ code: 1, msg: '请先联系客户' }, '请先联系客户'],
  ] as const
  for (const [failure, reason] of failures) {
    server.fail('QW_API_INC_NEXT_STEP', failure)
    await button(page, '保存').click()
    await answer(page)
    await says(page, reason)
    await expect(describe).toHaveValue(text)
  }

  // The trailing 1 limits the failure to one request. The post after the new sign-in therefore
  // succeeds without a `heal`.
  server.fail('QW_API_INC_NEXT_STEP', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '保存').click()
  await answer(page)
  await expect(page).toHaveURL(/login/)
  await fillSignIn(page)
  await openEnd(page, '30026', '关单')
  // The text has outlived the trip through the login page. The reason has too: it isn't chosen
  // again, yet the final post must contain it.
  await expect(describe).toHaveValue(text)

  // On an iPhone, tapping a button doesn't end the keyboard's text composition.
  const tap = (target: Locator) => target.dispatchEvent('click')
  // The caret goes to the end first, so that the composed word is appended to the text and not
  // inserted somewhere inside it.
  await describe.press('End')
  // A composition that is still open can't be made with Playwright's keyboard methods, so the
  // DevTools protocol does it. This ties the test to Chromium.
  const keyboard = await page.context().newCDPSession(page)
  const word = { text: '完毕', selectionStart: 2, selectionEnd: 2 }
  await keyboard.send('Input.imeSetComposition', word)
  // The refused attempts above went to the same request. Counting them here lets the check at the
  // end look at the posts of this last attempt alone.
  const before = sent(server, 'QW_API_INC_NEXT_STEP').length
  // Two taps without a pause must lead to one question and one post. Both are bare click events,
  // which leave the focus and the open composition as they are.
  await tap(button(page, '保存'))
  await tap(button(page, '保存'))
  await tap(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await asks(page, '当前单据关闭成功！')
  await answer(page)
  await expect(page).toHaveURL(/pages\/tabBar/)
  await expect(page.getByRole('alertdialog')).toHaveCount(0)

  expect(server.world.incidents.find('30026').state).toBe('closed')
  expect(sent(server, 'QW_API_INC_saveHangdown')).toHaveLength(1)
  const posts = sent(server, 'QW_API_INC_NEXT_STEP').slice(before)
  // `toMatchObject` compares the length of an array exactly, so a second post would fail here. The
  // description must end with the composed word although the keyboard never committed it.
  expect(posts).toMatchObject([
    {
      closeReason: '更换备件后恢复',
      solvePeople: 'engineer',
      describe: `${text}完毕`,
      incidentReturn: '0',
    },
  ])
})

test('an order that can’t be closed says why', async ({ page, server }) => {
  await signIn(page)
  await openEnd(page, '30027', '关单')
  await asks(page, '搬运费尚未审批，暂时不能关单')
  await answer(page)
  await expect(page).toHaveURL(/workorder\/detail/)

  // The check that runs when the page opens is what fails here, so the page offers a retry in
  // place of an answer about the order.
  server.fail('QW_API_INC_validateIsCloseInc', 'drop')
  await openEnd(page, '30026', '关单')
  await says(page, '加载失败')
  server.heal('QW_API_INC_validateIsCloseInc')
  // The part is added after the failed check, so only a check that really runs again on the retry
  // can find it.
  addLine(server.world.incidents.find('30026'), 4, materials.ssd)
  await button(page, '重试').click()
  await asks(page, '工单有未处理的备件，不能关单')
  await answer(page)
  // Dismissing the message doesn't unlock the page: saving meets the same objection, and nothing
  // is posted.
  await button(page, '保存').click()
  await asks(page, '工单有未处理的备件，不能关单')
  expect(sent(server, 'QW_API_INC_NEXT_STEP')).toEqual([])
})

test('going back while the order is being closed still ends on the lists', async ({
  page,
  server,
}) => {
  await signIn(page)
  await openEnd(page, '30026', '关单')
  await choose(page, '关单原因', '维修完成')
  // The answer comes a second late, which leaves time to go back while the post is under way.
  server.fail('QW_API_INC_NEXT_STEP', { late: 1000 })
  await button(page, '保存').click()
  await answer(page)
  await page.goBack()
  await expect(page).toHaveURL(/workorder\/detail/)
  await asks(page, '当前单据关闭成功！')
  // The request is polled for because it may go out after the message has appeared. `toEqual` also
  // rules out further fields in its body.
  await expect
    .poll(() => sent(server, 'QW_API_INC_saveHangdown'))
    .toEqual([{ sign: expect.any(String), incidentId: '30026' }])
  await answer(page)
  await expect(page).toHaveURL(/pages\/tabBar/)
})

test('a closing whose answer is lost leads to the closed order', async ({ page, server }) => {
  await signIn(page)
  await openEnd(page, '30026', '关单')
  await choose(page, '关单原因', '维修完成')
  // With `lose` the back end carries out the closing and only its answer goes missing, unlike
  // `drop`, after which the order is still open. The page has to find out by reloading the order.
  server.fail('QW_API_INC_NEXT_STEP', 'lose')
  await button(page, '保存').click()
  await answer(page)
  await says(page, '工单已更新，请核对后再操作')
  await expect(page).toHaveURL(/workorder\/detail/)
  await expect(shown(page).getByText('已关单')).toBeVisible()
  await expect(button(page, '关单')).toHaveCount(0)
})

test('closing goes on without a position when the phone gives none', async ({ page, server }) => {
  // The replacement must be registered before the first page opens, since init scripts run when a
  // document is created. It calls neither callback, so closing can go on only if the app gives up
  // waiting by itself.
  await page.addInitScript(() => {
    navigator.geolocation.getCurrentPosition = () => undefined
  })
  await signIn(page)
  await openEnd(page, '30026', '关单')
  await choose(page, '关单原因', '维修完成')
  await button(page, '保存').click()
  await answer(page)
  await asks(page, '当前单据关闭成功！')
  expect(sent(server, 'QW_API_INC_NEXT_STEP')).toMatchObject([{ latitude: '', longitude: '' }])
})

test('an order goes to somebody of a group, an approver or the region’s head', async ({
  page,
  server,
}) => {
  const last = () => sent(server, 'QW_API_INC_NEXT_STEP').at(-1)
  await signIn(page)
  await openEnd(page, '30028', '分派')
  await button(page, '提交').click()
  await says(page, '请选择分派人')
  await choose(page, '选择人员', '区域协调组')
  await page.getByRole('option', { name: '林晓燕' }).click()
  await button(page, '确定').click()
  await expect(shown(page).getByText('区域协调组-林晓燕(coordinator)')).toBeVisible()
  // The refusal hits one post. The second tap sends the same receiver again without a new choice,
  // so the form must have kept it.
  server.fail('QW_API_INC_NEXT_STEP', { code: 1, msg: '对方正在休假' }, 1)
  await button(page, '提交').click()
  await says(page, '对方正在休假')
  await button(page, '提交').click()
  await asks(page, '当前单据分派成功！')
  await answer(page)
  await expect(page).toHaveURL(/pages\/tabBar/)
  expect(last()).toMatchObject({ nextOperator: 'coordinator', type: '3', isSkip: '0' })
  expect(sent(server, 'QW_API_INC_saveHangdown')).toHaveLength(1)

  // This order has parts to be returned, which would put another question before the assignment.
  // Without part lines the button leads straight to the form, where no receiver has to be chosen.
  server.world.incidents.find('30029').partLines = []
  await openEnd(page, '30029', '分派')
  await button(page, '提交').click()
  await asks(page, '当前单据分派成功！')
  await answer(page)

  // The region's head is the only receiver: the confirmation opens at once, and again after a
  // failure.
  await openEnd(page, '30030', '分派')
  await asks(page, '是否提交到大区负责人【')
  // The confirmation is already open, so the failure can still be set before the answer sends the
  // post.
  server.fail('QW_API_INC_NEXT_STEP', 'drop')
  await answer(page)
  await says(page, '数据异常')
  server.heal('QW_API_INC_NEXT_STEP')
  await button(page, '重试').click()
  await answer(page)
  await asks(page, '当前单据分派成功！')
  await answer(page)
  await expect(page).toHaveURL(/pages\/tabBar/)
  // The first order accounts for one of these, so the two orders after it add just one between
  // them.
  expect(sent(server, 'QW_API_INC_saveHangdown')).toHaveLength(2)
})

test.describe('without the position', () => {
  // Overrides the permission granted for the whole file, so the browser refuses to give a
  // position.
  test.use({ permissions: [] })

  test('an order that requires a position is not assigned, and the settings are offered', async ({
    page,
    server,
  }) => {
    const order = server.world.incidents.find('30029')
    // The names cross over here: `activityId` is the id of the order's current record, while the
    // page's `currentActivityId` is the id of the step that record belongs to.
    const { id: activityId, step } = currentOf(order)
    await signIn(page)
    // The detail page is opened first so that the assigning page has somewhere to return to when
    // it gives up.
    await openPage(page, 'pages/module/workorder/detail', { id: { id: order.id } })
    await openPage(page, 'pages/module/workorder/sDetailPop/resign', {
      id: {
        groupId: '',
        type: 3,
        incidentId: order.id,
        currentActivityId: step.id,
        activityId,
        isRequiredGps: '1',
      },
    })
    await button(page, '提交').click()
    await expect(page).toHaveURL(/workorder\/detail/)
    await asks(page, '未获取到您的GPS定位信息')
    await answer(page, '取消')
    await expect(page).toHaveURL(/workorder\/detail/)
    expect(sent(server, 'QW_API_INC_NEXT_STEP')).toEqual([])
  })
})
