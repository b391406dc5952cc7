import type { FastifyReply } from 'fastify'
import { setTimeout as wait } from 'node:timers/promises'
import type { ServerCode } from '../src/core/values'
import { Reply, type EndpointKey } from './api'

/** How a test can make an endpoint fail. */
export type Failure =
  /** The connection breaks, and nothing has been done. */
  | 'drop'
  /** The work is done, but the connection breaks before the answer. */
  | 'lose'
  /** No answer ever comes. */
  | 'stall'
  /** The answer is no JSON. */
  | 'garbage'
  /** The answer comes after so many milliseconds. */
  | { late: number }
  | { status: number }
  | { code: ServerCode; msg: string; errorCode?: string }

export function createFailures() {
  const asked = new Map<EndpointKey, { how: Failure; times: number }>()
  return {
    /**
     * Makes an endpoint fail from now on, or a given number of times. Replaces an earlier setting.
     */
    fail: (key: EndpointKey, how: Failure, times = Infinity) => void asked.set(key, { how, times }),
    heal: (key: EndpointKey) => void asked.delete(key),
    next(key: EndpointKey): Failure | undefined {
      const failure = asked.get(key)
      if (!failure || failure.times < 1) return undefined
      failure.times -= 1
      return failure.how
    },
  }
}

/** Sends what `work` answers, or fails. */
export async function respond(
  reply: FastifyReply,
  failure: Failure | undefined,
  work: () => Promise<object>,
) {
  if (failure === 'drop') return breakOff(reply)
  if (failure === 'stall') return reply.hijack()
  if (failure === 'garbage') return reply.type('text/html').send('<html>Bad Gateway</html>')
  if (typeof failure === 'object') {
    if ('status' in failure) return reply.code(failure.status).send()
    if ('code' in failure) return reply.send(failure)
  }

  const answer = await work()
  if (failure === 'lose') return loseAnswer(reply)
  if (failure) await wait(failure.late)
  if (!(answer instanceof Reply)) return reply.send(answer)
  void reply.code(answer.status).type(answer.type)
  return Buffer.isBuffer(answer.body) ? sendBytes(reply, answer.body) : reply.send(answer.body)
}

/** Serves the requested byte range: without that, a browser can't seek in a video. */
function sendBytes(reply: FastifyReply, bytes: Buffer) {
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(reply.request.headers.range ?? '') ?? []
  const start = Number(first)
  const end = Math.min(Number(last || Infinity), bytes.length - 1)
  void reply.header('accept-ranges', 'bytes')
  if (!first || start > end) return reply.send(bytes)
  return reply
    .code(206)
    .header('content-range', `bytes ${start}-${end}/${bytes.length}`)
    .send(bytes.subarray(start, end + 1))
}

/** A browser repeats a request whose connection just closes, but not one with a broken response. */
function loseAnswer(reply: FastifyReply) {
  reply.raw.socket?.end('HTTP/1.1 200 OK\r\nContent-Length: 1\r\nContent-Length: 2\r\n\r\n')
  return reply.hijack()
}

function breakOff(reply: FastifyReply) {
  reply.raw.destroy()
  return reply.hijack()
}
