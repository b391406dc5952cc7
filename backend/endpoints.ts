/*
 * Registers a route for each endpoint of the areas and takes every request through the same steps.
 * The encoding is checked, the body read and the request recorded; then `respond` either fails as
 * a test has asked or runs the work. That work is `answerTo`, which checks login and sign key,
 * calls the route's own `answer` and wraps the result. The returned `requests`, `fail` and `heal`
 * let a caller inspect and steer the running server.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { IncomingHttpHeaders } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import type { Encoding } from '../src/core/request/endpoint'
import { Refusal, Reply, type Call, type EndpointKey, type Route, type UploadedFile } from './api'
import { createFailures, respond } from './failures'
import { areas } from './areas'
import type { World } from './world'

/** A request as it arrived. */
export interface ReceivedRequest {
  key: EndpointKey
  method: string
  /** The raw path, including doubled slashes and the query. */
  path: string
  headers: IncomingHttpHeaders
  body: unknown
  files: UploadedFile[]
}

/** Serves the endpoints of all areas, with the checks that hold for each of them. */
export function serveEndpoints(
  app: FastifyInstance,
  world: World,
  print: Call['print'],
  slowLine = false,
) {
  const requests: ReceivedRequest[] = []
  // Counted across all requests. On a slow line the first trips take 500, 870 and 1240 ms, and the
  // fourth 609, as 1110 % 1001 is 109.
  let trips = 0
  /** One way between phone and server. The times differ, so that answers overtake each other. */
  const travel = async () => void (slowLine && (await wait(500 + ((trips++ * 370) % 1001))))
  const { fail, heal, next } = createFailures()

  function serve(route: Route) {
    const [url = ''] = route.url.split('?')
    app.route({
      method: route.encoding === 'get' ? 'GET' : 'POST',
      url: `/${url}`.replace(/\/{2,}/g, '/'),
      handler: async (request, reply) => {
        // A request refused here is neither recorded nor uses up a failure that a test has asked
        // for.
        if (route.encoding !== encodingOf(request)) {
          return reply.code(415).send({ code: 415, msg: '请求的编码方式不正确' })
        }
        const { method, originalUrl: path, headers } = request
        const received = { key: route.key, method, path, headers, ...(await readBody(request)) }
        requests.push(received)
        // The work is passed as a function, so that failures such as `drop` can skip it
        // altogether.
        return respond(reply, next(route.key), async () => {
          await travel()
          const answer = await answerTo(route, request, received)
          await travel()
          return answer
        })
      },
    })
  }

  async function answerTo(
    { open, signed, fixedSign, encoding, answer }: Route,
    request: FastifyRequest,
    { headers, body, files }: ReceivedRequest,
  ): Promise<object> {
    // Later sources win: a path field replaces one of the same name in the body, which replaces
    // one in the query.
    const fields = { ...asRecord(request.query), ...asRecord(body), ...asRecord(request.params) }
    const signedIn = () => {
      const user = world.accounts.signedIn(headers.authorization)
      if (!user) throw new Refusal('登录失效，请重新登录！', 401)
      return user
    }
    const call: Call<unknown> = {
      world,
      // A getter, so an open route needs a login only if its answer reads the user.
      get user() {
        return signedIn()
      },
      fields: encoding !== 'json' ? emptyWhenMissing(fields) : Array.isArray(body) ? body : fields,
      files,
      origin: `${request.protocol}://${request.host}`,
      print,
    }
    try {
      if (!open) signedIn()
      // A sign key that is sent gets checked even where the route doesn't demand one. This reads
      // the plain `fields`, where a missing sign is still undefined.
      if (fixedSign) {
        if (fields.sign !== fixedSign) throw new Refusal('签名不正确')
      } else if (
        (signed || fields.sign !== undefined) &&
        !world.service.isLiving(String(fields.sign))
      ) {
        throw new Refusal('接口签名已失效', 70001)
      }
      const answered = (await answer(call as Call<never>)) as object | undefined
      if (answered instanceof Reply) return answered
      // The answer is spread last, so it can replace any of these defaults, including `code`.
      return { code: 0, msg: '操作成功', errorCode: null, data: null, ...answered }
    } catch (error) {
      // A refusal becomes an ordinary answer with its code in the body; any other error is passed
      // on.
      if (!(error instanceof Refusal)) throw error
      return { code: error.code, msg: error.message, errorCode: null, data: null }
    }
  }

  // Where two API keys share a path and a method, one route serves both.
  for (const { routes } of areas) routes.forEach(serve)
  return { requests, fail, heal }
}

const asRecord = (value: unknown) => value as Record<string, unknown> | undefined

/**
 * Replaces only undefined and null; 0 and false stay as they are.
 */
const emptyWhenMissing = (fields: Record<string, unknown>) =>
  new Proxy(fields, { get: (given, name: string) => given[name] ?? '' })

function encodingOf(request: FastifyRequest): Encoding {
  // Any method but POST counts as `get`, and a POST without a content type as `form`.
  if (request.method !== 'POST') return 'get'
  if (request.isMultipart()) return 'multipart'
  return request.headers['content-type']?.includes('json') ? 'json' : 'form'
}

async function readBody(request: FastifyRequest) {
  const files: UploadedFile[] = []
  if (!request.isMultipart()) return { body: request.body, files }
  const body: Record<string, unknown> = {}
  for await (const part of request.parts()) {
    if (part.type === 'field') {
      // The object store ignores fields that follow the file.
      if (!files.length) body[part.fieldname] = part.value
    } else {
      const { fieldname: field, filename: name, mimetype: type } = part
      files.push({ field, name, type, bytes: await part.toBuffer() })
    }
  }
  return { body, files }
}
