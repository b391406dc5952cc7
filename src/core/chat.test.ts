import { beforeEach, expect, test, vi } from 'vitest'
import type { SocketHandlers } from '@/platform/network'
import { $cache } from './cache'
import { checkOpenSocket, closeChat, sendFrame } from './chat'
import { $store } from './store'

interface Opened extends SocketHandlers {
  url: string
  protocol: string
  sent: string[]
  closed: boolean
}

const { sockets } = vi.hoisted(() => ({ sockets: [] as Opened[] }))
vi.mock('@/platform/network', () => ({
  openSocket(url: string, protocol: string, handlers: SocketHandlers) {
    const socket: Opened = { url, protocol, sent: [], closed: false, ...handlers }
    sockets.push(socket)
    return {
      send: (text: string) => !socket.closed && Boolean(socket.sent.push(text)),
      close: () => (socket.closed = true),
    }
  },
}))

beforeEach(() => {
  vi.useFakeTimers()
  closeChat()
  sockets.length = 0
})

function signIn(username: string): Opened {
  $cache.put('username', username)
  $cache.put('SOCKETTOKEN', `token of ${username}`)
  checkOpenSocket()
  const socket = sockets.at(-1)
  if (!socket) throw new Error('no socket')
  return socket
}

test('one socket is kept alive, and a lost one is opened again', () => {
  checkOpenSocket()
  expect(sockets).toHaveLength(0)

  const first = signIn('张 伟')
  checkOpenSocket()
  expect(sockets).toHaveLength(1)
  expect(first.url).toMatch(/webSocket\/xxx\/%E5%BC%A0%20%E4%BC%9F$/)
  expect(sendFrame({ to: 'b' })).toBe(false)

  first.opened()
  vi.advanceTimersByTime(60_000)
  expect(first.sent).toEqual(['ping', 'ping'])
  expect(sendFrame({ to: 'b' })).toBe(true)
  first.received('{"from":"b"}')
  expect($store.jieShouInfo).toEqual({ data: '{"from":"b"}' })

  first.closed = true
  first.ended()
  expect(sendFrame({ to: 'b' })).toBe(false)
  vi.advanceTimersByTime(30_000)
  expect(sockets).toHaveLength(2)
})

test('the next user gets a new socket, and no frames of the previous user', () => {
  const first = signIn('a')
  first.opened()
  const second = signIn('b')
  expect(first.closed).toBe(true)
  expect(second.protocol).toBe('token of b')
  second.opened()
  $store.jieShouInfo = null
  first.received('late')
  first.ended()
  expect($store.jieShouInfo).toBeNull()
  expect($store.is_open_socket).toBe(true)

  // The first user's login expires without a sign-out.
  $cache.remove('SOCKETTOKEN')
  vi.advanceTimersByTime(60_000)
  expect(second.closed).toBe(true)
  expect($store.is_open_socket).toBe(false)
  expect(sockets).toHaveLength(2)
})
