/*
 * Takes the chat through live messages, history, broken connections and deletion. The other side
 * is a second browser, a direct write to `server.world.chat` or a faked socket. `startConnected`
 * opens the page and records the state of its socket in `sessionStorage`, and `socketIs` waits for
 * that record before a step relies on the connection or on its loss. Tests that jump over waiting
 * times install the clock before the chat opens.
 */
import type { Page } from '@playwright/test'
import { samplePicture } from '../../backend/areas/files/samples'
import { setVisible } from '../exams/paper'
import { expect, openPage, otherBrowser, sent, startAt, test } from '../support/app'
import { answer, button, row, says, shown } from '../support/screen'

const names = { engineer: '陈志远', coordinator: '林晓燕', provider: '马俊杰' }
type User = keyof typeof names

/** Starts the app and waits until the server has accepted its chat socket. */
async function startConnected(page: Page, user: User, path: string, query?: { param: object }) {
  // Runs before the app's own code, so the app builds its sockets from this class. The latest
  // event wins: a new connection overwrites `closed` with `open`.
  await page.addInitScript(() => {
    window.WebSocket = class extends WebSocket {
      constructor(...given: ConstructorParameters<typeof WebSocket>) {
        super(...given)
        this.addEventListener('open', () => sessionStorage.setItem('socket', 'open'))
        this.addEventListener('close', () => sessionStorage.setItem('socket', 'closed'))
      }
    }
  })
  await startAt(page, user, `pages/module/mine/aboutus/chat/${path}`, query)
  await socketIs(page, 'open')
}
const socketIs = (page: Page, state: string) =>
  page.waitForFunction((state) => sessionStorage.getItem('socket') === state, state)

const chatOf = (user: User, peer: User) => ({
  param: { urlData: peer, toName: names[peer], toFace: '', fromName: names[user], fromFace: '' },
})
const openChat = (page: Page, user: User, peer: User) =>
  startConnected(page, user, 'liaoTianPage', chatOf(user, peer))

const input = (page: Page) => page.getByPlaceholder('请输入消息')
const messages = (page: Page) => page.getByRole('log').getByRole('article')
async function write(page: Page, text: string) {
  await input(page).fill(text)
  await button(page, '发送').click()
}

test('two browsers chat, and a broken socket keeps the typed text', async ({ page, server }) => {
  const other = await otherBrowser(page)
  await startConnected(other, 'coordinator', 'chatList')
  await openChat(page, 'provider', 'coordinator')
  await write(page, '   ')
  await says(page, '不能输入空格')
  await input(page).fill('<b>到了</b>')
  await button(page, '表情').click()
  await button(page, '[微笑]').click()
  await input(page).press('Enter')
  await expect(input(page)).toHaveValue('')

  const conversation = shown(other).getByRole('button', { name: '马俊杰' })
  // The leading 1 counts the unread message. After the visit the text starts with the name. The
  // tags must appear as typed and not as markup.
  await expect(conversation).toHaveText(/^1马俊杰.*<b>到了<\/b>\[微笑\]$/)
  await conversation.click()
  await expect(messages(other)).toHaveText([/<b>到了<\/b>$/])
  await expect(messages(other).getByAltText('[微笑]')).toBeVisible()
  await write(other, '拍张照片')
  await expect(messages(page).last()).toHaveText(/^林晓燕.*拍张照片$/)

  await button(page, '更多').click()
  // The wait has to begin before the click, which opens the chooser.
  const chooser = page.waitForEvent('filechooser')
  await button(page, '相册').click()
  await (
    await chooser
  ).setFiles({ name: 'rack.png', mimeType: 'image/png', buffer: samplePicture('rack') })
  // The width stays 0 until the picture has loaded, so this proves that the file itself has come
  // across.
  await expect(other.getByAltText('图片')).toHaveJSProperty('naturalWidth', 480)

  await button(other, '返回').click()
  await expect(conversation).toHaveText(/^马俊杰.*图片信息$/)

  // Without a network, the browser still takes the socket for open.
  const setOnline = (value: boolean) =>
    page.evaluate((value) => {
      Object.defineProperty(navigator, 'onLine', { value, configurable: true })
    }, value)
  await setOnline(false)
  await write(page, '还在吗')
  await says(page, '断开链接了')
  await setOnline(true)
  server.breakSockets()
  // Sending earlier could still find the socket open, and the text would be lost instead of
  // refused.
  await socketIs(page, 'closed')
  // Nothing is typed again: the button takes the text that the refused attempt has left in the
  // field.
  await button(page, '发送').click()
  await says(page, '断开链接了')
  await expect(input(page)).toHaveValue('还在吗')
  // The text with the smiley, the reply and the picture. Neither the blanks nor the refused text
  // has left a message.
  await expect(messages(page)).toHaveCount(3)

  // Leaving the chat must not depend on the answer to this request.
  server.fail('QW_API_clearBubble', 'stall')
  await button(page, '返回').click()
  await expect(page).not.toHaveURL(/liaoTianPage/)
})

