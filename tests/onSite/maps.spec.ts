/*
 * Checks the maps of an order by their markers, lines and labels. The phone's position comes from
 * the permission and the geolocation of the browser context, so both are set before the step that
 * needs them.
 */
import type { Locator, Page } from '@playwright/test'
import { expect, startAt, test } from '../support/app'
import { button, says } from '../support/screen'

const folder = 'pages/module/workorder/sDetailParams'
const phone = { latitude: 31.2, longitude: 121.46 }

const target = (page: Page) => page.getByTitle('打卡位置')
const ownPosition = (page: Page) => page.getByTitle('我的位置')
const lines = (page: Page) => page.locator('.map-line')

/** How many pixels a marker lies to the side of the map's centre. */
async function offCenter(page: Page, marker: Locator) {
  const boxes = [
    await page.getByRole('region', { name: '地图' }).boundingBox(),
    await marker.boundingBox(),
  ]
  // A marker without a box gives NaN, and no comparison with NaN holds, so the polls go on until
  // it is drawn. Only the horizontal distance is measured.
  const [map = NaN, own = NaN] = boxes.map((box) => (box ? box.x + box.width / 2 : NaN))
  return Math.abs(map - own)
}

test('the clock-in card opens the map with the target, the phone and a line', async ({
  page,
  context,
}) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation(phone)
  await startAt(page, 'engineer', 'pages/module/workorder/detail', { id: { id: '30018' } })
  await button(page, '查看位置').click()
  await expect(ownPosition(page)).toBeAttached()
  await expect(lines(page)).toHaveCount(1)
  await expect(page.locator('.leaflet-tile-loaded').first()).toBeVisible()
  await expect.poll(() => offCenter(page, target(page))).toBeLessThan(2)
})

test('without a position the map shows only the target, until locating finds one', async ({
  page,
  context,
}) => {
  // An empty list grants nothing, so locating fails. Once the permission is granted further down,
  // the same button has to work without a reload.
  await context.grantPermissions([])
  await startAt(page, 'engineer', `${folder}/dakaMapPage`, {
    param: { myLatitude: '', myLongitude: '', targetLatitude: '31.19', targetLongitude: '121.44' },
  })
  await expect(target(page)).toBeInViewport()
  await button(page, '定位').click()
  await says(page, '未获取到您的位置')
  await expect(ownPosition(page)).toHaveCount(0)

  await context.grantPermissions(['geolocation'])
  await context.setGeolocation(phone)
  await button(page, '定位').click()
  await expect.poll(() => offCenter(page, ownPosition(page))).toBeLessThan(2)
  await expect(lines(page)).toHaveCount(0)
})

test('the track shows without tiles, fitted to its points, with its labels as text', async ({
  page,
  server,
}) => {
  server.fail('mapTile', 'drop')
  const point = (id: number, latitude: number | '', longitude: number, content: string) => ({
    id,
    latitude,
    longitude,
    callout: { content },
  })
  // The point without a latitude has to be left out: four points give three labels.
  const pressData = [
    point(5, 31.1, 121.2, '2024-05-01T09:00:00'),
    point(6, '', 121.3, '2024-05-01T10:00:00'),
    point(7, 31.3, 121.5, '2024-05-01T11:30:00'),
    point(2, 31.4, 121.4, '<b>客户</b>'),
  ]
  await startAt(page, 'engineer', `${folder}/looklocations`, {
    param: { pressData, isGoLucheng: 1 },
  })
  await expect(page.getByText('处理时间:2024-05-01')).toBeVisible()
  const callouts = page.locator('.map-callout')
  // The labels keep only the time of each timestamp. Markup must appear letter by letter: rendered
  // as HTML, the last label would read just 客户.
  await expect(callouts).toHaveText(['09:00:00', '11:30:00', '<b>客户</b>'])
  // The fitted view has to hold the labels as well as the points; 0.99 leaves room for rounding.
  for (const callout of await callouts.all()) await expect(callout).toBeInViewport({ ratio: 0.99 })
  await expect(lines(page)).toHaveCount(1)
})
