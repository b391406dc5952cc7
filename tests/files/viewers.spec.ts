/*
 * Opens the viewers for web pages, PDFs, videos and pictures, with good content and with content
 * that they must refuse or hand over. Routes decide what each address returns, and their
 * cross-origin headers decide whether the app may read it. `showComponent` mounts a single
 * component whose props can be changed through `window.given`; the other tests go through whole
 * pages. For a PDF three outcomes are told apart: drawn by the app, shown in a frame, or opened by
 * the browser itself.
 */
import { expect, openPage, signIn, startAt, test } from '../support/app'
import { showComponent } from '../support/component'
import { button, sheetsOfPdf, showsText } from '../support/screen'

/**
 * Tries its own storage and that of the page around it, and posts both results. A blocked access
 * throws and becomes 'denied'; a successful read would post the value instead.
 */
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
  // A second origin whose page moves on to the snooper by itself, so the frame ends at another
  // address than its `src`.
  await page.route('http://127.0.0.2/', (route) =>
    route.fulfill({ contentType: 'text/html', body: redirect }),
  )
  await showComponent(page, 'components/content/WebView.vue', { src: '', messages: [] })
  const messages = () => page.evaluate(() => window.given.messages)
  // The secret is in place before the frame loads, so a leak would show as 'token'. Source and
  // callback are set together, and the first message already has a receiver.
  await page.evaluate((src) => {
    localStorage.setItem('secret', 'token')
    const received = window.given.messages as unknown[]
    Object.assign(window.given, { src, onMessage: (data: unknown) => received.push(data) })
  }, file)
  const denied = ['denied', 'denied']
  await expect.poll(messages).toEqual([denied])

  // This message comes from the page's own window, not from the frame. Had it been taken, it would
  // stand between the two pairs in the final list.
  await page.evaluate(() => {
    postMessage('from elsewhere', '*')
    window.given.src = 'http://127.0.0.2/'
  })
  await expect.poll(messages).toEqual([denied, denied])
})

