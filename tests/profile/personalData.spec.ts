/*
 * Drives the pages where a user edits personal data, checking both what the browser shows and what
 * reaches the simulated server. A table supplies the ordinary editors, and one loop puts them
 * through the same refusal and save; separate tests cover slow reloads, failed saves, avatar
 * cropping, account cancellation and pages opened by address. Edits persist in the server's world
 * within a test, so the order of steps matters. Failures are armed with server.fail just before
 * the click that should meet them.
 */
import type { Page } from '@playwright/test'
import { samplePicture } from '../../backend/areas/files/samples'
import { expect, fillSignIn, openPage, sent, startAt, test } from '../support/app'
import { answer, asks, button, choose, row, says, shown } from '../support/screen'

const info = 'pages/module/my/info/info'
/**
 * Returns a function instead of filling at once, so the table below can be built before a page
 * exists.
 */
const type = (text: string) => (page: Page) => shown(page).getByRole('textbox').fill(text)

/**
 * In each entry, edit changes the open editor, unchanged is the refusal expected before that,
 * sends is the request body apart from id and sign, and shows is the row's text afterwards. The
 * typed address contains a bare percent sign, which decodeURIComponent rejects if the text is
 * decoded without having been encoded. Typing an address also sends empty coordinates.
 */
const editors = [
  {
    title: '姓名',
    edit: type('陈致远'),
    unchanged: '请填写新的名称',
    sends: { userNameCn: '陈致远' },
    shows: '陈致远',
  },
  {
    title: '电话',
    edit: type('13900020002'),
    unchanged: '请填写新的手机号',
    sends: { mobile: '13900020002' },
    shows: '13900020002',
  },
  {
    title: '邮箱',
    edit: type('chen@example.cn'),
    unchanged: '请填写新的邮箱地址',
    sends: { email: 'chen@example.cn' },
    shows: 'chen@example.cn',
  },
  {
    title: '常驻地址',
    edit: type('桂林路 100% 号'),
    unchanged: '请填写新的名称',
    sends: { address: '桂林路 100% 号', longitude: '', latitude: '' },
    shows: '桂林路 100% 号',
  },
  {
    title: '接单状态',
    edit: (page: Page) => choose(page, '可接单', '忙碌'),
    unchanged: '请选择新的状态',
    sends: { jobStatus: '4' },
    shows: '忙碌',
  },
  {
    title: '出行方式',
    edit: (page: Page) => choose(page, '电动车', '自驾'),
    unchanged: '请选择新的出行方式',
    sends: { tripWay: '3' },
    shows: '自驾',
  },
  {
    title: '城市选择',
    // This branch has no district, so the choice stops at the city and town is sent as an empty
    // string. The picker needs its own 确定 before the editor's 确认.
    async edit(page: Page) {
      await choose(page, '上海市,上海市,徐汇区', '广东省', '东莞市')
      await button(page, '确定').click()
    },
    unchanged: '请选择新地址',
    sends: { province: '440000', city: '441900', town: '' },
    shows: /广东省,东莞市$/,
  },
]

test('each editor refuses an unchanged value and saves a new one', async ({ page, server }) => {
  await startAt(page, 'engineer', info)
  for (const { title, edit, unchanged, sends, shows } of editors) {
    await test.step(title, async () => {
      await row(page, title).click()
      await button(page, '确认').click()
      await says(page, unchanged)
      await edit(page)
      await button(page, '确认').click()
      await answer(page)
      await expect(page).toHaveURL(/info\/info/)
      await expect(row(page, title)).toContainText(shows)
      // Takes the latest request because earlier editors have already sent theirs. toEqual also
      // rejects unexpected fields, so an editor that sent another editor's value along would fail
      // here.
      expect(sent(server, 'modify').at(-1)).toEqual({
        id: 'engineer',
        sign: expect.any(String),
        ...sends,
      })
    })
  }
})

test('a mistyped number can be corrected at once', async ({ page, server }) => {
  await startAt(page, 'engineer', info)
  for (const number of ['13900020002', '13800010001']) {
    await row(page, '电话').click()
    await type(number)(page)
    // Delays the next userInfo answer, so the second round can open the editor while the row may
    // still lack the first number. The correction must be accepted even then, and the final poll
    // expects the second number to win.
    server.fail('userInfo', { late: 1500 }, 1)
    await button(page, '确认').click()
    await answer(page)
    await expect(page).toHaveURL(/info\/info/)
  }
  await expect.poll(() => server.world.accounts.find('engineer')?.mobile).toBe('13800010001')
})

test('an editor says why a save failed, and keeps its input until the user leaves', async ({
  page,
  server,
}) => {
  // A locator is resolved anew at each use, so this one keeps working after the sign-in and on
  // each reopened editor.
  const input = shown(page).getByRole('textbox')
  const save = async () => {
    await button(page, '确认').click()
    await answer(page)
  }
  await startAt(page, 'engineer', info)
  await row(page, '常驻地址').click()
  await button(page, '地图选址').click()
  await button(page, '确定').click()
  await expect(input).not.toHaveValue(/漕溪北路/)
  await input.fill('新地址')
  // The message depends on how the save fails: a server text is shown as it is, an empty one falls
  // back to the editor's own wording, and a dropped connection and an HTTP error status have a
  // text each. No count is given, so each failure stays armed until the next replaces it or heal
  // removes it.
  for (const [failure, message] of [
    [{ code: 500, msg: '系统繁忙' }, '系统繁忙'],
    [{ code: 500, msg: '' }, '请输入正确的地址'],
    ['drop', '数据异常'],
    [{ status: 502 }, '网络请求失败'],
  ] as const) {
    server.fail('modify', failure)
    await save()
    await says(page, message)
  }

  server.heal('modify')
  // Ends the session on the server while the browser still holds its login, so the save leads to
  // the sign-in form. The draft must survive that detour, but going back from the editor discards
  // it.
  server.world.accounts.sessions.clear()
  await save()
  await fillSignIn(page)
  await openPage(page, info)
  await row(page, '常驻地址').click()
  await expect(input).toHaveValue('新地址')
  await page.goBack()
  await row(page, '常驻地址').click()
  await expect(input).toHaveValue(/漕溪北路/)
})

