/*
 * Follows photos and videos from the picker through the two stages of an upload: the bytes go to
 * `/oss/` under a temporary credential, then a report makes the file known to the order. The tests
 * break one stage at a time, by a route or by `server.fail`, and check that the file stays as a
 * tile to retry. Most begin with `openForm` and `pick`, then tell the outcome from the `stored`
 * and `retry` buttons. Requests kept by the server show what was reported, and how often.
 */
import type { Page } from '@playwright/test'
import { sampleVideo } from '../../backend/areas/files/samples'
import type { SysFile, SysFileReport } from '../../src/data/files/records'
import { expect, fillSignIn, openPage, sent, signIn, test } from '../support/app'
import { answer, asks, button, says, shown } from '../support/screen'

const pixel =
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR4nGNgaPj/HwAEggKB8Tqd3wAAAABJRU5ErkJggg=='
/**
 * Photos made here share the same bytes, so the tests tell them apart by name alone.
 */
const photo = (name: string) => ({
  name,
  mimeType: 'image/png',
  buffer: Buffer.from(pixel, 'base64'),
})

/** The step form of an order that is being repaired; it wants photos. */
async function openForm(page: Page) {
  await signIn(page)
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30021' } })
}

async function pick(page: Page, way: string, ...files: ReturnType<typeof photo>[]) {
  await page.getByRole('button', { name: '添加照片' }).click()
  // The wait starts before the tap that opens the chooser; started afterwards, it could miss the
  // event. It is awaited further down, once the tap is done.
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: way }).click()
  await (await chooser).setFiles(files)
}

/**
 * A photo gets a button with its name once it is stored. A tile whose upload is still running
 * shows a picture but is not counted here.
 */
const stored = (page: Page) => page.getByRole('button', { name: /^IMG_/ })
const retry = (page: Page) => page.getByRole('button', { name: '重试' })

test.describe(() => {
  // The forced 403 is reported by the browser as an error, so this group declares it as expected.
  test.use({ expectedErrors: /status of 403/ })

  test('one refused photo out of three stays for a retry', async ({ page, server }) => {
    await openForm(page)
    // The uploads share one address, so the route finds the photo by its name inside the posted
    // form. The body is searched as a buffer because it carries binary data.
    await page.route('**/oss/', (route) =>
      route.request().postDataBuffer()?.includes('IMG_2')
        ? route.fulfill({ status: 403 })
        : route.continue(),
    )
    await pick(page, '选择相册', photo('IMG_1.png'), photo('IMG_2.png'), photo('IMG_3.png'))
    await expect(stored(page)).toHaveCount(2)
    await expect(page.getByText('IMG_2.png 上传失败')).toBeVisible()

    // The refusal is lifted before the retry, which would otherwise meet the same 403.
    await page.unroute('**/oss/')
    await retry(page).click()
    await expect(stored(page)).toHaveCount(3)
    await expect(retry(page)).toHaveCount(0)
    const reports = server.requests
      .filter(({ key }) => key === 'QW_API_INC_saveFilesByOss')
      .map(({ body }) => (body as { sysFiles: SysFileReport[] }).sysFiles)
    // The two photos that got through share one report, in the order they were picked. The retried
    // one is reported alone, and the first two are not reported again.
    expect(reports.map((files) => files.map((file) => file.oldFileName))).toEqual([
      ['IMG_1.png', 'IMG_3.png'],
      ['IMG_2.png'],
    ])
  })
})

