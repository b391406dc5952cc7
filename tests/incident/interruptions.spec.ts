/*
 * Arms a failure on one endpoint, performs a write through the screen and checks how the app
 * recovers. In the first group the answer gets lost although the server has acted, so the app has
 * to find out the new state of the order. In the second the endpoint reports an expired login
 * once, the app goes to the login page, and the typed input has to be there when the order is
 * opened again. The failure must be armed before the press that sends the request, and a test that
 * needs another account signs in again on top of the shared beforeEach.
 */
import type { Locator, Page } from '@playwright/test'
import { currentOf } from '../../backend/areas/incident/records'
import { expect, fillSignIn, openPage, sent, signIn, test } from '../support/app'
import { pickMore, sign } from '../support/order'
import { addPhoto, answer, asks, button, choose, photo, says, shown } from '../support/screen'

/** Writes on an order whose answer is lost, or that meet an expired login. */

test.use({ permissions: ['geolocation'], geolocation: { latitude: 31.19, longitude: 121.43 } })
test.beforeEach(({ page }) => signIn(page))

const openOrder = (page: Page, id: string) =>
  openPage(page, 'pages/module/workorder/detail', { id: { id } })
/**
 * The exact name keeps out a dialog whose longer name merely contains this text.
 */
const confirm = (page: Page, dialog: string) =>
  page
    .getByRole('dialog', { name: dialog, exact: true })
    .getByRole('button', { name: '确定' })
    .click()

/**
 * Leaves the dialog open and unsent, so that the caller decides when the armed failure is met.
 */
async function fillRefusal(page: Page) {
  await button(page, '拒单').click()
  await choose(page, '拒单原因', '其他')
  await page.getByPlaceholder('请填写拒单原因').fill('车辆故障')
}

async function fillHangUp(page: Page) {
  await button(page, '挂起').click()
  await choose(page, '挂起原因', '等待备件')
  // No option is passed for the time: the picker just opens, and 确定 accepts the value it starts
  // with.
  await choose(page, '计划解挂时间')
  await button(page, '确定').click()
  await page.getByPlaceholder('请输入内容').fill('后天到货')
}

test.describe('after a lost answer the order shows what the server has done', () => {
  test('acceptance', async ({ page, server }) => {
    server.fail('QW_API_INC_POST_sureAcceptByEngineer', 'lose')
    await openOrder(page, '30008')
    await button(page, '确认接单').click()
    await answer(page)
    await expect(page.getByText('预约填写')).toBeVisible()
    await expect(button(page, '确认接单')).toHaveCount(0)
  })

  test('refusal', async ({ page, server }) => {
    server.fail('QW_API_INC_POST_refuseIncByEngineer', 'lose')
    await openOrder(page, '30008')
    await fillRefusal(page)
    await confirm(page, '拒单')
    await says(page, '拒单成功')
    await expect(page).toHaveURL(/pages\/tabBar/)
  })

  test('refusals by the coordinator', async ({ page, server }) => {
    server.fail('QW_API_INC_POST_refuseIncByEngineer', 'lose')
    server.fail('newModelRefuse', 'lose')
    await signIn(page, 'coordinator')
    await openOrder(page, '30008')
    await fillRefusal(page)
    await confirm(page, '拒单')
    await says(page, '拒单成功')
    await expect(page).toHaveURL(/pages\/tabBar/)
    // The first refusal ended on the tab bar, so the next order has to be opened anew. Its dialog
    // is filled through the text field alone, which is why fillRefusal isn't used for it.
    await openOrder(page, '30006')
    await button(page, '拒单').click()
    await page.getByPlaceholder('请填写拒单原因').fill('车辆故障')
    await confirm(page, '拒单')
    await says(page, '拒单成功')
  })

  test('refusal of a step', async ({ page, server }) => {
    server.fail('QW_API_INC_REFUSE', 'lose')
    await signIn(page, 'senior')
    await openOrder(page, '30130')
    await pickMore(page, '拒单')
    await shown(page).locator('textarea').fill('车辆故障')
    await button(page, '提交').click()
    await answer(page)
    // Unlike the refusals above, this one isn't reported as a success. The user is told to check
    // the updated order and stays on its page, where 更多 is gone.
    await says(page, '工单已更新，请核对后再操作')
    await expect(page).toHaveURL(/workorder\/detail/)
    await expect(button(page, '更多')).toHaveCount(0)
  })

  test('appointment', async ({ page, server }) => {
    server.fail('QW_API_INC_POST_changeAppointmentForm', 'lose')
    await openOrder(page, '30009')
    await page.getByText('已联系已预约').click()
    await choose(page, '预约时间')
    await button(page, '确定').click()
    await button(page, '提交').click()
    await answer(page)
    await expect(page.getByText('预约填写')).toHaveCount(0)
  })

  test('hang-up', async ({ page, server }) => {
    server.fail('QW_API_INC_saveHangup', 'lose')
    await openOrder(page, '30013')
    await fillHangUp(page)
    await button(page, '提交').click()
    // This button can be pressed only if the page has learned that the hang-up took effect.
    await button(page, '解挂').click()
    await says(page, '此工单已自动解挂')
    await button(page, '挂起').click()
    // The hang-up was stored, so its text must not return as a draft. After an expired login the
    // opposite holds, as the second group checks.
    await expect(page.getByPlaceholder('请输入内容')).toHaveValue('')
  })

  test('clock-in', async ({ page, server }) => {
    server.fail('QW_API_activityClockIn', 'lose')
    // Has to happen before the order is opened, so that the page receives it without a range.
    delete server.world.incidents.find('30018').clockInRange
    await openOrder(page, '30018')
    await page.getByText('打卡', { exact: true }).click()
    await expect(page.getByText('已打卡')).toBeVisible()
  })

  test('service steps', async ({ page, server }) => {
    server.fail('QW_API_INC_SOP_CHANGE', 'lose')
    const { step } = currentOf(server.world.incidents.find('30021'))
    // The replaced answer carries the id of the current step but no list of fields, so the form
    // itself has nothing to fill in before the step is left.
    await page.route('**/getIncActivityForm', (route) =>
      route.fulfill({ json: { code: 0, data: { activityId: step.id } } }),
    )
    await openOrder(page, '30021')
    await button(page, '离开现场').click()
    // all() doesn't wait; it takes the switches present at this moment, and each gets one click.
    for (const each of await page.getByRole('switch').all()) await each.click()
    await sign(page)
    await page.getByText('请点击选择故障分类').click()
    await page.getByRole('option', { name: '硬件故障' }).click()
    await button(page, '确认').click()
    await button(page, '离开现场').click()
    await asks(page, '是否')
    // The change of step went out once in spite of the lost answer and the repeated press of 离开现场.
    expect(sent(server, 'QW_API_INC_SOP_CHANGE')).toHaveLength(1)
  })

  test('return to the service centre', async ({ page, server }) => {
    server.world.incidents.find('30013').extraActions = [4]
    server.fail('QW_API_INC_RETURN_TO_SOC', 'lose')
    await openOrder(page, '30013')
    await shown(page).getByRole('button', { name: '更多' }).click()
    await page.getByRole('button', { name: '退回至CC' }).first().click()
    await answer(page)
    await asks(page, '退回至SOC成功')
  })
})

