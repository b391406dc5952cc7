import { readServerDate } from '../clock'
import { loadCode } from '../code'
import { isPhoneApp } from '../system'
import { reportUnsentWork } from '../unsent'

/** Timeout of a request, and of an upload or download that makes no progress. */
const LIMIT = 60_000

export interface HttpRequest {
  method: 'GET' | 'POST'
  url: string
  headers?: Record<string, string>
  body?: string
}

export interface HttpAnswer {
  statusCode: number
  /** By lower-case names. */
  header: Record<string, string>
  /** The body parsed as JSON, or the raw text if it isn't JSON. */
  data: unknown
}

/** The body may already be parsed. */
export type Sender = (request: HttpRequest, limit: number) => Promise<HttpAnswer>

/** Resolves for any HTTP status; rejects only when no answer came. */
export async function request(request: HttpRequest): Promise<HttpAnswer> {
  // A browser's request leaves at once, also while a page is being rendered.
  const answer = await (isPhoneApp ? sendFromApp : sendFromPage)(request, LIMIT)
  readServerDate(answer.header.date)
  return { ...answer, data: parse(answer.data) }
}

const sendFromApp: Sender = async (...request) => {
  const { sendFromPhone } = await loadCode(() => import('./phone'))
  return sendFromPhone(...request)
}

const sendFromPage: Sender = ({ method, url, headers, body }) =>
  withStallLimit(async ({ signal }) => {
    const answer = await fetch(url, { method, headers, body, signal })
    return {
      statusCode: answer.status,
      header: Object.fromEntries(answer.headers),
      data: await answer.text(),
    }
  })

function parse(text: unknown): unknown {
  if (typeof text !== 'string') return text
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

export interface Upload {
  url: string
  headers?: Record<string, string>
  /** Sent in this order, the file last. */
  fields: Record<string, string>
  file: Blob
  fileName: string
  onProgress?: (part: number) => void
  /** Aborts the upload. */
  signal?: AbortSignal
}

/** A browser queues requests beyond six per host, and a queued upload would count as stalled. */
let freeUploadSlots = 3
const waitingUploads: (() => void)[] = []

/** Posts a file as a multipart form. Resolves for any HTTP status; rejects with a text to show. */
export async function upload(options: Upload): Promise<HttpAnswer> {
  if (freeUploadSlots) freeUploadSlots--
  else await new Promise<void>((start) => waitingUploads.push(start))
  try {
    return await postFile(options)
  } finally {
    const startNext = waitingUploads.shift()
    if (startNext) startNext()
    else freeUploadSlots++
  }
}

function postFile(options: Upload) {
  const { url, headers, fields, file, fileName, onProgress, signal } = options
  return new Promise<HttpAnswer>((resolve, reject) => {
    if (signal?.aborted) return reject(new Error('上传已取消'))
    const form = new FormData()
    for (const [name, value] of Object.entries(fields)) form.append(name, value)
    form.append('file', file, fileName)

    const post = new XMLHttpRequest()
    post.open('POST', url)
    for (const [name, value] of Object.entries(headers ?? {})) post.setRequestHeader(name, value)
    const limit = stallLimit(() => post.abort())
    post.upload.onprogress = ({ loaded, total }) => {
      limit.moved()
      onProgress?.(total ? loaded / total : 0)
    }
    post.onload = () =>
      resolve({ statusCode: post.status, header: {}, data: parse(post.responseText) })
    post.onerror = () => reject(new Error('网络异常，请重新连接网络'))
    post.onabort = () => reject(new Error('上传超时，请重试'))
    const endReport = reportUnsentWork(() => true)
    post.onloadend = () => {
      limit.end()
      endReport()
    }
    signal?.addEventListener('abort', () => post.abort())
    post.send(form)
  })
}

/** Downloads a file. The back end signals a refusal with status 200 and a JSON body. */
export const download = (url: string): Promise<Blob> =>
  withStallLimit(async ({ signal, moved }) => {
    const answer = await fetch(url, { signal })
    const type = answer.headers.get('content-type') ?? ''
    if (!answer.ok || type.includes('json')) throw new Error(`HTTP ${answer.status}, ${type}`)
    const parts: Uint8Array<ArrayBuffer>[] = []
    const reader = answer.body?.getReader()
    for (let read = await reader?.read(); read?.value; read = await reader?.read()) {
      moved()
      parts.push(read.value)
    }
    return new Blob(parts, { type })
  })

/** Aborts the work when it makes no progress, so large files may take any time. */
async function withStallLimit<T>(
  work: (limit: { signal: AbortSignal; moved: () => void }) => Promise<T>,
): Promise<T> {
  const stop = new AbortController()
  const limit = stallLimit(() => stop.abort())
  try {
    return await work({ signal: stop.signal, moved: limit.moved })
  } finally {
    limit.end()
  }
}

function stallLimit(giveUp: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let due = 0
  function moved() {
    clearTimeout(timer)
    due = Date.now() + LIMIT
    timer = setTimeout(check, LIMIT)
  }
  // A late timer was asleep in the background, and so was any news of the transfer.
  const check = () => (Date.now() > due + 2000 ? moved() : giveUp())
  moved()
  return { moved, end: () => clearTimeout(timer) }
}

export interface Socket {
  /** Returns whether the text was sent. */
  send: (text: string) => boolean
  close: () => void
}

export interface SocketHandlers {
  opened: () => void
  received: (text: string) => void
  /** Called when the socket is closed by either side, fails, or never opens. */
  ended: () => void
}

export function openSocket(url: string, protocol: string, handlers: SocketHandlers): Socket {
  let socket: WebSocket
  try {
    socket = new WebSocket(url, protocol)
  } catch {
    // The browser throws on a protocol name with invalid characters. Treat that as a failed
    // connection.
    setTimeout(handlers.ended)
    return { send: () => false, close: () => undefined }
  }
  socket.onopen = handlers.opened
  socket.onmessage = ({ data }) => handlers.received(String(data))
  socket.onclose = handlers.ended
  return {
    send: (text) => {
      // Without a network the browser keeps the text, and loses it with the connection.
      if (socket.readyState !== WebSocket.OPEN || !navigator.onLine) return false
      socket.send(text)
      return true
    },
    close: () => socket.close(),
  }
}