test('the history is complete and without repeats around live messages', async ({
  page,
  server,
}) => {
  const texts = Array.from({ length: 38 }, (_, index) => `第${index + 1}条`)
  // The first 35 are stored before the page opens, and the last three are sent live.
  for (const text of texts.slice(0, 35)) server.world.chat.write('coordinator', 'provider', text)

  // The first history page is computed before the next message is sent, but arrives after it.
  let release = () => {}
  const released = new Promise<void>((resolve) => (release = resolve))
  await page.route('**/getChatRecordList', async (route) => {
    const response = await route.fetch()
    await released
    await route.fulfill({ response })
  })
  await openChat(page, 'provider', 'coordinator')
  // The server must have the request before message 36 is written. Otherwise the history would
  // already contain it, and nothing could arrive out of order.
  await expect.poll(() => sent(server, 'QW_API_getChatRecordList')).not.toHaveLength(0)
  await write(page, '第36条')
  release()
  // The 15 newest stored messages, 21 to 35, and the live one.
  await expect(messages(page)).toHaveCount(16)
  await write(page, '第37条')
  await write(page, '第38条')
  await expect(messages(page).last()).toBeInViewport()
  // The next history page is counted from the newest stored message, so it would come out
  // differently if 38 were not stored yet.
  await expect.poll(() => server.world.chat.entries.at(-1)?.message.msg.content.text).toBe('第38条')

  const scrollUp = () => page.getByRole('log').evaluate((list) => (list.scrollTop = 0))
  await scrollUp()
  // With 38 stored, the second page of 15 holds 9 to 23. Messages 21 to 23 are on the screen
  // already, so only 12 join the 18 there.
  await expect(messages(page)).toHaveCount(30)
  // The former first message stays in view, so the list has not jumped when older ones were put
  // above it.
  await expect(page.getByText('第21条')).toBeInViewport()
  await scrollUp()
  await expect(messages(page)).toHaveText(texts.map((text) => new RegExp(`${text}$`)))
  await expect(page.getByText('暂无更多')).toBeAttached()
})

test('what was sent while the connection was down appears, and the loaded history stays', async ({
  page,
  server,
}) => {
  const texts = Array.from({ length: 20 }, (_, index) => `第${index + 1}条`)
  for (const text of texts) server.world.chat.write('coordinator', 'provider', text)
  // Leaves a message in a gap between two connections. The wait for `open` makes sure that there
  // is a socket to break, and the wait for `closed` that the message cannot travel over it. The
  // jump of 31 seconds then lets the app connect again.
  async function missMessage(text: string) {
    await socketIs(page, 'open')
    server.breakSockets()
    await socketIs(page, 'closed')
    server.world.chat.write('coordinator', 'provider', text)
    await page.clock.fastForward(31_000)
  }

  await page.clock.install()
  await openChat(page, 'provider', 'coordinator')
  await expect(messages(page)).toHaveCount(15)
  // Loads the other five messages, so that older history is on the screen when the connection
  // breaks.
  await page.getByRole('log').evaluate((list) => (list.scrollTop = 0))
  await expect(messages(page)).toHaveCount(20)
  await missMessage('第21条')
  await expect(messages(page)).toHaveText(
    [...texts, '第21条'].map((text) => new RegExp(`${text}$`)),
  )
  await expect(messages(page).last()).toBeInViewport()

  await openPage(page, 'pages/module/mine/aboutus/chat/chatList')
  const conversation = row(page, '林晓燕')
  await expect(conversation).toContainText('第21条')
  await missMessage('第22条')
  await expect(conversation).toContainText('第22条')
})

