/*
 * Drives the app in a wide window with mouse and keyboard, then checks what a user would notice:
 * the focus, the selected text, the address, or the requests that the local server has recorded.
 * Tests start by signing in or by opening a page in a given role. Two helpers do the repeated
 * work: one turns a press, a stepped movement and a release into a drag, the other presses Tab
 * until a control is reached. Both leave the pointer or the focus where they ended, and later
 * steps build on that, so the order within a test matters.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, openPage, sent, signIn, startAt, test } from '../support/app'
import { openOrder } from '../support/order'
import { asks, barItem, button, choose, row, shown, tab } from '../support/screen'

/* The app in a desktop window, with a mouse and a keyboard. */

test.use({ viewport: { width: 1280, height: 800 }, isMobile: false, hasTouch: false })

const dialog = (page: Page) => page.getByRole('dialog')
/**
 * An empty string means that nothing is selected, or that the selection has collapsed to a caret.
 */
const selectedText = (page: Page) => page.evaluate(() => String(getSelection()))

/**
 * Presses at `position`, counted from the element's top left corner, or at its centre, and moves
 * by `right` and `down` pixels. Negative values go left or up.
 */
async function drag(
  from: Locator,
  right: number,
  down: number,
  position?: { x: number; y: number },
) {
  const { mouse } = from.page()
  // Hovering scrolls the element into view, so the box has to be measured after it. Coordinates
  // taken earlier could point elsewhere.
  await from.hover({ position })
  const { x = 0, y = 0, width = 0, height = 0 } = (await from.boundingBox()) ?? {}
  // An offset within the box: with x 230 and width 820, the centre is 410, and the pointer starts
  // at 230 + 410 = 640.
  const start = position ?? { x: width / 2, y: height / 2 }
  await mouse.down()
  // Ten steps give the page a series of move events, as a hand would: a pull of 70 pixels arrives
  // in moves of 7.
  await mouse.move(x + start.x + right, y + start.y + down, { steps: 10 })
  // A release during the movement would fling a picker wheel.
  await from.page().waitForTimeout(350)
  await mouse.up()
}

test('the app and its pop-ups are a centred column', async ({ page }) => {
  // Centred means equal margins: 230 + 820 + 230 = 1280, the width of the window.
  const column = { x: 230, width: 820 }
  await openOrder(page, '30013')
  await row(page, '更多').click()
  expect(await shown(page).boundingBox()).toEqual({ ...column, y: 0, height: 800 })
  expect(await dialog(page).boundingBox()).toMatchObject(column)
})

test('the mouse pulls a list down without opening a row', async ({ page, server }) => {
  await signIn(page)
  await barItem(page, '工单').click()
  const card = shown(page).getByRole('article').first()
  // Waits for the first card, so that the request which filled the list is counted below and can't
  // pass for the refresh.
  await card.hover()
  const asked = sent(server, 'v2getIncList').length
  await drag(card, 0, 70)
  await expect.poll(() => sent(server, 'v2getIncList').length).toBeGreaterThan(asked)
  await expect(page).toHaveURL(/workorderlist/)
  // A plain click must still open the row: what suppresses the click after a pull may not outlast
  // that pull.
  await card.click()
  await expect(page).toHaveURL(/workorder\/detail/)
})

test('a drag along a text in a list selects it, and a pull does not', async ({ page, server }) => {
  // Empties the server's list in place before the sign-in, so that the first load already finds no
  // orders.
  server.world.incidents.list.splice(0)
  await signIn(page)
  const text = shown(page).getByText('下拉可刷新')
  await drag(text, 80, 0, { x: 40, y: 8 })
  expect(await selectedText(page)).not.toBe('')
  // The empty result covers two things: the selection of the first drag is gone, and the pull made
  // no new one.
  await drag(text, 0, 120, { x: 10, y: 8 })
  expect(await selectedText(page)).toBe('')
})

test('a date wheel follows a drag, the mouse wheel and the keys', async ({ page }) => {
  await startAt(page, 'engineer', 'pages/module/task/addTask', { kanbanId: '1' })
  await shown(page).locator('.moment').getByRole('button').first().click()
  const years = dialog(page).locator('.van-picker-column').first()
  const selected = years.locator('.van-picker-column__item--selected')
  // `parseInt` stops at the first character that is no digit, so "2026年" gives 2026.
  const year = parseInt(await selected.innerText())
  // 88 pixels upwards move the wheel on by two years, which makes 44 pixels a row.
  await drag(years, 0, -88)
  await expect(selected).toHaveText(`${year + 2}年`)
  // The wheel event goes to wherever the pointer is, here the place where the drag ended.
  await page.mouse.wheel(0, -100)
  await expect(selected).toHaveText(`${year + 1}年`)
  await selected.press('ArrowUp')
  await expect(selected).toHaveText(`${year}年`)
  await page.keyboard.press('Tab')
  await expect(dialog(page).locator(':focus')).toHaveText(/月$/)
})

test('a drawer takes the focus, keeps it, and gives it back on Escape', async ({ page }) => {
  await startAt(page, 'engineer', 'pages/module/task/taskCenter')
  // `press` doesn't wait for a button to become enabled, and a disabled one would ignore Enter.
  await expect(button(page, '历史')).toBeEnabled()
  await button(page, '历史').press('Enter')
  await expect(dialog(page)).toBeFocused()
  // Twelve presses in each direction are meant to run past both ends of the drawer. The locator
  // matches elements inside the dialog only, so a focus that escapes gives a count of 0.
  for (const key of ['Shift+Tab', 'Tab']) {
    for (let presses = 0; presses < 12; presses++) {
      await page.keyboard.press(key)
      await expect(dialog(page).locator(':focus')).toHaveCount(1)
    }
  }

  const field = dialog(page).getByPlaceholder('搜你所想')
  // While an input method is composing, Escape belongs to that method and must not close the
  // drawer.
  await field.dispatchEvent('keydown', { key: 'Escape', isComposing: true })
  await expect(field).toBeVisible()
  await field.fill('工装')
  await page.keyboard.press('Escape')
  await expect(dialog(page)).toBeHidden()
  await expect(button(page, '历史')).toBeFocused()
})

