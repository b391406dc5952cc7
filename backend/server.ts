import formbody from '@fastify/formbody'
import multipart from '@fastify/multipart'
import staticFiles from '@fastify/static'
import websocket from '@fastify/websocket'
import Fastify, { type FastifyError } from 'fastify'
import { resolve } from 'node:path'
import { fileURLToPath } from 'node:url'
import { openChat } from './chat'
import { serveEndpoints } from './endpoints'
import { createWorld } from './world'

export interface BackendOptions {
  /** Defaults to any free port. */
  port?: number
  host?: string
  /** The folder of the built app, to serve it too. */
  app?: string
  /** Every answer takes one to three seconds. */
  slowLine?: boolean
  /** Receives the console output, such as SMS codes. */
  print?: (line: string) => void
}

export type Backend = Awaited<ReturnType<typeof startBackend>>

const megabyte = 1024 * 1024
const ownPictures = fileURLToPath(new URL('public', import.meta.url))

/** Starts a server with a world of its own. */
export async function startBackend(options: BackendOptions = {}) {
  const { port = 0, host = '127.0.0.1', print = () => undefined } = options
  const app = Fastify({
    forceCloseConnections: true,
    bodyLimit: 20 * megabyte,
    routerOptions: { maxParamLength: 1000 },
    // Many API paths have a leading or a doubled slash.
    rewriteUrl: ({ url = '/' }) => url.replace(/^[^?]*/, (path) => path.replace(/\/{2,}/g, '/')),
  })
  await app.register(formbody)
  await app.register(multipart, { limits: { fileSize: 200 * megabyte } })
  await app.register(websocket)

  // The phone app and the development server come from other origins.
  app.addHook('onRequest', async (request, reply) => {
    void reply.headers({
      'access-control-allow-origin': '*',
      'access-control-allow-headers': 'authorization, content-type, cache-control',
    })
    if (request.method === 'OPTIONS') await reply.code(204).send()
  })
  app.setNotFoundHandler((_request, reply) =>
    reply.code(404).send({ code: 404, msg: '本地后台没有这个接口' }),
  )
  app.setErrorHandler((error: FastifyError, _request, reply) => {
    const { statusCode = 500, message } = error
    if (statusCode >= 500) console.error(error)
    return reply.code(statusCode).send({ code: statusCode, msg: message })
  })

  const world = createWorld()
  const { requests, fail, heal } = serveEndpoints(app, world, print, options.slowLine)
  const { breakSockets } = openChat(app, world)

  const root = options.app ? [resolve(options.app), ownPictures] : ownPictures
  // The built files have a hash in their names, so they never change.
  app.addHook('onSend', async ({ url }, reply) => {
    if (/^(\/h5)?\/assets\//.test(url) && reply.statusCode === 200) {
      reply.header('cache-control', 'public, max-age=31536000, immutable')
    }
  })
  await app.register(staticFiles, { root })
  await app.register(staticFiles, { root, prefix: '/h5', redirect: true, decorateReply: false })

  return {
    address: await app.listen({ port, host }),
    world,
    /** What the endpoints have received, in order. */
    requests,
    /** Makes an endpoint fail. */
    fail,
    heal,
    /** Cuts every open chat socket. */
    breakSockets,
    close: () => app.close(),
  }
}
