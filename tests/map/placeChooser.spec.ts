/*
 * Opens the map component on its own and follows one choice, from a failed address lookup to the
 * address that the chooser resolves with.
 */
import { expect, test } from '../support/app'
import { showComponent } from '../support/component'
import { button } from '../support/screen'

test.use({ permissions: ['geolocation'], geolocation: { latitude: 31.19, longitude: 121.43 } })

test('the place chooser answers with the address under its pin', async ({ page, server }) => {
  server.fail('mapAddress', { status: 502 })
  await showComponent(page, 'components/map/PlaceChooser.vue', {})
  // Not awaited here: the promise settles when 确定 is clicked, and awaiting it now would block the
  // steps that lead there.
  const chosen = page.evaluate(
    () =>
      new Promise((resolve) => {
        window.given.ref = (chooser: { open: () => Promise<unknown> } | null) => {
          // Vue may call a function ref again on an update, so it is removed to open the chooser
          // just once.
          delete window.given.ref
          if (chooser) resolve(chooser.open())
        }
      }),
  )
  await expect(page.getByTitle('我的位置')).toBeInViewport()
  await expect(page.getByText('加载失败')).toBeVisible()
  await expect(button(page, '确定')).toBeDisabled()

  server.heal('mapAddress')
  await button(page, '重试').click()
  await expect(page.getByText('上海市徐汇区')).toBeVisible()

  // An arrow key pans by 80 px, and with Shift three times as far: about 1 km.
  const map = page.getByRole('region', { name: '地图' })
  // Each try pans further, so the loop ends once the pin has reached one of the neighbouring
  // districts.
  await expect(async () => {
    await map.press('Shift+ArrowUp')
    await expect(page.getByText(/上海市(长宁|静安|普陀)区/)).toBeVisible({ timeout: 700 })
  }).toPass()
  const address = await page.getByText(/^上海市/).innerText()
  await button(page, '确定').click()
  expect(await chosen).toMatchObject({ address })
})