test('a lost connection loses no photo, and an old credential is replaced', async ({
  page,
  server,
}) => {
  const credentials = () =>
    server.requests.filter(({ key }) => key === 'QW_API_INC_getStsToken').length
  await openForm(page)
  // Without a count the failure lasts until `heal`, so the tile with the retry button cannot
  // vanish by a lucky second attempt.
  server.fail('oss', 'drop')
  await pick(page, '选择相册', photo('IMG_1.png'))
  await expect(retry(page)).toBeVisible()
  server.heal('oss')
  await retry(page).click()
  await expect(stored(page)).toHaveCount(1)
  // The retry reuses the credential of the failed attempt: one request so far, although the upload
  // ran twice.
  expect(credentials()).toBe(1)

  // After 61 minutes the held credential is too old to use, and the next photo raises the count
  // from 1 to 2.
  await page.clock.setSystemTime(Date.now() + 61 * 60 * 1000)
  await pick(page, '选择相册', photo('IMG_2.png'))
  await expect(stored(page)).toHaveCount(2)
  expect(credentials()).toBe(2)
})

test('a report that is accepted without rows keeps the photo for another try', async ({
  page,
  server,
}) => {
  await openForm(page)
  // Answers the first report without passing it on, so the server knows nothing of the photo until
  // the retry.
  await page.route('**/saveFilesByOss', (route) => route.fulfill({ json: { code: 0, data: [] } }), {
    times: 1,
  })
  await pick(page, '选择相册', photo('IMG_1.png'))
  await expect(page.getByText('文件保存失败，请重试')).toBeVisible()
  await retry(page).click()
  await expect(stored(page)).toHaveCount(1)
  // The server lists the file under the order without its extension: `IMG_1.png` becomes `IMG_1`.
  expect(server.world.files.of('30021')).toContainEqual(expect.objectContaining({ name: 'IMG_1' }))
})

test('a photo that the report leaves out stays for another try', async ({ page }) => {
  await openForm(page)
  await page.route(
    '**/saveFilesByOss',
    async (route) => {
      // The report does reach the server, and just the answer is trimmed on its way back. The page
      // must match the returned rows with its photos by name, not by position, or it would take
      // the row of IMG_3 for IMG_2.
      const response = await route.fetch()
      const answer = (await response.json()) as { data: SysFile[] }
      // Answered rows carry the name without its extension, unlike the rows that were reported.
      const data = answer.data.filter(({ oldFileName }) => oldFileName !== 'IMG_2')
      await route.fulfill({ json: { ...answer, data } })
    },
    { times: 1 },
  )
  await pick(page, '选择相册', photo('IMG_1.png'), photo('IMG_2.png'), photo('IMG_3.png'))
  await says(page, '文件保存失败，请重试')
  await expect(stored(page)).toHaveCount(2)
  await expect(page.getByRole('button', { name: 'IMG_2' })).toHaveCount(0)
  await retry(page).click()
  await expect(stored(page)).toHaveCount(3)
  await expect(page.getByRole('button', { name: 'IMG_2' })).toBeVisible()
})

test('a tap while the album opens cancels nothing', async ({ page }) => {
  await openForm(page)
  await page.getByRole('button', { name: '添加照片' }).click()
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('menuitem', { name: '选择相册' }).click()
  const album = await chooser
  // The tap lands between the opening of the album and the choice of a photo. The pending pick
  // must outlive it.
  await shown(page).getByText('表单填写').click()
  await album.setFiles(photo('IMG_1.png'))
  await expect(stored(page)).toHaveCount(1)
})

test('an empty file is refused, whatever its kind', async ({ page, server }) => {
  await openForm(page)
  const empty = { name: 'clip.mp4', mimeType: 'video/mp4', buffer: Buffer.alloc(0) }
  await pick(page, '选择视频', empty)
  await says(page, '无法读取所选文件')
  // No credential was requested, so the file was turned down before the upload began.
  expect(sent(server, 'QW_API_INC_getStsToken')).toEqual([])
})

