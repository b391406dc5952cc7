import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, describe, expect, it } from 'vitest'
import { WebSocket } from 'ws'
import type { Failure } from './failures'
import { startBackend, type Backend } from './server'
import { connect } from './testClient'

let server: Backend
beforeEach(async () => {
  server = await startBackend()
})
afterEach(() => server.close())

describe('the checks that hold for every endpoint', () => {
  it('asks for a login that is known', async () => {
    const { post } = connect(server)
    expect(await post('getAppMenuCount')).toMatchObject({ code: 0, errorCode: null })
    server.world.accounts.sessions.clear()
    const refused = await post('getAppMenuCount')
    expect(refused.msg).toBe('登录失效，请重新登录！')
    expect(refused.code).not.toBe(0)
  })

  it('asks for a living sign key in the body, the query and the path', async () => {
    const { sign, get, post, postJson } = connect(server)
    const calls = [
      (key: string) => post('getAppMenuCount', { sign: key }),
      (key: string) => postJson('getAppMenuCount', { sign: key }),
      (key: string) => get('getAppMenuCount', { sign: key }),
      (key: string) => get('getLoginInfoApi', {}, `engineer/${key}`),
    ]
    for (const call of calls) {
      expect(await call('')).toMatchObject({ code: 70001 })
      expect(await call('unknown')).toMatchObject({ code: 70001 })
      expect(await call(sign)).toMatchObject({ code: 0 })
    }
    server.world.service.signKeys.set(sign, Date.now() - 1)
    expect(await get('getAppMenuCount', { sign })).toMatchObject({ code: 70001 })
  })

  it('issues a sign key only to the app', async () => {
    const { get } = connect(server)
    const issued = await get('QW_API_SIGN_GET', {}, 'qwapp/qingwu_qw_app/app/LOCALAPPTOKEN00001')
    expect(server.world.service.isLiving(String(issued.appkey))).toBe(true)
    const refused = await get('QW_API_SIGN_GET', {}, 'qwapp/qingwu_qw_app/app/ANOTHERTOKEN000001')
    expect(refused).not.toHaveProperty('appkey')
    expect(refused.code).not.toBe(0)
  })
})

it('takes paths with doubled slashes and records what has arrived', async () => {
  const { token } = connect(server)
  const response = await fetch(`${server.address}//app/v2//home/getAppMenuCount?a=//`, {
    method: 'POST',
    headers: { authorization: token },
    body: new URLSearchParams({ b: '1', a: '陈' }),
  })
  expect(response.status).toBe(200)
  expect(server.requests).toMatchObject([
    {
      key: 'getAppMenuCount',
      path: '//app/v2//home/getAppMenuCount?a=//',
      headers: { authorization: token },
      body: { b: '1', a: '陈' },
    },
  ])
})

describe('failures that a test asks for', () => {
  const record = { username: 'engineer', clientid: 'h5', phoneModel: '' }
  const outcomes: [Failure, number | 'broken' | 'text', number][] = [
    ['drop', 'broken', 0],
    ['lose', 'broken', 1],
    ['garbage', 'text', 0],
    [{ status: 503 }, 503, 0],
    [{ code: 500, msg: '步骤已变化' }, 200, 0],
    [{ late: 30 }, 200, 1],
  ]
  it.each(outcomes)('%o', async (how, expected, workDone) => {
    const { token, post } = connect(server)
    server.fail('addUserLoginRecord', how, 1)
    const started = Date.now()
    const outcome = await fetch(`${server.address}/api/addUserLoginRecord`, {
      method: 'POST',
      headers: { authorization: token },
      body: new URLSearchParams(record),
    }).then(
      async (response) => {
        const text = await response.text()
        return text.startsWith('<') ? 'text' : response.status
      },
      () => 'broken',
    )
    expect(outcome).toBe(expected)
    expect(server.world.service.logins).toHaveLength(workDone)
    if (typeof how === 'object' && 'late' in how) {
      expect(Date.now() - started).toBeGreaterThanOrEqual(how.late - 1)
    }
    expect(await post('addUserLoginRecord', record)).toMatchObject({ code: 0 })
  })

  it('a stalled call ends with the server', async () => {
    const { post } = connect(server)
    server.fail('getAppMenuCount', 'stall')
    const call = post('getAppMenuCount').then(
      () => 'answered',
      () => 'broken',
    )
    await expect.poll(() => server.requests).toHaveLength(1)
    await server.close()
    expect(await call).toBe('broken')
  })
})

describe('the chat socket', () => {
  const open = (username: string, protocol: string) =>
    new Promise<WebSocket>((resolve, reject) => {
      const socket = new WebSocket(`${server.address}/webSocket/xxx/${username}`, protocol)
      socket.once('open', () => resolve(socket)).once('error', reject)
    })
  const socketToken = (username: string) => {
    const user = server.world.accounts.find(username)
    return user ? server.world.accounts.signIn(user).params.SOCKETTOKEN : ''
  }

  it('carries messages to the one they are for, in the name of the one who is signed in', async () => {
    const engineer = await open('engineer', socketToken('engineer'))
    const coordinator = await open('coordinator', socketToken('coordinator'))
    const received = new Promise((resolve) =>
      coordinator.once('message', (data) => resolve(JSON.parse(String(data)))),
    )
    engineer.send('ping')
    engineer.send('not a frame')
    const text = { type: 'user', msg: { content: { text: '到了' } } }
    engineer.send(JSON.stringify({ from: 'supervisor', to: 'coordinator', text }))
    expect(await received).toEqual({
      from: 'engineer',
      to: 'coordinator',
      text: JSON.stringify(text),
      date: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
    })
  })

  it("refuses a token that isn't the user's", async () => {
    await expect(open('coordinator', socketToken('engineer'))).rejects.toThrow('401')
  })
})

it('keeps the worlds of a dozen servers apart', async () => {
  const servers = await Promise.all(Array.from({ length: 12 }, () => startBackend()))
  const [first, second] = servers
  if (!first || !second) throw new Error('no servers')
  const { sign, post } = connect(first)
  expect(await post('unsubscribe', { sign })).toMatchObject({ code: 0 })
  expect(first.world.accounts.find('engineer')).toBeUndefined()
  expect(second.world.accounts.find('engineer')).toBeDefined()
  await Promise.all(servers.map((one) => one.close()))
})

it('serves the built app at both its addresses, beside the pictures of the back end', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'app-'))
  await writeFile(join(folder, 'index.html'), '青梧云修')
  const withApp = await startBackend({ app: folder })
  for (const path of ['/', '/h5', '/h5/?code=1']) {
    expect(await (await fetch(withApp.address + path)).text()).toBe('青梧云修')
  }
  const picture = await fetch(`${withApp.address}/ad/bg.png`)
  expect(picture.headers.get('content-type')).toBe('image/png')
  await withApp.close()
  await rm(folder, { recursive: true })
})
