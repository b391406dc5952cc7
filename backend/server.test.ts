/*
 * Tests the server as a whole over real HTTP and WebSocket connections. Most tests use the server
 * started before each of them and a client from `connect`, and then look into `server.world` or
 * `server.requests` to see what a request has really done. They cover the shared checks, simulated
 * failures, chat, the separation of several servers, and the static files.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import type { Endpoint } from '../src/core/request/endpoint'
import { issueSignKey } from '../src/core/request/signKeyEndpoint'
import * as account from '../src/data/account/endpoints'
import type { Failure } from './failures'
import { startBackend, type Backend } from './server'
import { connect } from './testClient'

let server: Backend
beforeEach(async () => {
  server = await startBackend()
})
afterEach(() => server.close())

describe('the checks that hold for every endpoint', () => {
  const phone = { clientid: 'phone-1' }

  it('requires a valid login token', async () => {
    const { call } = connect(server)
    expect(await call(account.sendPwdExpiredMsg)).toMatchObject({ code: 0, errorCode: null })
    // The client keeps its token, but the session behind it is gone. The same call has just
    // succeeded, so only the login can be the reason for the refusal.
    server.world.accounts.sessions.clear()
    const refused = await call(account.sendPwdExpiredMsg)
    expect(refused.msg).toBe('登录失效，请重新登录！')
    expect(refused.code).not.toBe(0)
  })

  // Each change is laid over a valid endpoint. The first finds no route for its method; the other
  // two reach the handler and fail its encoding and sign checks.
  it.each([
    ['another method', { encoding: 'get' }, 404],
    ['another encoding', { encoding: 'json' }, 415],
    ['no sign key', { sign: undefined }, 70001],
  ] as const)('refuses a request with %s', async (_name, change, code) => {
    const { call } = connect(server)
    expect(await call({ ...account.unsubscribe, ...change })).toMatchObject({ code })
    // The call would have removed the account, so finding it shows that the refusal came before
    // any work.
    expect(server.world.accounts.find('engineer')).toBeDefined()
  })

  it('requires a valid sign key in the body, the query and the path', async () => {
    const client = connect(server)
    // The copy makes the client send a sign key with a GET request, which puts it in the query.
    const inQuery: Endpoint<object, object, 'get'> = { ...account.getSysProtocolList, sign: true }
    const calls = [
      (sign: string) => client.call(account.getUserLoginMethod, phone, { sign }),
      (sign: string) => client.call(inQuery, {}, { sign }),
      (sign: string) => client.call(account.getLoginInfo, { username: 'engineer' }, { sign }),
    ]
    for (const call of calls) {
      expect(await call('')).toMatchObject({ code: 70001 })
      expect(await call('unknown')).toMatchObject({ code: 70001 })
      expect(await call(client.sign)).toMatchObject({ code: 0 })
    }
    // Moves the key's expiry one millisecond into the past. The key was accepted just above, so
    // its age alone causes the refusal.
    server.world.service.signKeys.set(client.sign, Date.now() - 1)
    expect(await client.call(account.getUserLoginMethod, phone)).toMatchObject({ code: 70001 })
  })

  it('issues a sign key only to the app', async () => {
    const app = { projectId: 'qwapp', companyCode: 'qingwu_qw_app', tokenKey: 'app' }
    // Only `tokenVal` differs between the two requests below.
    const ask = (tokenVal: string) => connect(server).call(issueSignKey, { ...app, tokenVal })
    const issued = await ask('LOCALAPPTOKEN00001')
    expect(server.world.service.isLiving(issued.appkey)).toBe(true)
    const refused = await ask('ANOTHERTOKEN000001')
    expect(refused).not.toHaveProperty('appkey')
    expect(refused.code).not.toBe(0)
  })
})

it('takes paths with doubled slashes and records what has arrived', async () => {
  const { token } = connect(server)
  const response = await fetch(`${server.address}//api//sendPwdExpiredMsg?a=//`, {
    method: 'POST',
    headers: { authorization: token },
    body: new URLSearchParams({ b: '1', a: '陈' }),
  })
  expect(response.status).toBe(200)
  expect(server.requests).toMatchObject([
    {
      key: 'QW_API_sendPwdExpiredMsg',
      path: '//api//sendPwdExpiredMsg?a=//',
      headers: { authorization: token },
      body: { b: '1', a: '陈' },
    },
  ])
})

describe('failures that a test asks for', () => {
  const record = { clientid: 'phone-1', isFingerprint: 1, isFace: 0 } as const
  // The failure, what the caller sees, and how many phones are stored afterwards. Only `lose` and
  // `late` do the work; `stall` has its own test, because its call wouldn't end here.
  const outcomes: [Failure, number | 'broken' | 'text', number][] = [
    ['drop', 'broken', 0],
    ['lose', 'broken', 1],
    ['garbage', 'text', 0],
    [{ status: 503 }, 503, 0],
    [{ code: 500, msg: '步骤已变化' }, 200, 0],
    [{ late: 30 }, 200, 1],
  ]
  it.each(outcomes)('simulates the failure %o', async (how, expected, workDone) => {
    const { token, sign, call } = connect(server)
    // Fails once only, so the repeated call at the end must succeed without `heal`.
    server.fail('saveUserLoginMethod', how, 1)
    const started = Date.now()
    // Uses plain `fetch` to see the bare HTTP status, or that the connection broke.
    const outcome = await fetch(`${server.address}/api/saveUserLoginMethod`, {
      method: 'POST',
      headers: { authorization: token },
      body: new URLSearchParams({ clientid: 'phone-1', isFingerprint: '1', sign }),
    }).then(
      async (response) => {
        const text = await response.text()
        // The garbage page arrives with status 200, so only its text tells it from a proper
        // answer.
        return text.startsWith('<') ? 'text' : response.status
      },
      () => 'broken',
    )
    expect(outcome).toBe(expected)
    expect(server.world.biometrics.phones.size).toBe(workDone)
    if (typeof how === 'object' && 'late' in how) {
      // Allows one millisecond for rounding between the timer and the clock: 29 is enough for a
      // delay of 30.
      expect(Date.now() - started).toBeGreaterThanOrEqual(how.late - 1)
    }
    expect(await call(account.saveUserLoginMethod, record)).toMatchObject({ code: 0 })
  })

  it('a stalled call ends with the server', async () => {
    server.fail('QW_API_sendPwdExpiredMsg', 'stall')
    // Not awaited yet, since the call settles only once the server closes. Both outcomes become
    // strings, so a broken connection causes no unhandled rejection.
    const call = connect(server)
      .call(account.sendPwdExpiredMsg)
      .then(
        () => 'answered',
        () => 'broken',
      )
    // Waits until the request has arrived; closing earlier could break the connection before the
    // stall begins.
    await expect.poll(() => server.requests).toHaveLength(1)
    // `afterEach` closes the same server again, so `close` has to bear a second call.
    await server.close()
    expect(await call).toBe('broken')
  })
})

describe('the chat socket', () => {
  const open = (username: string, protocol: string) =>
    new Promise<WebSocket>((resolve, reject) => {
      // The token travels as the WebSocket subprotocol, the header that `mayConnect` compares.
      const socket = new WebSocket(`${server.address}/webSocket/xxx/${username}`, protocol)
      socket.once('open', () => resolve(socket)).once('error', reject)
    })
  const socketToken = (username: string) => {
    // Signs in directly in the world, which creates the session that the socket check looks for.
    const user = server.world.accounts.find(username)
    return user ? server.world.accounts.signIn(user).params.SOCKETTOKEN : ''
  }

  it('delivers a message to its recipient, with the signed-in user as its sender', async () => {
    const engineer = await open('engineer', socketToken('engineer'))
    const coordinator = await open('coordinator', socketToken('coordinator'))
    // Listens before anything is sent, and takes only the first message. If one of the two
    // unreadable frames were delivered, it would arrive first and fail the test.
    const received = new Promise((resolve) =>
      coordinator.once('message', (data) => resolve(JSON.parse(String(data)))),
    )
    engineer.send('ping')
    engineer.send('not a frame')
    const text = { type: 'user', msg: { content: { text: '到了' } } }
    // Claims another sender, which the server must replace with the user of the connection.
    engineer.send(JSON.stringify({ from: 'supervisor', to: 'coordinator', text }))
    expect(await received).toEqual({
      from: 'engineer',
      to: 'coordinator',
      text: JSON.stringify(text),
      date: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
    })
  })

  it("refuses a token that isn't the user's", async () => {
    // The token belongs to a living session, but to that of another user than the path names.
    await expect(open('coordinator', socketToken('engineer'))).rejects.toThrow('401')
  })
})

it('keeps the worlds of a dozen servers apart', async () => {
  // All twelve start at the same time, so state shared between them would show.
  const servers = await Promise.all(Array.from({ length: 12 }, () => startBackend()))
  const [first, second] = servers
  if (!first || !second) throw new Error('no servers')
  expect(await connect(first).call(account.unsubscribe)).toMatchObject({ code: 0 })
  // The call deletes the account in the first world; the second must still have its own.
  expect(first.world.accounts.find('engineer')).toBeUndefined()
  expect(second.world.accounts.find('engineer')).toBeDefined()
  await Promise.all(servers.map((one) => one.close()))
})

it('serves the built app at both its addresses, and the pictures of the back end', async () => {
  // A stand-alone folder takes the place of the built app, so the test needs no build.
  const folder = await mkdtemp(join(tmpdir(), 'app-'))
  await writeFile(join(folder, 'index.html'), '青梧云修')
  const withApp = await startBackend({ app: folder })
  for (const path of ['/', '/h5', '/h5/?code=1']) {
    expect(await (await fetch(withApp.address + path)).text()).toBe('青梧云修')
  }
  const picture = await fetch(`${withApp.address}/ad/bg.png`)
  expect(picture.headers.get('content-type')).toBe('image/png')
  // The server closes before the folder it serves from is removed.
  await withApp.close()
  await rm(folder, { recursive: true })
})