test('a cropped avatar reaches the object store and shows on the tab', async ({ page, server }) => {
  await page.setViewportSize({ width: 360, height: 780 })
  await startAt(page, 'coordinator', 'pages/tabBar/my/my')
  await button(page, '更换头像').click()
  await button(page, '保存').click()
  await says(page, '请选择或者裁减图片')

  await button(page, '选择头像').click()
  // The wait has to start before the click that opens the chooser, or the event could be missed.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: '选择相册' }).click()
  await (
    await chooser
  ).setFiles({ name: 'me.png', mimeType: 'image/png', buffer: samplePicture('portrait') })

  // The picture is shown 360 × 270, so the box starts as 260 × 170.
  const box = page.getByRole('group', { name: '裁剪框' })
  // Drags the lower right corner by the given distance. The box is measured on each call because
  // its position and size change with earlier drags.
  async function dragCorner(dx: number, dy: number) {
    await box.hover({ force: true })
    const { x, y, width, height } = (await box.boundingBox())!
    await page.mouse.move(x + width, y + height)
    await page.mouse.down()
    await page.mouse.move(x + width + dx, y + height + dy)
    await page.mouse.up()
  }
  await expect(page.getByRole('menuitem')).toHaveCount(0)
  // From a width of 260, moving the corner 290 to the left passes the left edge. The width stops
  // at 0 and cropping is refused.
  await dragCorner(-290, 0)
  await button(page, '裁剪图片').click()
  await says(page, '请先拉大裁剪框')
  // The collapsed box still has its corner at (50, 310). Dragging it by 200 and 20 gives a width
  // of 0 + 200 and a height of 170 + 20, the 200 × 190 expected of the stored avatar.
  await page.mouse.move(50, 310)
  await page.mouse.down()
  await page.mouse.move(250, 330)
  await page.mouse.up()
  await button(page, '裁剪图片').click()
  await expect(page.locator('.van-image-preview img')).toBeVisible()
  await page.goBack()

  // The crop outlives an expired login.
  server.world.accounts.sessions.clear()
  await button(page, '保存').click()
  await asks(page, '裁剪成功')
  await answer(page)
  await fillSignIn(page, 'coordinator')
  await openPage(page, 'pages/module/my/info/head')
  await expect(page.getByAltText('所选图片')).toBeVisible()
  await button(page, '保存').click()
  await answer(page)
  const avatar = button(page, '更换头像').getByRole('img')
  await expect(avatar).toHaveAttribute('src', /\/oss\//)
  await expect(avatar).toHaveJSProperty('naturalWidth', 200)
  await expect(avatar).toHaveJSProperty('naturalHeight', 190)
  // Saving was confirmed twice, before and after the sign-in, yet one object may remain in the
  // store.
  expect(server.world.objectStore.objects.size).toBe(1)
})

test('an account is cancelled only when the server agrees', async ({ page, server }) => {
  await startAt(page, 'provider', info)
  server.fail('unsubscribe', { code: 500, msg: '还有未完成的工单' }, 1)
  await button(page, '账号注销').click()
  await answer(page)
  await says(page, '还有未完成的工单')
  await button(page, '账号注销').click()
  await asks(page, '您确定要注销账号吗?')
  await answer(page)
  await expect(page).toHaveURL(/login\/login/)
  expect(server.world.accounts.find('provider')).toBeUndefined()
})

test('the nickname, station, QR, bank and WeChat pages work by their addresses', async ({
  page,
  server,
}) => {
  const itCode = 'engineer'
  await startAt(page, itCode, 'pages/module/my/info/nickname', { id: { itCode, nickname: '志远' } })
  await page.getByPlaceholder('志远').fill('小陈')
  await button(page, '确认').click()
  await says(page, '修改成功')
  expect(server.world.accounts.find(itCode)?.name).toBe('小陈')
  // Saving a nickname stays on its page. The status page opened next returns after its save, so
  // the nickname address appears again there.
  await expect(page).toHaveURL(/nickname/)

  const id = { jobStatusList: [{ name: '休假', value: 2 }], jobStatusText: '可接单' }
  await openPage(page, 'pages/module/my/info/stand', { id })
  await choose(page, '可接单', '休假')
  await button(page, '确认').click()
  await answer(page)
  await expect(page).toHaveURL(/nickname/)
  expect(server.world.profiles.of(itCode).jobStatus).toBe('2')

  await openPage(page, 'pages/module/my/info/erweima', { id: { itCode, name: '小陈' } })
  await expect(page.getByRole('img', { name: '二维码' })).toBeVisible()
  await openPage(page, 'pages/module/mine/bank/bank')
  await expect(shown(page)).toHaveText('银行卡')

  await openPage(page, 'pages/module/mine/jieWeiXin', { nickname: '志远' })
  // The stored value is JSON, hence the quotes inside the string.
  await page.evaluate(() => localStorage.setItem('weiOpenid', '"o-zhiyuan"'))
  server.fail('QW_API_unlinkWeChat', { code: 500, msg: '系统繁忙' }, 1)
  await button(page, '解除绑定').click()
  await says(page, '系统繁忙')
  await button(page, '解除绑定').click()
  await says(page, '解绑成功')
  expect(await page.evaluate(() => localStorage.getItem('weiOpenid'))).toBeNull()
})
