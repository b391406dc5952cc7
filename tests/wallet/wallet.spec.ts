/*
 * Drives the wallet and the real-name pages in a browser and checks both what the user sees and
 * what reached the server. Tests enter through startAt as a named user, then compare the screen
 * with the requests recorded by sent or with the state in server.world. Failures are planted with
 * server.fail and answers delayed with holdBack, and both must be in place before the step that
 * runs into them.
 */
import type { Page } from '@playwright/test'
import { expect, fillSignIn, openPage, sent, startAt, test } from '../support/app'
import { holdBack } from '../support/network'
import { answer, asks, button, says, shown, tab } from '../support/screen'
import { addIdPhoto, addSignature, fill, submitNewCard } from './support'

const wallet = 'pages/module/mine/judge/wallets/mywallet'
const realName = 'pages/module/mine/judge/yinXingKa'

const cards = (page: Page) => shown(page).getByRole('checkbox')
/**
 * Anchored at the start only, because the label carries a changing count such as 去提现(7); one
 * locator serves both the taps and the count checks.
 */
const withdraw = (page: Page) => shown(page).getByRole('button', { name: /^去提现/ })

test('an engineer passes the real-name check, binds a card, withdraws and sees the batch', async ({
  page,
  server,
}) => {
  await startAt(page, 'unverified', wallet, { param: 1 })
  await tab(page, '激励(3)').click()
  await button(page, '一键全选').click()
  await withdraw(page).click()
  await asks(page, '当前一共3个工单,总计55.5元,确认提现吗？')
  await answer(page)
  await says(page, '没有绑定银行卡，请先绑定后再提现')

  // Typed with a full-width Ｘ and a trailing space. The request checked below must carry a plain X
  // and no space, so the form has to normalise the number before it sends it.
  await fill(page, { 请输入身份证号码: '31010419950708123Ｘ ' })
  const { bytes } = server.world.files.addPicture('身份证')
  await addIdPhoto(page, '头像面', bytes)
  await addIdPhoto(page, '国徽面', bytes)
  await button(page, '提交认证').click()
  await says(page, '签名不能为空')
  await addSignature(page)
  // Refuses a single submission, so the later one passes without a heal. After the new sign-in the
  // signature must still be there, which shows that the form survived the interruption.
  server.fail('certification', { code: 1, msg: '登录失效，请重新登录！' }, 1)
  await button(page, '提交认证').click()
  await fillSignIn(page, 'unverified')
  await answer(page, '去认证')
  await expect(page.getByAltText('电子签名')).toBeVisible()
  await button(page, '提交认证').click()
  await expect(page.getByText('已认证')).toBeVisible()
  // Takes the last request, since the refused submission was sent too.
  expect(sent(server, 'certification').at(-1)).toMatchObject({ icard: '31010419950708123X' })

  await submitNewCard(page)
  await expect(page.getByText('**** **** **** 5566')).toBeVisible()

  await openPage(page, wallet, { param: 1 })
  await cards(page).first().click()
  // A card of another type is refused and the first selection stays. Select-all then follows that
  // type: 2 of the 3 orders, 145 in total, which leaves 1 card after the withdrawal.
  await cards(page).filter({ hasText: '青桐澄川' }).click()
  await says(page, '请选择同一个类型工单')
  await button(page, '一键全选').click()
  await withdraw(page).click()
  await asks(page, '当前一共2个工单,总计145元,确认提现吗？')
  await answer(page)
  const success = shown(page).getByText(/^订单号TX\d+正在审批中…$/)
  await expect(success).toBeVisible()
  // Read only once the success text is visible, because the batch exists only after the withdrawal
  // went through. Without a batch the text would be compared with "undefined" and fail.
  const code = server.world.wallet.batches.at(-1)?.code
  await expect(success).toContainText(`${code}`)

  await button(page, '返回').click()
  await expect(cards(page)).toHaveCount(1)
  await tab(page, '提现中(1)').click()
  await shown(page).getByText(`订单号：${code}`).click()
  await expect(shown(page).getByText('共包含2个工单')).toBeVisible()
  await expect(shown(page).getByText('申请中')).toHaveCount(3)
})

