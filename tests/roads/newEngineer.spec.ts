/*
 * Takes a new account through agreements, verification, receiving information, approval, a bank
 * card and a withdrawal in one continuous session. Each step builds on the state left by the one
 * before, both in the browser and in the server's world, so the steps cannot be reordered or run
 * alone. Most actions go through shared helpers, while a few local locators address dialogs, tabs
 * and figures.
 */
import { approvalOf } from '../../backend/areas/home/serviceArea'
import { expect, fillSignIn, signInByForm, test } from '../support/app'
import { answer, asks, button, choose, shown } from '../support/screen'
import { submitNewCard, verifyIdentity } from '../wallet/support'

test.use({ nervousFinger: true })

test('a new service-provider engineer gets from the first sign-in to a withdrawal', async ({
  page,
  server,
}) => {
  test.slow()
  const dialog = (name: string) => shown(page).getByRole('dialog', { name, exact: true })
  // Takes the last match, since other buttons on the page may contain the same name.
  const openTab = (name: string) => shown(page).getByRole('button', { name }).last().click()
  // Finds the value through its label: the dd directly after the dt whose text equals the label
  // exactly.
  const figure = (label: string) => shown(page).locator(`dt:text-is("${label}") + dd`)
  const receiving = dialog('完善接单信息')

  await test.step('signs the agreements', async () => {
    await signInByForm(page, 'newcomer')
    // The agreements come one after another, and the next title must appear once the previous one
    // is accepted.
    for (const title of ['《服务费结算补充协议》', '《现场作业安全承诺》']) {
      await expect(dialog('协议')).toContainText(`请阅读并同意:${title}`)
      await button(page, title).click()
      await shown(page).getByRole('checkbox').click()
      await answer(page)
    }
  })

  await test.step('is verified', async () => {
    await asks(page, '您还没有实名认证')
    await answer(page, '去认证')
    await verifyIdentity(page, server.world.files.addPicture('身份证').bytes)
    await button(page, '返回').click()
    await openTab('首页')
  })

  await test.step('gives the receiving information', async () => {
    await choose(page, '所在城市', '江苏省', '苏州市')
    await button(page, '确定').click()
    await receiving.getByText('请选择接单范围').click()
    await button(page, '姑苏区').click()
    await button(page, '保存').click()
    await answer(page)
    await receiving.getByPlaceholder('请填写邮箱').fill('xu@example.com')
    await receiving.getByText('请选择服务技能').click()
    await button(page, '去选择~').click()
    await shown(page).getByRole('button', { name: '墨川' }).click()
    await button(page, '提交').click()
    await expect(shown(page).getByText('办公设备/打印机', { exact: true })).toBeVisible()
    await button(page, '返回').click()
    await expect(receiving).toContainText('办公设备/打印机/墨川')
    await button(page, '提交').click()
    await expect(receiving).toContainText('信息已提交，审核中…')
  })

  await test.step('signs in again after the approval', async () => {
    await receiving.getByRole('button', { name: '关闭' }).click()
    await answer(page)
    await expect(page).toHaveTitle('登录')
    // The approval arrives on the server after the dialog is closed. Signing in before the review
    // has reached 1 could still show the account as unapproved.
    await expect.poll(() => approvalOf(server.world.home.reviews.get('newcomer'))).toBe(1)
    await fillSignIn(page, 'newcomer')
    await expect(button(page, '苏州市')).toBeVisible()
  })

  await test.step('binds a card', async () => {
    await openTab('我的')
    await button(page, '实名认证').click()
    await submitNewCard(page)
    await expect(shown(page).getByText('**** **** **** 5566')).toBeVisible()
    await expect(shown(page).getByText('许文涛').filter({ visible: true })).toBeVisible()
    await button(page, '返回').click()
    await expect(figure('待提现(元)')).toHaveText('145.00')
  })

  await test.step('withdraws', async () => {
    await shown(page).getByText('我的钱包').click()
    await shown(page).getByRole('tab', { name: '待提现(2)' }).click()
    await shown(page).getByRole('checkbox').first().click()
    // One box is already ticked, so selecting all must add the other and keep the first. The
    // button then counts 2.
    await button(page, '一键全选').click()
    await button(page, '去提现(2)').click()
    await asks(page, '当前一共2个工单,总计145元,确认提现吗？')
    await answer(page)
    const notice = await shown(page).getByText('正在审批中').innerText()
    // The batch code comes from the notice because it is created during the run. Without a match
    // it stays undefined, and the link lookup below fails.
    const [code] = /TX\d+/.exec(notice) ?? []

    await button(page, '返回').click()
    await shown(page).getByRole('tab', { name: '提现中(1)' }).click()
    const batch = shown(page).getByRole('link', { name: `订单号：${code}` })
    await expect(batch).toContainText(/申请中.*￥145/)
    await button(page, '返回').click()
    // Both orders are now in the batch, so the amount falls from 145.00 to 0.00.
    await expect(figure('待提现(元)')).toHaveText('0.00')
  })
})