test('a large photo is sent small and upright; it can be looked at and deleted', async ({
  page,
}) => {
  await openForm(page)
  // The picture is drawn inside the page, where a canvas can encode a JPEG. Its bytes return as a
  // plain array, because a result of `evaluate` has to be serialisable.
  const lying = await page.evaluate(async () => {
    const canvas = new OffscreenCanvas(2400, 1800)
    canvas.getContext('2d')?.fillRect(0, 0, 2400, 1800)
    const picture = await canvas.convertToBlob({ type: 'image/jpeg' })
    return [...new Uint8Array(await picture.arrayBuffer())]
  })
  // The EXIF orientation of an upright photo: rotate by 90 degrees.
  const orientation = Buffer.from(
    'ffe100224578696600004d4d002a00000008000101120003000000010006000000000000',
    'hex',
  )
  // A JPEG opens with a two-byte start marker, and the EXIF segment has to follow it directly. The
  // picture is therefore cut after byte 2 and the segment put in between.
  const buffer = Buffer.concat([
    Buffer.from(lying.slice(0, 2)),
    orientation,
    Buffer.from(lying.slice(2)),
  ])
  await pick(page, '拍摄照片', { name: 'IMG_1.jpg', mimeType: 'image/jpeg', buffer })
  const size = () =>
    stored(page)
      .locator('img')
      .evaluate((img: HTMLImageElement) => [img.naturalWidth, img.naturalHeight])
  // Turned upright, 2400 × 1800 becomes 1800 × 2400. Scaling by 0.8 brings the longer side to 1920
  // and the other to 1440. Without the rotation the two numbers would be swapped.
  await expect.poll(size).toEqual([1440, 1920])

  await stored(page).click()
  await expect(page.getByText('1 / 1')).toBeVisible()
  // Going back closes the viewer but not the form, whose delete button is used next.
  await page.goBack()
  await expect(page.getByText('1 / 1')).toBeHidden()
  await page.getByRole('button', { name: '删除', exact: true }).click()
  await expect(stored(page)).toHaveCount(0)
})

test('a video opens in full screen and waits to be started', async ({ page }) => {
  await openForm(page)
  const video = { name: 'clip.webm', mimeType: 'video/webm', buffer: sampleVideo }
  await pick(page, '选择视频', video)
  await page.getByLabel('播放').click()

  const player = page.locator('video')
  // The three facts are read in one call, so they describe the same moment. A `readyState` above 0
  // means that the metadata has loaded.
  const state = () =>
    player.evaluate((video: HTMLVideoElement) => ({
      loaded: video.readyState > 0,
      paused: video.paused,
      full: document.fullscreenElement === video,
    }))
  await expect.poll(state).toEqual({ loaded: true, paused: true, full: true })
  // Full screen is left first, then going back has to lead from the player to the form.
  await page.evaluate(() => document.exitFullscreen())
  await page.goBack()
  await expect(page.getByLabel('播放')).toBeVisible()
})

test('a video is recognised by how it was picked, and an unreadable picture is refused', async ({
  page,
  server,
}) => {
  await openForm(page)
  const broken = { ...photo('IMG_1.png'), buffer: Buffer.from('no picture') }
  // The broken picture is dropped without holding up the good one picked with it.
  await pick(page, '选择相册', broken, photo('IMG_2.png'))
  await says(page, '无法读取该图片，请重新选择')
  await expect(stored(page)).toHaveCount(1)

  // The same unreadable bytes pass when picked as a video, since no picture is decoded. The report
  // gives the file a numeric `.mp4` name as its old name, while the new name keeps `.mts`.
  await pick(page, '选择视频', { ...broken, name: 'clip.mts', mimeType: 'video/mp2t' })
  await expect
    .poll(() => sent(server, 'QW_API_INC_saveFilesByOss'))
    .toMatchObject([
      { sysFiles: [{ oldFileName: 'IMG_2.png' }] },
      {
        sysFiles: [
          {
            oldFileName: expect.stringMatching(/^\d+\.mp4$/),
            newFileName: expect.stringMatching(/\.mts$/),
          },
        ],
      },
    ])
})

