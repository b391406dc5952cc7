import { execFileSync } from 'node:child_process'
import { createHash, createPublicKey } from 'node:crypto'
import { request, type IncomingMessage } from 'node:http'
import { createSecureServer, type Http2ServerRequest } from 'node:http2'
import { connect, type AddressInfo, type Socket } from 'node:net'
import { buffer } from 'node:stream/consumers'
import { gzipSync } from 'node:zlib'
import { startBackend } from '../../backend/server'
import { apiPaths } from '../../src/core/request/apiPaths'

export type Site = Awaited<ReturnType<typeof startSite>>

/** A private key and its self-signed certificate: browsers speak HTTP/2 only over TLS. */
const pem = execFileSync(
  'openssl',
  'req -x509 -newkey rsa:2048 -nodes -subj /CN=localhost -keyout - -out -'.split(' '),
  { stdio: ['ignore', 'pipe', 'ignore'] },
)

/**
 * Makes Chromium trust that certificate. If it only ignored the error, it would cache nothing from
 * this server.
 */
export const trustCertificate = `--ignore-certificate-errors-spki-list=${createHash('sha256')
  .update(createPublicKey(pem).export({ type: 'spki', format: 'der' }))
  .digest('base64')}`

/** Serves a build and the local back end as a production server would: HTTP/2 with gzip. */
export async function startSite(folder: string) {
  const backend = await startBackend({ app: folder })
  const port = Number(new URL(backend.address).port)
  const server = createSecureServer({ key: pem, cert: pem, allowHTTP1: true })
  await new Promise<void>((listening) => server.listen(0, '127.0.0.1', listening))

  const site = {
    address: `https://127.0.0.1:${(server.address() as AddressInfo).port}`,
    backend,
    /** Compressed bytes of all answers so far. */
    bytes: 0,
    requests: 0,
    /** When set, the order lists answer with this many rows at once. */
    rows: 0,
  }

  function forward(asked: Http2ServerRequest): Promise<IncomingMessage> {
    const headers = Object.fromEntries(
      Object.entries(asked.headers).filter(([name]) => !name.startsWith(':')),
    )
    const options = { host: '127.0.0.1', port, path: asked.url, method: asked.method, headers }
    return new Promise((resolve, reject) =>
      asked.pipe(request(options, resolve).on('error', reject)),
    )
  }

  server.on('request', async (asked, reply) => {
    // Some pages leave the app for WeChat's authorisation. "No content" keeps the browser in it.
    if (asked.url.startsWith('/connect/oauth2/')) return void reply.writeHead(204).end()
    try {
      const answer = await forward(asked)
      let body: Buffer = await buffer(answer)
      if (site.rows && asked.url.includes(apiPaths.v2getIncList)) body = withRows(body, site.rows)
      const type = answer.headers['content-type'] ?? ''
      const compress = /text|javascript|json|svg/.test(type)
      if (compress) body = gzipSync(body)
      site.bytes += body.length
      site.requests++
      reply.writeHead(answer.statusCode ?? 500, {
        'content-type': type,
        ...(compress && { 'content-encoding': 'gzip' }),
        ...(asked.url.startsWith('/assets/') && { 'cache-control': 'max-age=31536000' }),
      })
      reply.end(body)
    } catch {
      // The browser has closed the page in the middle of a request.
      reply.destroy()
    }
  })

  // The chat socket.
  server.on('upgrade', ({ url, headers }: IncomingMessage, socket: Socket) => {
    const lines = Object.entries(headers).map(([name, value]) => `${name}: ${String(value)}`)
    const inner = connect(port, '127.0.0.1')
    inner.write([`GET ${url} HTTP/1.1`, ...lines, '', ''].join('\r\n'))
    for (const end of [socket, inner]) end.on('error', () => end.destroy())
    socket.pipe(inner).pipe(socket)
  })
  return site
}

function withRows(body: Buffer, total: number): Buffer {
  const answer = JSON.parse(body.toString()) as { rows: object[] }
  const rows = Array.from({ length: total }, (_, index) => answer.rows[index % answer.rows.length])
  return Buffer.from(JSON.stringify({ ...answer, total, rows }))
}