test('a message that was lost with a dead connection stays, and can be sent again', async ({
  page,
  server,
}) => {
  // Counts what is stored for the provider, received messages as well as sent ones.
  const stored = () => server.world.chat.entries.filter(({ owner }) => owner === 'provider').length
  let connections = 0
  let dead = 0
  // Declares the connections made so far dead. A later one gets a higher number and works.
  const die = () => (dead = connections)
  await page.routeWebSocket(/webSocket/, (socket) => {
    const toServer = socket.connectToServer()
    const connection = ++connections
    // A dead connection swallows what the page sends but stays open, so the page sees no error.
    // Messages from the server still come through.
    socket.onMessage((text) => connection <= dead || toServer.send(text))
  })
  await page.clock.install()
  await openChat(page, 'provider', 'coordinator')
  const resend = button(page, '未发送，点击重发')
  const comeBack = async () => {
    await setVisible(page, false)
    await setVisible(page, true)
  }
  await write(page, '已到现场')
  await expect.poll(stored).toBe(1)
  // So many answers that the newest page no longer holds the message.
  for (let line = 1; line <= 20; line++) server.world.chat.write('coordinator', 'provider', '收到')
  await page.clock.fastForward(60_000)
  await comeBack()
  // One own message and 20 answers. The own one is missing from the newest page, but that alone
  // must not mark it as unsent.
  await expect(messages(page)).toHaveCount(21)
  await expect(resend).toBeHidden()

  die()
  await write(page, '需要备件')
  await expect(messages(page)).toHaveCount(22)
  // The server may not have stored yet what has only just been sent.
  await comeBack()
  await expect(resend).toBeHidden()
  await page.clock.fastForward(5_000)
  await resend.click()
  // The repeat is stored as number 22 after the earlier 21. It must have gone over a new
  // connection, since the old one still swallows everything.
  await expect.poll(stored).toBe(22)
  await expect(resend).toBeHidden()
  // Sending again uses the message that is there and adds no second one.
  await expect(messages(page)).toHaveCount(22)
  const look = async () => {
    // Listens before the clock moves, because the jump itself sets off the request.
    const answered = page.waitForResponse(/getChatRecordList/)
    await page.clock.fastForward(5_000)
    await answered
  }
  await look()

  die()
  await write(page, '先走了')
  await button(page, '返回').click()
  await expect(page).not.toHaveURL(/liaoTianPage/)
  // The first look fails too.
  server.fail('QW_API_getChatRecordList', { code: 500, msg: '服务繁忙' }, 1)
  await look()
  // Moves the clock on in steps of 10 seconds until the notice appears. The short inner timeout
  // ends a round without it quickly.
  await expect(async () => {
    await page.clock.fastForward(10_000)
    await expect(page.getByText('聊天消息未发送')).toBeVisible({ timeout: 1000 })
  }).toPass()
  const path = 'pages/module/mine/aboutus/chat/liaoTianPage'
  await openPage(page, path, chatOf('provider', 'coordinator'))
  await resend.click()
  // The message has outlived leaving the chat, and its repeat makes the 22 stored ones 23.
  await expect.poll(stored).toBe(23)
})

test("a peer's message cannot appear as the user's own", async ({ page }) => {
  // `from` names the real sender, while the message inside claims to be by the provider, who is
  // the user here. The inner part is JSON within a string, hence the second `stringify`.
  const frame = (from: string, text: string) => {
    const msg = { id: 2, type: 'text', userinfo: { uid: 'provider' }, content: { text } }
    return JSON.stringify({ from, to: 'provider', text: JSON.stringify({ type: 'user', msg }) })
  }
  // No connection to the server is made, so both frames come from this handler, in answer to what
  // the page sends.
  await page.routeWebSocket(/webSocket/, (socket) =>
    socket.onMessage(() => {
      socket.send(frame('engineer', '别人的消息'))
      socket.send(frame('coordinator', '我同意'))
    }),
  )
  await openChat(page, 'provider', 'coordinator')
  await write(page, '你好')
  // The engineer is not part of this conversation, so that frame is left out. The other one goes
  // by its sender and not by the claimed author.
  await expect(messages(page)).toHaveText([/^马俊杰.*你好$/, /^林晓燕.*我同意$/])
})

test('a conversation leaves the list only when it has been deleted', async ({ page, server }) => {
  await startConnected(page, 'engineer', 'chatList')
  const conversation = shown(page).getByRole('button', { name: '林晓燕' })
  const remove = async () => {
    // Fires the event on the element itself, so the button need not be within reach of a pointer.
    await button(page, '删除').first().dispatchEvent('click')
    await answer(page)
  }
  // The last argument limits the failure to one request, so the second attempt succeeds.
  server.fail('QW_API_delChatById', { code: 500, msg: '系统繁忙' }, 1)
  await remove()
  await says(page, '系统繁忙')
  await expect(conversation).toBeVisible()
  await remove()
  await expect(conversation).toBeHidden()
  expect(sent(server, 'QW_API_delChatById').at(-1)).toEqual({
    fromUser: 'engineer',
    toUser: 'coordinator',
  })
})