test('photos upload three at a time, and a double tap on × deletes only one', async ({ page }) => {
  await openForm(page)
  const held: (() => void)[] = []
  let mostAtOnce = 0
  await page.route('**/oss/', async (route) => {
    // `push` returns the new length, which is the number of uploads waiting at that moment, and
    // the maximum remembers the peak. Each request stays open until its resolver is called.
    await new Promise<void>((release) => (mostAtOnce = Math.max(mostAtOnce, held.push(release))))
    await route.continue()
  })
  await pick(page, '选择相册', ...[1, 2, 3, 4, 5].map((number) => photo(`IMG_${number}.png`)))
  // All five tiles show their pictures while the uploads are still held.
  await expect(shown(page).locator('.tile img')).toHaveCount(5)
  // Five photos arrive as 3 and then 2. Emptying `held` before the release lets the second round
  // count from zero.
  for (const waiting of [3, 2]) {
    await expect.poll(() => held.length).toBe(waiting)
    held.splice(0).forEach((release) => release())
  }
  await expect(stored(page)).toHaveCount(5)
  expect(mostAtOnce).toBe(3)

  // After the first tap the next tile may move under the pointer, where the second tap would
  // delete it too. Five photos must become four, not three.
  await button(page, '删除').first().dblclick()
  await expect(stored(page)).toHaveCount(4)
})

test('a photo whose upload hits an expired login returns as a tile to retry', async ({
  page,
  server,
}) => {
  await openForm(page)
  // The upload itself succeeds and the report is refused for the login, which sends the user to
  // the sign-in page.
  server.fail('QW_API_INC_saveFilesByOss', { code: 500, msg: '登录失效，请重新登录！' }, 1)
  await pick(page, '选择相册', photo('IMG_1.png'))
  await fillSignIn(page)
  // The form is opened afresh after signing in, so the tile must have been kept outside the page
  // that was left.
  await openPage(page, 'pages/module/workorder/detail', { id: { id: '30021' } })
  await retry(page).click()
  await expect(stored(page)).toHaveCount(1)
})

test('back asks before it drops a failed photo, of a page and of a sheet', async ({
  page,
  server,
}) => {
  await openForm(page)
  // The failure has no count and covers both photos, the one in the sheet and the one on the page.
  server.fail('oss', 'drop')
  await button(page, '挂起').click()
  const sheet = page.getByRole('dialog')
  const chooser = page.waitForEvent('filechooser')
  // `pick` is not used here, because the form behind the sheet has an add button of its own.
  await sheet.getByRole('button', { name: '添加照片' }).click()
  await page.getByRole('menuitem', { name: '选择相册' }).click()
  await (await chooser).setFiles(photo('IMG_1.png'))
  await expect(retry(page)).toBeVisible()
  // Both ways out of the sheet ask first. Declining keeps it open with its failed photo; agreeing
  // closes it and drops the photo.
  await page.goBack()
  await answer(page, '取消')
  await sheet.getByRole('button', { name: '关闭' }).click()
  await answer(page)
  await expect(sheet).toBeHidden()

  await pick(page, '选择相册', photo('IMG_2.png'))
  await expect(retry(page)).toBeVisible()
  await page.goBack()
  await asks(page, '有文件尚未上传完成')
  await answer(page, '取消')
  await expect(retry(page)).toBeVisible()
  await page.goBack()
  await answer(page)
  await expect(page).toHaveURL(/tabBar\/home/)
})

test('a photo whose report may have arrived is reported again only after a question', async ({
  page,
  server,
}) => {
  await openForm(page)
  // The report is received but its answer gets lost, so the page cannot tell whether the photo was
  // saved.
  server.fail('QW_API_INC_saveFilesByOss', 'lose', 1)
  await pick(page, '选择相册', photo('IMG_1.png'))
  await retry(page).click()
  await asks(page, '上次提交可能已成功')
  await answer(page, '取消')
  // Declining sends nothing: the count stays at the one report whose answer was lost.
  expect(sent(server, 'QW_API_INC_saveFilesByOss')).toHaveLength(1)
  await retry(page).click()
  await answer(page)
  await expect(stored(page)).toHaveCount(1)
})
