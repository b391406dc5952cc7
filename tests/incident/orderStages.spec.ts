/*
 * Checks the actions that surround an order's steps, through the page and against the simulated
 * back end's state and requests. The tests open an order, leave something out or make a request
 * fail, then repeat the tap without entering anything again, which shows that the input was kept.
 * A failure has to be set before the tap it is meant for, and one without a count lasts until
 * `heal`. `press` takes the last button with exactly the given name, so a dialog's button wins
 * over one earlier in the page.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/app'
import { openOrder } from '../support/order'
import { says } from '../support/screen'

/** The stages of an order outside its steps: acceptance, appointment, visit and hang-up. */

const press = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).last().click()

/**
 * The row is found by its exact label, because the same words can be part of a longer text such as
 * a placeholder. The entry is looked up after the tap, once the list is open.
 */
async function choose(page: Page, row: string, entry: string) {
  await page.getByText(row, { exact: true }).first().click()
  await page.getByRole('option', { name: entry }).click()
}

test('an order is accepted', async ({ page, server }) => {
  await openOrder(page, '30008')
  await press(page, '确认接单')
  await press(page, '确定')
  await says(page, '接单成功')
  await expect(page.getByText('预约填写')).toBeVisible()
  await expect(page.getByText('确认接单')).toHaveCount(0)
  expect(server.world.incidents.find('30008').records).toHaveLength(2)
})

test('拒单 keeps its input when the server refuses it', async ({ page, server }) => {
  await openOrder(page, '30008')
  await press(page, '拒单')
  await press(page, '确定')
  await says(page, '请填写拒单原因')
  await choose(page, '拒单原因', '其他')
  await page.getByPlaceholder('请填写拒单原因').fill('车辆故障')

  server.fail('QW_API_INC_POST_refuseIncByEngineer', { code: 1, msg: '请先联系协调' }, 1)
  await press(page, '确定')
  await says(page, '请先联系协调')
  // The refusal was good for one request, so the same reason and text go out again and are now
  // accepted.
  await press(page, '确定')
  await says(page, '拒单成功')
  await expect(page).toHaveURL(/pages\/tabBar/)
  const refusals = server.requests.filter(
    ({ key }) => key === 'QW_API_INC_POST_refuseIncByEngineer',
  )
  // The list holds the refused request as well, so the last one is checked. The entry 其他 is sent
  // as the code 8, with the typed text beside it.
  expect(refusals.at(-1)?.body).toMatchObject({
    rejectionReasons: '8',
    rejectionDescription: '车辆故障',
  })
})

test('无法上门 waits for the step’s form', async ({ page, server }) => {
  // Set before the order opens, so the page starts without the step's form and the later tap,
  // which tries to load it again, fails too.
  server.fail('getIncActivityForm', 'drop')
  await openOrder(page, '30010')
  await press(page, '无法上门')
  await press(page, '确定')
  // The missing reason is reported first. The form matters only once the input is complete.
  await says(page, '请选择无法上门原因')
  await choose(page, '无法上门原因', '天气原因')
  await press(page, '确定')
  await says(page, '加载失败')

  server.heal('getIncActivityForm')
  await press(page, '确定')
  await expect(page).toHaveURL(/pages\/tabBar/)
  expect(server.world.incidents.find('30010').visitStatus).toBe(3)
})

test('the appointment that is shown is the one that is sent', async ({ page, server }) => {
  await openOrder(page, '30009')
  const card = page.locator('.titled', { hasText: '预约填写' })
  // Looks the request up anew at each call, since the test sends the appointment twice and wants
  // the latest body.
  const sent = () =>
    server.requests.filter(({ key }) => key === 'QW_API_INC_POST_changeAppointmentForm').at(-1)
      ?.body
  await press(page, '提交')
  await says(page, '请选择预约状态')

  await card.getByText('联系失败').click()
  await choose(page, '失败原因', '无人接听')
  await card.getByPlaceholder('请填写失败原因').fill('占线')
  await press(page, '暂存')
  await press(page, '确定')
  await says(page, '暂存成功')
  // 暂存 posts status 0, while 提交 further down posts status 1 for the same form.
  expect(sent()).toMatchObject({ status: '0', failReason: '1', failExplain: '占线' })

  // What is typed outlives a reload of the order, and the page itself.
  await card.getByPlaceholder('请填写失败原因').fill('无人')
  // The stored text is 占线 and the typed one 无人, so finding 无人 after the return proves that it came
  // from what was typed and not from the server.
  await page.goBack()
  await expect(page).toHaveURL(/tabBar\/home/)
  await page.goForward()
  await expect(card.getByPlaceholder('请填写失败原因')).toHaveValue('无人')
  await expect(card.getByText('无人接听')).toBeVisible()

  await card.getByText('已联系已预约').click()
  await card.getByText('预约时间', { exact: true }).click()
  await press(page, '确定')
  // The picker was confirmed with the time it proposed, so the test reads that time from the card.
  // It must do so before submitting, because the card disappears afterwards.
  const time = await card.getByText(/^\d{4}\/\d\d\/\d\d \d\d:\d\d$/).textContent()
  await press(page, '提交')
  await press(page, '确定')
  await says(page, '提交成功')
  expect(sent()).toMatchObject({
    status: '1',
    appointmentStatus: '3',
    appointmentDate: time?.trim(),
  })
  await expect(card).toHaveCount(0)
})

test('an order is hung up, and resumed', async ({ page, server }) => {
  await openOrder(page, '30013')
  await press(page, '挂起')
  await choose(page, '挂起原因', '等待备件')
  await page.getByText('计划解挂时间', { exact: true }).click()
  await press(page, '确定')
  await page.getByPlaceholder('请输入内容').fill('后天到货')

  // Hanging up fails once the form is complete. After `heal` the same tap must succeed with the
  // reason, time and remark still in place.
  server.fail('QW_API_INC_saveHangup', 'drop')
  await press(page, '提交')
  await says(page, '加载失败')
  server.heal('QW_API_INC_saveHangup')
  await press(page, '提交')
  // The mark on the order shows the chosen reason, and the back end's order must hold the same
  // one.
  await expect(page.locator('.edge-mark')).toHaveText('等待备件')
  expect(server.world.incidents.find('30013').hangUp).toMatchObject({ reason: '等待备件' })

  await press(page, '解挂')
  await says(page, '此工单已自动解挂')
  await expect(page.locator('.edge-mark')).toHaveCount(0)
})