test.describe('a PDF', () => {
  test.use({ expectedErrors: /assets\/WebView-|store\.example/ })

  test('all pages of a PDF can be read and zoomed, also after a failure', async ({
    page,
    server,
    browser,
  }) => {
    // A separate page prints the document. A hundred paragraphs fill several A4 sheets, which
    // gives the test a last sheet to scroll to.
    const maker = await browser.newPage()
    await maker.setContent('<p>操作说明</p>'.repeat(100))
    const body = await maker.pdf({ format: 'A4' })
    await maker.close()
    // One answer for each attempt: an error in JSON, a body that is no PDF, then the real
    // document.
    const answers = [{ json: { code: 500 } }, { body: 'no PDF' }, { body }]
    await page.route('**/manual.pdf?*', (route) => route.fulfill(answers.shift()))

    await startAt(page, 'engineer', 'pages/module/warrantyOrder/invoicePreview', {
      param: { e: `${server.address}/manual.pdf?expires=1` },
    })
    // Two answers are left after the first failure and one after the second, so each attempt made
    // a single request. The second retry takes the real document.
    for (const left of [2, 1]) {
      await expect(page.getByText('加载失败')).toBeVisible()
      expect(answers).toHaveLength(left)
      await button(page, '重试').click()
    }
    const sheets = sheetsOfPdf(page)
    await expect(sheets).not.toHaveCount(1)
    await sheets.last().scrollIntoViewIfNeeded()
    // The text is polled for after scrolling, as the sheet may be drawn a moment later.
    await expect.poll(() => showsText(sheets.last())).toBe(true)
    const viewport = page.locator('meta[name=viewport]')
    // Zooming up to 5 is allowed while the PDF is open, and leaving sets the limit back to 1 for
    // the rest of the app.
    await expect(viewport).toHaveAttribute('content', /maximum-scale=5/)

    await button(page, '返回').click()
    await expect(viewport).toHaveAttribute('content', /maximum-scale=1/)
  })

  test('one that the app may not read is left to the browser, unless the line is dead', async ({
    page,
  }) => {
    let isDead = true
    // The header admits another origin, so a script of the app cannot read the answer, although a
    // frame may still display it.
    const headers = { 'access-control-allow-origin': 'https://another.example' }
    // An aborted request and an unreadable one both fail for the script. The first must end in a
    // message with a retry, the second in the frame.
    await page.route('https://store.example/**', (route) =>
      isDead
        ? route.abort()
        : route.fulfill({ headers, contentType: 'text/html; charset=utf-8', body: '操作说明' }),
    )
    await startAt(page, 'engineer', 'pages/module/warrantyOrder/invoicePreview', {
      param: { e: 'https://store.example/manual.pdf' },
    })
    await expect(page.getByText('加载失败')).toBeVisible()
    isDead = false
    await button(page, '重试').click()
    const frame = page.getByTitle('网页内容')
    await expect(frame.contentFrame().getByText('操作说明')).toBeVisible()
    // Without this permission the framed document gets an opaque origin and no access to the
    // storage of the app.
    await expect(frame).not.toHaveAttribute('sandbox', /allow-same-origin/)
  })

  test.describe('in a browser on Android', () => {
    test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 14) Chrome/130.0 Mobile' })

    // Owner and user entries of this encryption revision are 32 bytes long, so the filler has that
    // length.
    const key = `(${'x'.repeat(32)})`
    const withPassword = `%PDF-1.4
      1 0 obj << /Type /Catalog /Pages 2 0 R >> endobj
      2 0 obj << /Type /Pages /Kids [] /Count 0 >> endobj
      3 0 obj << /Filter /Standard /V 1 /R 2 /P -4 /O ${key} /U ${key} >> endobj
      trailer << /Root 1 0 R /Encrypt 3 0 R /ID [(1) (1)] >>`
    // The first document is barred by its header, whatever its content. The second may be read by
    // any origin, but its Encrypt entry asks for a password.
    for (const [name, readers, body] of [
      ['that the app may not read', 'https://another.example', '操作说明'],
      ['with a password', '*', withPassword],
    ] as const) {
      test(`one ${name} is given to the browser`, async ({ page }) => {
        const headers = { 'access-control-allow-origin': readers }
        await page.route('https://store.example/**', (route) =>
          route.fulfill({ headers, contentType: 'text/html; charset=utf-8', body }),
        )
        await signIn(page)
        await openPage(page, 'pages/module/warrantyOrder/invoicePreview', {
          param: { e: 'https://store.example/manual.pdf' },
        })
        await expect(page).toHaveURL('https://store.example/manual.pdf')
        // One step back reaches the home page and not the viewer, so handing over the document
        // leaves no viewer in the history to open it again.
        await page.goBack()
        await expect(page).toHaveURL(/tabBar\/home/)
      })
    }
  })
})

test('the viewers say when they have nothing to show', async ({ page }) => {
  await signIn(page)
  // The viewers are opened without parameters here, and each must give its own message.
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
  // The keys match the addresses built below: 'a' and '.png' give `/oss/a.png`.
  server.world.objectStore.objects.set('a.png', bytes).set('b.png', bytes)
  const row = (oldFileName: string, fileType: string) => ({
    id: oldFileName,
    oldFileName,
    fileType,
    ossUrl: `${server.address}/oss/${oldFileName}${fileType}`,
  })
  // Pictures and other kinds alternate, and the video's extension is in capitals, which must not
  // hide its play mark.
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
  // A natural width of 480 shows that the picture was really loaded from the store.
  await expect(second).toHaveJSProperty('naturalWidth', 480)
  await second.click()
  // 'b' is the fourth row but the second picture, so the PDF and the video are left out of the
  // count.
  await expect(page.getByText('2 / 2')).toBeVisible()
})
