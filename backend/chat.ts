/*
 * Keeps track of the open chat sockets and passes messages between their users. A connection is
 * checked against the sessions before the upgrade. After that, each readable frame is stored in
 * the world and then sent to every socket of its recipient.
 */
import dayjs from 'dayjs'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { WebSocket } from 'ws'
import type { World } from './world'

type ChatRequest = FastifyRequest<{ Params: { username: string } }>

/** The chat socket, which delivers messages to connected users. */
export function openChat(app: FastifyInstance, world: World) {
  // Keyed by socket, because one user may have several open; each of them gets the message.
  const connected = new Map<WebSocket, string>()

  const mayConnect = ({ params, headers }: ChatRequest) =>
    [...world.accounts.sessions.values()].some(
      ({ username, socketToken }) =>
        username === params.username && socketToken === headers['sec-websocket-protocol'],
    )

  app.get(
    '/webSocket/xxx/:username',
    {
      websocket: true,
      preValidation: async (request: ChatRequest, reply) => {
        if (!mayConnect(request)) await reply.code(401).send()
      },
    },
    (socket: WebSocket, { params }: ChatRequest) => {
      connected.set(socket, params.username)
      socket.on('close', () => connected.delete(socket))
      socket.on('message', (data) => {
        const frame = parseFrame(String(data))
        if (!frame) return
        // Stored before delivery, so a message to a user without a socket is still kept. The
        // sender is the name checked on connecting, whatever the frame claims.
        world.chat.keep(params.username, frame.to, frame.text)
        const message = JSON.stringify({
          from: params.username,
          to: frame.to,
          text: JSON.stringify(frame.text),
          date: dayjs().format('YYYY-MM-DD HH:mm:ss'),
        })
        for (const [peer, username] of connected) if (username === frame.to) peer.send(message)
      })
    },
  )

  return { breakSockets: () => connected.forEach((_, socket) => socket.terminate()) }
}

/** Anything but a frame is ignored: the app also sends "ping" as a keep-alive. */
function parseFrame(data: string) {
  try {
    return JSON.parse(data) as { to: string; text: unknown } | null
  } catch {
    return null
  }
}