test.describe('input outlives an expired login', () => {
  const expired = { code: 1, msg: '登录失效，请重新登录！' }

  // Waiting for the login page first proves that the app noticed the expired login. The id is
  // free, so a test can come back to a different order than the one it left.
  async function returnTo(page: Page, id: string) {
    await expect(page).toHaveURL(/login/)
    await fillSignIn(page)
    await openOrder(page, id)
  }

  test('refusal', async ({ page, server }) => {
    server.fail('QW_API_INC_POST_refuseIncByEngineer', expired, 1)
    await openOrder(page, '30008')
    await fillRefusal(page)
    await confirm(page, '拒单')
    await returnTo(page, '30008')
    await button(page, '拒单').click()
    await expect(page.getByPlaceholder('请填写拒单原因')).toHaveValue('车辆故障')
  })

  test('visit', async ({ page, server }) => {
    server.fail('QW_API_INC_POST_markIncVisitStatus', expired, 1)
    await openOrder(page, '30010')
    await button(page, '无法上门').click()
    await choose(page, '无法上门原因', '天气原因')
    await page.getByPlaceholder('请填写备注').fill('暴雨')
    await confirm(page, '无法上门')
    await returnTo(page, '30010')
    await button(page, '无法上门').click()
    // Nothing is filled in this time, so the reason and the remark in the request below can come
    // only from the kept input. The reason picked by its label goes out as '4'.
    await confirm(page, '无法上门')
    await expect(page).toHaveURL(/pages\/tabBar/)
    expect(sent(server, 'QW_API_INC_POST_markIncVisitStatus').at(-1)).toMatchObject({
      unableVisitReason: '4',
      unableVisitDescription: '暴雨',
    })
  })

  test('hang-up', async ({ page, server }) => {
    server.fail('QW_API_INC_saveHangup', expired, 1)
    await openOrder(page, '30013')
    await fillHangUp(page)
    await addPhoto(page)
    await button(page, '提交').click()
    await returnTo(page, '30013')
    await button(page, '挂起').click()
    await expect(page.getByPlaceholder('请输入内容')).toHaveValue('后天到货')
    await expect(page.getByRole('button', { name: /^IMG_1/ })).toBeVisible()
    await button(page, '提交').click()
    // The reason wasn't chosen again after the login, so this mark shows that it was kept along
    // with the text and the photo.
    await expect(page.locator('.edge-mark')).toHaveText('等待备件')
  })

  test('unfinished photos, each in its own field or sheet', async ({ page, server }) => {
    // Both fields have the same name and type, so a kept photo can be told apart only by the
    // position of its field.
    await page.route('**/getIncActivityForm', (route) => {
      const field = { activityFieldName: '照片', activityFieldType: 'attachment' }
      return route.fulfill({ json: { code: 0, data: { activityFieldInfoList: [field, field] } } })
    })
    const fields = shown(page).locator('.field')
    const sheet = page.getByRole('dialog')
    const retry = (within: Locator) => within.getByRole('button', { name: '重试' })
    async function pickIn(within: Locator) {
      // The wait starts before the clicks, as the event could otherwise pass unnoticed. pickIn
      // ends on a 重试 button, so it works only while uploads fail.
      const chooser = page.waitForEvent('filechooser')
      await within.getByRole('button', { name: '添加照片' }).click()
      await page.getByRole('menuitem', { name: '选择相册' }).click()
      await (await chooser).setFiles(photo)
      await expect(retry(within)).toBeVisible()
    }
    server.fail('oss', 'drop')
    await openOrder(page, '30021')
    await pickIn(fields.last())
    // Scrolls back to the top, so that the failed field coming into view is the work of the press
    // on 离开现场.
    await shown(page)
      .locator('.page__content')
      .evaluate((content) => content.scrollTo(0, 0))
    await button(page, '离开现场').click()
    await says(page, '有文件上传失败')
    await expect(retry(fields)).toBeInViewport()
    await button(page, '挂起').click()
    await pickIn(sheet)
    await button(page, '取消').click()
    await asks(page, '有文件尚未上传完成')
    await answer(page, '取消')
    server.heal('oss')
    // The upload itself works again, but the call that saves the file meets the expired login, so
    // the photo in the sheet remains unfinished.
    server.fail('QW_API_INC_saveFilesByOss', expired, 1)
    await retry(sheet).click()

    // Another order comes first: its two fields must show no retry button, which proves that
    // unfinished photos belong to their own order.
    await returnTo(page, '30022')
    await expect(fields).toHaveCount(2)
    await expect(retry(fields)).toHaveCount(0)
    await openOrder(page, '30021')
    await retry(fields.last()).click()
    await expect(fields.last().getByRole('button', { name: /^IMG_1/ })).toBeVisible()
    await expect(fields.first().getByRole('button', { name: /^IMG_1|重试/ })).toHaveCount(0)
    await button(page, '挂起').click()
    await retry(sheet).click()
    await expect(sheet.getByRole('button', { name: /^IMG_1/ })).toBeVisible()
  })

  test('receiver', async ({ page, server }) => {
    server.fail('QW_API_INC_NEXT_STEP', expired, 1)
    await openOrder(page, '30028')
    await button(page, '分派').click()
    await choose(page, '选择人员', '区域协调组', '林晓燕')
    await button(page, '确定').click()
    await button(page, '提交').click()
    await returnTo(page, '30028')
    await button(page, '分派').click()
    // Submits without choosing a person again, so the receiver in the request has to come from the
    // kept choice.
    await button(page, '提交').click()
    await asks(page, '当前单据分派成功！')
    expect(sent(server, 'QW_API_INC_NEXT_STEP').at(-1)).toMatchObject({
      nextOperator: 'coordinator',
    })
  })

  test('signature and its tick', async ({ page, server }) => {
    const open = () => shown(page).getByText('签名', { exact: true }).click()
    const pad = page.getByLabel('签名区')
    const picture = () => pad.evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL())
    server.fail('QW_API_INC_saveFilesByOss', expired, 1)
    await openOrder(page, '30021')
    await open()
    await page.getByText('已知悉').click()
    await pad.hover({ position: { x: 40, y: 40 } })
    await page.mouse.down()
    // Hovering with the button held down draws a stroke from (40, 40) through (70, 35) and (110,
    // 55) to (160, 80).
    for (const x of [70, 110, 160]) await pad.hover({ position: { x, y: x / 2 } })
    await page.mouse.up()
    const drawn = await picture()
    await button(page, '保存签名').click()

    await returnTo(page, '30021')
    await open()
    await expect(page.getByRole('checkbox', { name: '已知悉' })).toBeChecked()
    // Equal data URLs mean the same picture, not just some drawing on the pad.
    expect(await picture()).toBe(drawn)
    await button(page, '保存签名').click()
    await shown(page).getByText('重签').click()
    // Once saved, the signature is no longer a draft: signing again starts on an empty pad with
    // its hint.
    await expect(page.getByText('请在此处签名')).toBeVisible()
  })
})
