import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { IncomingHttpHeaders } from 'node:http'
import {
  paths,
  Refusal,
  Reply,
  type Call,
  type Endpoint,
  type EndpointKey,
  type UploadedFile,
} from './api'
import { createFailures, respond } from './failures'
import { areas, type World } from './world'

/** A request as it arrived. */
export interface ReceivedRequest {
  key: EndpointKey
  method: string
  /** With its doubled slashes and its query. */
  path: string
  headers: IncomingHttpHeaders
  body: unknown
  files: UploadedFile[]
}

/** Serves the endpoints of all areas, with the checks that hold for each of them. */
export function serveEndpoints(app: FastifyInstance, world: World, print: Call['print']) {
  const requests: ReceivedRequest[] = []
  const { fail, heal, next } = createFailures()

  function serve(key: EndpointKey, endpoint: Endpoint) {
    const tail = endpoint.path ? `/${endpoint.path}` : ''
    app.route({
      method: ['GET', 'POST'],
      url: `/${paths[key]}${tail}`.replace(/\/{2,}/g, '/'),
      handler: async (request, reply) => {
        const { method, originalUrl: path, headers } = request
        const received = { key, method, path, headers, ...(await readBody(request)) }
        requests.push(received)
        return respond(reply, next(key), () => answerTo(endpoint, request, received))
      },
    })
  }

  async function answerTo(
    { open, answer }: Endpoint,
    request: FastifyRequest,
    { headers, body, files }: ReceivedRequest,
  ): Promise<object> {
    const fields = { ...asRecord(request.query), ...asRecord(body), ...asRecord(request.params) }
    const signedIn = () => {
      const user = world.accounts.signedIn(headers.authorization)
      if (!user) throw new Refusal('登录失效，请重新登录！', 401)
      return user
    }
    const call: Call = {
      world,
      get user() {
        return signedIn()
      },
      text: (name) => String(fields[name] ?? ''),
      body,
      files,
      origin: `${request.protocol}://${request.host}`,
      print,
    }
    try {
      if (!open) signedIn()
      if (fields.sign !== undefined && !world.service.isLiving(call.text('sign'))) {
        throw new Refusal('接口签名已失效', 70001)
      }
      const answered = await answer(call)
      if (answered instanceof Reply) return answered
      return { code: 0, msg: '操作成功', errorCode: null, data: null, ...answered }
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      return { code: error.code, msg: error.message, errorCode: null, data: null }
    }
  }

  for (const [key, endpoint] of areas.flatMap((area) => Object.entries(area))) {
    serve(key as EndpointKey, typeof endpoint === 'function' ? { answer: endpoint } : endpoint)
  }
  return { requests, fail, heal }
}

const asRecord = (value: unknown) => value as Record<string, unknown> | undefined

async function readBody(request: FastifyRequest) {
  const files: UploadedFile[] = []
  if (!request.isMultipart()) return { body: request.body, files }
  const body: Record<string, unknown> = {}
  for await (const part of request.parts()) {
    if (part.type === 'field') {
      // The object store reads no field behind the file.
      if (!files.length) body[part.fieldname] = part.value
    } else {
      const { fieldname: field, filename: name, mimetype: type } = part
      files.push({ field, name, type, bytes: await part.toBuffer() })
    }
  }
  return { body, files }
}