test('Escape cancels a question, and never leaves a page', async ({ page, server }) => {
  await openOrder(page, '30001')
  await button(page, '接单').click()
  await asks(page, '接单')
  await expect(page.getByRole('alertdialog')).toBeFocused()
  await page.keyboard.press('Escape')
  await expect(button(page, '接单')).toBeFocused()
  // No question is open any more, so this Escape has nothing to cancel and must not act as a step
  // back.
  await page.keyboard.press('Escape')

  // The page is still there, and Enter reaches the button again.
  await page.keyboard.press('Enter')
  await asks(page, '接单')
  // Neither opening the question twice nor cancelling it may send the step to the server.
  expect(sent(server, 'QW_API_INC_NEXT_STEP')).toEqual([])
})

/** Presses Tab until the control has the focus. */
async function tabTo(control: Locator) {
  const { keyboard } = control.page()
  // Without this wait, the presses could be used up before the control is rendered.
  await expect(control).toBeVisible()
  // The check follows a press, so a control that has the focus already is found only after a full
  // round.
  for (let presses = 0; presses < 60; presses++) {
    await keyboard.press('Tab')
    if (await control.evaluate((element) => element === document.activeElement)) return
  }
  throw new Error(`Tab does not reach ${String(control)}`)
}

test('one can sign in, choose a tab and switch a row by keyboard alone', async ({ page }) => {
  await page.goto('/')
  await page.getByPlaceholder('请输入用户名').fill('engineer')
  await page.keyboard.press('Tab')
  await page.keyboard.type('engineer')
  const agreement = page.getByRole('checkbox')
  await tabTo(agreement)
  await page.keyboard.press('Space')
  await expect(agreement).toBeChecked()
  await tabTo(page.getByRole('button', { name: '登录', exact: true }))
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/tabBar\/home/)

  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30021' } })
  // The selected tab is the way into the row of tabs. From there the arrow keys move the focus,
  // here two tabs on.
  await tabTo(shown(page).getByRole('tab', { selected: true }))
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('ArrowRight')
  await expect(tab(page, '服务步骤')).toBeFocused()
  const step = shown(page).getByRole('switch').first()
  // Checked beforehand, so that the state after Space is known to come from the key.
  await expect(step).not.toBeChecked()
  await tabTo(step)
  await page.keyboard.press('Space')
  await expect(step).toBeChecked()
})

test('Tab passes the read-only fields of a form', async ({ page }) => {
  await startAt(page, 'station', 'pages/module/workorder/detail', { id: { id: '30115' } })
  await row(page, /升级单$/).click()
  await choose(page, '升级单流程', '紧急故障升级流程')
  // Each call goes on from the control that the one before has reached.
  await tabTo(page.getByLabel('优先级'))
  await tabTo(page.getByLabel('升级原因'))
  await tabTo(button(page, '确认提交'))
})

test('Tab goes on in the shown tab, and after a visit to an order at its row', async ({ page }) => {
  await startAt(page, 'engineer', 'pages/tabBar/workorder/workorderlist')
  await expect(row(page, 'GD2600001')).toBeVisible()
  await tabTo(tab(page, '待接单'))
  await page.keyboard.press('ArrowRight')
  // Exactly two presses, where `tabTo` would forgive detours: a stop in the content of another tab
  // would upset the count.
  await page.keyboard.press('Tab')
  await page.keyboard.press('Tab')
  const order = row(page, 'GD2600009')
  await expect(order).toBeFocused()
  await page.keyboard.press('Enter')
  await tabTo(button(page, '返回'))
  await page.keyboard.press('Enter')
  await expect(order).toBeFocused()
})

test('the arrow keys move a slider by its step', async ({ page }) => {
  await openOrder(page, '30021')
  await page.getByText('签名', { exact: true }).click()
  const slider = shown(page).getByRole('slider')
  await tabTo(slider)
  await page.keyboard.press('ArrowRight')
  // One press adds a step of 25, from 50 to 75, and the opposite key takes it off again.
  await expect(slider).toHaveAttribute('aria-valuenow', '75')
  await page.keyboard.press('ArrowLeft')
  await expect(slider).toHaveAttribute('aria-valuenow', '50')
})

test('Enter opens a card', async ({ page }) => {
  await startAt(page, 'engineer', 'pages/module/examBaoMing/baoMingTabPage/baoMingTabPage')
  await tabTo(shown(page).getByRole('link', { name: '银行网点' }))
  await page.keyboard.press('Enter')
  await expect(page).toHaveURL(/baoMIngTabDetaild/)
})

test('a PDF opens in the viewer of the browser, which can print it', async ({ page, server }) => {
  // Runs before the page's own scripts, so the app finds a PDF viewer whatever the test browser
  // reports.
  await page.addInitScript(() =>
    Object.defineProperty(Navigator.prototype, 'pdfViewerEnabled', { value: true }),
  )
  // A bare file header is enough, because only the address of the frame is checked, not the
  // rendered document.
  await page.route('**/invoice.pdf', (route) =>
    route.fulfill({ contentType: 'application/pdf', body: '%PDF-1.4' }),
  )
  await startAt(page, 'engineer', 'pages/module/warrantyOrder/invoicePreview', {
    param: { e: `${server.address}/invoice.pdf` },
  })
  await expect(page.getByTitle('文档内容')).toHaveAttribute('src', /^blob:/)
})