test('a double tap and a changed selection during the checks send the confirmed ids once', async ({
  page,
  server,
}) => {
  // Set before the page opens, so that no request can slip past it. While the answer hangs, the
  // second tap and the changed selection both happen in the middle of the checks.
  const release = await holdBack(page, 'isHuichengjie')
  await startAt(page, 'platform', wallet, { param: 1 })
  await cards(page).first().click()
  await withdraw(page).dblclick()
  await cards(page).nth(1).click()
  // Makes sure the second card is really selected before the answer is let go; the dialog must
  // still count 1 order worth 65, the selection at the time of the tap.
  await expect(cards(page).nth(1)).toBeChecked()
  release()

  await asks(page, '发现您的银行卡信息已变更')
  await answer(page)
  await asks(page, '当前一共1个工单,总计65元,确认提现吗？')
  await answer(page)
  await expect(page.getByText('提交成功')).toBeVisible()
  expect(sent(server, 'isHuichengjie')).toHaveLength(1)
  expect(sent(server, 'gxSpBank')).toEqual([
    { userId: 'platform', bankCardNumber: '6217001180000008866' },
  ])
  // The fallback turns a missing batch into a failed comparison instead of a thrown TypeError.
  const [item] = server.world.wallet.batches.at(-1)?.items ?? []
  expect(item?.basic).toBe(65)
  // Comparing the whole list proves a single withdrawal with a single id. The id is followed by a
  // comma even when it stands alone.
  expect(sent(server, 'toWithdrawal')).toEqual([
    { spUserId: 'platform', spIncidentIds: `${item?.id},`, businessType: '1' },
  ])
})

test('select-all covers later pages, cancel clears it, and a lost answer reloads', async ({
  page,
  server,
}) => {
  await startAt(page, 'provider', 'pages/tabBar/my/my')
  await page.getByText('我的钱包').click()
  await tab(page, '待提现(16)').click()
  await button(page, '一键全选').click()
  await says(page, '请选择一种类型工单')
  await cards(page).first().click()
  await button(page, '一键全选').click()
  await expect(withdraw(page)).toHaveText('去提现(7)')
  // Scrolling to the last card loads more of them, and the ones of the selected type join the
  // selection: 7 becomes 9.
  await cards(page).last().scrollIntoViewIfNeeded()
  await expect(withdraw(page)).toHaveText('去提现(9)')
  await withdraw(page).click()
  await answer(page, '取消')
  await expect(withdraw(page)).toHaveText('去提现(0)')

  // The withdrawal takes effect and only its answer goes missing, so the app has to find out by
  // reloading and still report success.
  server.fail('toWithdrawal', 'lose')
  await cards(page).filter({ hasText: '青桐澄川' }).first().click()
  await withdraw(page).click()
  await answer(page)
  await expect(tab(page, '工单(12)')).toBeVisible()
  await says(page, '提交成功')
  await expect(withdraw(page)).toHaveText('去提现(0)')

  await button(page, '客服').click()
  await expect(page.getByText('欢迎来到客服页面')).toBeVisible()
})

test('a refused withdrawal shows what can still be withdrawn', async ({ page, server }) => {
  await startAt(page, 'provider', wallet, { param: 1 })
  const line = cards(page).filter({ hasText: '青桐澄川' })
  await line.nth(0).click()
  await line.nth(1).click()
  // The order code is read from the card itself to find the matching earning. If none is found,
  // nothing is held and the expected refusal below does not come.
  const code = /GD\d+/.exec(await line.nth(0).innerText())?.[0]
  const { earnings } = server.world.wallet
  const earning = [...earnings.values()].find(
    ({ incident, kind }) => incident.code === code && kind === 0,
  )
  // Changed on the server after the page has loaded, so the page still offers both orders. The
  // refusal then has to shrink the selection from 2 to 1.
  if (earning) earning.held = true
  await withdraw(page).click()
  await answer(page)
  await says(page, '请刷新后重试')
  await expect(withdraw(page)).toHaveText('去提现(1)')
  await withdraw(page).click()
  await asks(page, '当前一共1个工单')
})

test('a withdrawal that is answered after the wallet was left still says so', async ({ page }) => {
  const release = await holdBack(page, /toWithdrawal/)
  await startAt(page, 'provider', 'pages/tabBar/my/my')
  await openPage(page, wallet, { param: 1 })
  await cards(page).first().click()
  await withdraw(page).click()
  // The wait starts together with the tap so that the request is not missed, and the page is left
  // only once the request is out.
  await Promise.all([page.waitForRequest(/toWithdrawal/), answer(page)])
  await page.goBack()
  await expect(page).toHaveURL(/my\/my/)
  release()
  await says(page, '提交成功')
  // Checked again after the message, since a late success must not pull the user away from the
  // page they went to.
  await expect(page).toHaveURL(/my\/my/)
})

test('only the arrow leaves the real-name page, and it asks before it drops an upload', async ({
  page,
  server,
}) => {
  // The release function is not kept, so the upload stays unfinished for the whole test.
  await holdBack(page, 'oss/')
  await startAt(page, 'unverified', realName)
  const chooser = page.waitForEvent('filechooser')
  await button(page, '添加照片').first().click()
  const buffer = server.world.files.addPicture('身份证').bytes
  const upload = page.waitForRequest('**/oss/')
  await (await chooser).setFiles({ name: 'id.png', mimeType: 'image/png', buffer })
  await upload
  // Going back in the browser must leave the page in place; otherwise the arrow and its question
  // would not be found next.
  await page.goBack()
  await button(page, '返回').click()
  await asks(page, '有文件尚未上传完成')
  await answer(page)
  await expect(page).toHaveURL(/tabBar/)
})

