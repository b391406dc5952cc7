/*
 * Walks through one certificate from the locked exam over the finished course to the passed
 * result. The steps depend on each other: the exam button is disabled at first, and the counts on
 * the tabs change after the pass.
 */
import { shows, tick, write } from '../exams/paper'
import { expect, signInByForm, test } from '../support/app'
import { button, row, says, shown, tab } from '../support/screen'

test.use({ nervousFinger: true })

test("a certificate's course is finished, its exam passed, and the certificate held", async ({
  page,
}) => {
  // The course's video plays in real time.
  test.slow()
  await signInByForm(page)
  await page.getByText('我的', { exact: true }).click()
  await shown(page).getByText('认证证书').click()
  await expect(tab(page, '已认证(2)')).toBeVisible()
  await row(page, '打印机维修初级').click()
  await expect(button(page, '去考试')).toBeDisabled()

  await button(page, '去学习').click()
  await tab(page, '课件列表').click()
  await button(page, '立即学习').click()
  // Overrides the assertion's own, much shorter timeout, since the mark appears after the video
  // has played.
  await expect(row(page, '成像原理')).toContainText('已完成', { timeout: 60_000 })
  await button(page, '返回').click()
  await expect(button(page, '已学习')).toHaveCount(2)

  await button(page, '去考试').click()
  await tick(page, '定影器')
  await tick(page, '631')
  await tick(page, '纸张受潮', '搓纸轮磨损', '纸路中有异物')
  await tick(page, '错')
  await write(page, '显影')
  await button(page, '提交试卷').click()
  await says(page, '恭喜您，认证成功！')
  await shows(page, /打印机维修初级\s*已认证.*考试得分：80 分考试结果：通过/)

  await button(page, '返回').click()
  // One pass raises the certified count from 2 to 3, and the list opens on that tab.
  await expect(tab(page, '已认证(3)')).toHaveAttribute('aria-selected', 'true')
  await expect(row(page, '打印机维修初级')).toContainText('已认证')
  await expect(tab(page, '未认证(3)')).toBeVisible()
  await button(page, '返回').click()
  await expect(page).toHaveURL(/tabBar\/my\/my/)
})
