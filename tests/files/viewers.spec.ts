import { expect, openPage, signIn, test } from '../support/app'
import { showComponent } from '../support/component'

const snooper = `<script>
  const read = (get) => { try { return get().getItem('secret') } catch { return 'denied' } }
  parent.postMessage([read(() => localStorage), read(() => parent.localStorage)], '*')
</script>`

test('a web view cannot read the storage, and reports only its own messages', async ({
  page,
  server,
}) => {
  const file = `${server.address}/snooper.html`
  const redirect = `<script>location = '${file}'</script>`
  await page.route(file, (route) => route.fulfill({ contentType: 'text/html', body: snooper }))
  await page.route('http://127.0.0.2/', (route) =>
    route.fulfill({ contentType: 'text/html', body: redirect }),
  )
  await showComponent(page, 'components/content/WebView.vue', { src: '', messages: [] })
  const messages = () => page.evaluate(() => window.given.messages)
  await page.evaluate((src) => {
    localStorage.setItem('secret', 'token')
    const received = window.given.messages as unknown[]
    Object.assign(window.given, { src, onMessage: (data: unknown) => received.push(data) })
  }, file)
  const denied = ['denied', 'denied']
  await expect.poll(messages).toEqual([denied])

  await page.evaluate(() => {
    postMessage('from elsewhere', '*')
    window.given.src = 'http://127.0.0.2/'
  })
  await expect.poll(messages).toEqual([denied, denied])
})

test('a PDF is shown as a copy that cannot run as a page, or else in the sandbox', async ({
  page,
  server,
}) => {
  // Both files are really HTML. The second one can't be downloaded.
  await page.route('**/*.pdf*', (route) => {
    const request = route.request()
    return request.url().includes('locked') && request.resourceType() === 'fetch'
      ? route.fulfill({ json: { code: 500 } })
      : route.fulfill({ contentType: 'text/html', body: snooper })
  })
  await showComponent(page, 'components/content/WebView.vue', { src: '', messages: [] })
  const show = (name: string) =>
    page.evaluate((src) => {
      const received = window.given.messages as unknown[]
      Object.assign(window.given, { src, onMessage: (data: unknown) => received.push(data) })
    }, `${server.address}/${name}`)

  await show('manual.pdf?expires=1')
  const copy = page.getByTitle('文档内容')
  await expect(copy).toHaveAttribute('src', /^blob:/)
  await expect(copy).not.toHaveAttribute('sandbox')
  const content = await copy.evaluate(async ({ src }: HTMLIFrameElement) => {
    const blob = await (await fetch(src)).blob()
    return [blob.type, await blob.text()]
  })
  expect(content).toEqual(['application/pdf', snooper])

  await show('locked.pdf')
  await expect(copy).toHaveCount(0)
  await expect
    .poll(() => page.evaluate(() => window.given.messages))
    .toEqual([['denied', 'denied']])
})

test('the viewers say when they have nothing to show', async ({ page }) => {
  await signIn(page)
  await openPage(page, 'pages/tabBar/workorder/preview')
  await expect(page.getByText('没有可预览的文档')).toBeVisible()
  await openPage(page, 'pages/tabBar/workorder/videoPlay')
  await expect(page.getByText('没有可播放的视频')).toBeVisible()
  await openPage(page, 'pages/tabBar/workorder/jiqirenPreview')
  await expect(page.getByText('没有可显示的对话')).toBeVisible()
})

test('only a video has a play mark, and the preview pages through the pictures', async ({
  page,
  server,
}) => {
  const { bytes } = server.world.files.addPicture('机柜')
  server.world.objectStore.objects.set('a.png', bytes).set('b.png', bytes)
  const row = (oldFileName: string, fileType: string) => ({
    id: oldFileName,
    oldFileName,
    fileType,
    ossUrl: `${server.address}/oss/${oldFileName}${fileType}`,
  })
  const oldImagesArr = [
    row('说明', '.pdf'),
    row('a', '.png'),
    row('录像', '.MOV'),
    row('b', '.png'),
  ]
  await showComponent(page, 'components/files/simpleImg.vue', { oldImagesArr, viewOnly: true })
  await expect(page.getByLabel('播放')).toHaveCount(1)
  await expect(page.getByRole('button', { name: '说明.pdf' })).toBeEnabled()
  const second = page.getByRole('img', { name: 'b' })
  await expect(second).toHaveJSProperty('naturalWidth', 480)
  await second.click()
  await expect(page.getByText('2 / 2')).toBeVisible()
})
