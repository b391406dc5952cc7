import { openSocket, type Socket } from '@/platform/network'
import { cigApi } from './request/api'
import { $cache } from './cache'
import { $store } from './store'

const PING_EVERY = 30_000

/** The chat socket belongs to the user and the socket token that it was opened with. */
interface Connection {
  username: string
  token: string
  socket: Socket
  state: 'opening' | 'open' | 'ended'
}

let connection: Connection | undefined
let pings: ReturnType<typeof setInterval> | undefined

/**
 * Opens the chat socket for the signed-in user unless it is open. Needs a socket token. A dead
 * connection can look open for minutes: `isDead` is for a caller that knows better.
 */
export function checkOpenSocket(isDead = false): void {
  const username = $cache.get('username')
  const token = $cache.get('SOCKETTOKEN')
  // After an expired login the last user's socket may still be open.
  if (!token) return closeChat()
  if (!isDead && connection?.username === username && connection.token === token) {
    if (connection.state === 'opening' || connection.socket.send('ping')) return
  }
  connection?.socket.close()
  connection = connect(username, token)
}

function connect(username: string, token: string): Connection {
  $store.is_open_socket = false
  const isCurrent = () => connection === opened
  const socket = openSocket(cigApi.QW_API_websocket + encodeURIComponent(username), token, {
    opened: () => {
      if (!isCurrent()) return
      opened.state = 'open'
      $store.is_open_socket = true
      clearInterval(pings)
      // A lost connection is noticed here, and a new one is tried at every ping from then on.
      pings = setInterval(checkOpenSocket, PING_EVERY)
    },
    received: (data) => {
      if (isCurrent()) $store.jieShouInfo = { data }
    },
    ended: () => {
      if (!isCurrent()) return
      opened.state = 'ended'
      $store.is_open_socket = false
    },
  })
  const opened: Connection = { username, token, socket, state: 'opening' }
  return opened
}

/** Sends a frame. Returns false if the socket is not open. */
export function sendFrame(frame: object): boolean {
  return $store.is_open_socket && Boolean(connection?.socket.send(JSON.stringify(frame)))
}

export function closeChat(): void {
  clearInterval(pings)
  connection?.socket.close()
  connection = undefined
  $store.is_open_socket = false
}