test('of two open real-name pages the front one gets a new signature', async ({ page }) => {
  await startAt(page, 'unverified', realName)
  // Waits until the first page is drawn, so that the second one really opens on top of it.
  await expect(button(page, '提交认证')).toBeVisible()
  await openPage(page, realName, { tabIndex: 1 })
  await addSignature(page)
  await expect(shown(page).getByAltText('电子签名')).toBeVisible()
})

test('a card is managed only after a usable answer, and stays until it is unbound', async ({
  page,
  server,
}) => {
  const menu = async (name: string) => {
    await button(page, '更多').click()
    await page.getByRole('menuitem', { name }).click()
  }
  server.fail('isHuichengjie', { code: 500, msg: '汇诚结暂不可用' }, 1)
  await startAt(page, 'provider', realName, { tabIndex: 2 })
  await says(page, '汇诚结暂不可用')
  await expect(page.getByText('储蓄卡')).toBeVisible()
  // The card itself is shown, but its menu stays hidden until the failed check is answered.
  // Tapping the tab asks again, and the failure was meant for one request only.
  await expect(button(page, '更多')).toBeHidden()

  await tab(page, '我的银行卡').click()
  await menu('编辑')
  await fill(page, { 请填写开户支行: '写错的支行' })
  await button(page, '返回').click()
  await menu('编辑')
  await expect(shown(page).getByPlaceholder('请填写开户支行')).toHaveValue('上海徐汇支行')
  await fill(page, { 请填写开户支行: '静安支行' })
  expect(page.url()).not.toContain('622202')
  await button(page, '提交').click()
  await expect(shown(page).getByText('静安支行')).toBeVisible()

  // The form of the first change is still open below.
  await menu('编辑')
  // This number is typed and then abandoned. The second change must equal the first except for the
  // mobile number, so nothing from the dropped form may leak into it.
  await fill(page, { 请填写银行卡号: '6222021001007777' })
  await button(page, '返回').click()
  await menu('编辑')
  await fill(page, { 请填写预留手机号: '13900020002' })
  await button(page, '提交').click()
  await expect(shown(page).getByText('139****002')).toBeVisible()
  const [first, second] = sent(server, 'QW_API_spUserChangeBankCard')
  expect(second).toEqual({ ...(first as object), mobile: '13900020002' })

  // Given without a count, this failure lasts until heal. Editing needs a fresh answer about the
  // card, so the form opens only at the second try.
  server.fail('spUserBankCard', { code: 500, msg: '系统繁忙' })
  await openPage(page, realName, { tabIndex: 2 })
  await menu('编辑')
  await says(page, '系统繁忙')
  server.heal('spUserBankCard')
  await menu('编辑')
  await expect(shown(page).getByPlaceholder('请填写开户支行')).toHaveValue('静安支行')
  await button(page, '返回').click()

  server.fail('QW_API_spUserUnbundLingBankCard', { code: 500, msg: '有提现正在处理' }, 1)
  await menu('解绑')
  await answer(page)
  await says(page, '有提现正在处理')
  await expect(shown(page).getByText('储蓄卡')).toBeVisible()
  await menu('解绑')
  await answer(page)
  await expect(button(page, '添加银行卡')).toBeVisible()
})

test('the bank-card tab asks for the card once when it opens, and again at a tap', async ({
  page,
  server,
}) => {
  const loads = () => sent(server, 'spUserBankCard').length
  await startAt(page, 'provider', realName, { tabIndex: 2 })
  await expect(button(page, '更多')).toBeVisible()
  await expect(page.getByText('储蓄卡')).toBeVisible()
  // Lets late requests arrive first, because the count below is compared once, without retrying,
  // and a second load would otherwise go unnoticed.
  await page.waitForLoadState('networkidle')
  expect(loads()).toBe(1)
  await tab(page, '我的银行卡').click()
  await expect.poll(loads).toBe(2)
})

test('a new card gets its holder and is shown, although answers were lost', async ({
  page,
  server,
}) => {
  server.world.wallet.payees.get('provider')!.cards = []
  server.fail('spUserInfo', 'drop')
  server.fail('QW_API_spUserBindingBankCard', 'lose')
  await startAt(page, 'provider', realName)
  await expect(button(page, '重试')).toBeVisible()
  // 重试 is never tapped and submitNewCard fills in no holder, so the submission has to fetch the
  // holder by itself.
  server.heal('spUserInfo')
  await submitNewCard(page)
  await expect(page.getByText('**** **** **** 5566')).toBeVisible()
})
