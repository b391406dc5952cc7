/*
 * Runs the real sign-in code against a backend started for these tests, with push client,
 * biometric prompt and WeChat authorization replaced. The replacements read the shared `phone`
 * object, which each test changes step by step to move from a failing sign-in to a working one.
 * Results are checked in the cache and in the server's own state.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { startBackend, type Backend } from '../../../backend/server'
import { connect } from '../../../backend/testClient'
import { saveUserLoginMethod } from './endpoints'

/**
 * Hoisted because `vi.mock` calls move above the imports, and their factories refer to this
 * object.
 */
const phone = vi.hoisted(() => ({
  /** The result of the biometric prompt. */
  owner: 'passed',
  clientid: '',
  authorize: () => Promise.resolve<string | undefined>(undefined),
}))
vi.mock('@/platform/push', () => ({
  push: async () => ({ clientInfo: async () => ({ clientid: phone.clientid }) }),
}))
vi.mock('@/platform/biometrics', () => ({
  biometrics: async () => ({ isEnrolled: async () => true, prompt: async () => phone.owner }),
}))
// The wrapper looks up `phone.authorize` at each call, so a test can replace the function after
// the module has been loaded.
vi.mock('@/platform/visit', () => ({ authorize: () => phone.authorize() }))

let server: Backend
// The address is known only once the server runs, so the tests import the sign-in modules
// dynamically, after the variables are set.
beforeAll(async () => {
  server = await startBackend()
  vi.stubEnv('VITE_API_URL', `${server.address}/`)
  vi.stubEnv('VITE_PUSH', '1')
})
afterAll(() => server.close())

test('a fingerprint signs in the user who has enabled it on this phone', async () => {
  const { quickSignIn } = await import('./biometrics')
  const { $cache } = await import('@/core/cache')
  const { call } = connect(server, 'provider')
  expect(await quickSignIn('fingerPrint', true)).toMatchObject({
    text: expect.stringContaining('手机标识'),
  })
  // Without a push client id the sign-in stops on the phone: no request has reached the server.
  expect(server.requests).toEqual([])
  phone.clientid = 'phone-1'
  expect(await quickSignIn('fingerPrint', true)).toMatchObject({ state: 'failed' })
  // Until this call the server knows of no fingerprint sign-in for `phone-1`, which is why the
  // attempt before it failed.
  await call(saveUserLoginMethod, { clientid: 'phone-1', isFingerprint: 1, isFace: 0 })

  expect(await quickSignIn('fingerPrint', false)).toEqual({
    state: 'failed',
    text: '请先勾选隐私协议',
  })
  phone.owner = 'cancelled'
  expect(await quickSignIn('fingerPrint', true)).toMatchObject({ state: 'failed' })
  expect($cache.get('token')).toBe('')
  phone.owner = 'passed'
  expect(await quickSignIn('fingerPrint', true)).toEqual({ state: 'done' })
  expect($cache.get('userinfo')).toMatchObject({ userNameCn: '马俊杰' })
})

test('enterprise WeChat signs in the employee that it identifies', async () => {
  const { signInByEnterpriseWeChat } = await import('./weChat')
  const { $cache } = await import('@/core/cache')
  const employee = (id: string) => async () => {
    server.world.weChat.codes.set('code-1', { id, exchanged: false })
    return 'code-1'
  }
  // `authorize` still yields no code here, so the sign-in ends before any request.
  expect(await signInByEnterpriseWeChat()).toMatchObject({ state: 'failed' })
  phone.authorize = employee('')
  expect(await signInByEnterpriseWeChat()).toEqual({ state: 'failed', text: '获取的用户失败' })
  expect($cache.get('token')).toBe('')

  phone.authorize = employee('coordinator')
  expect(await signInByEnterpriseWeChat()).toEqual({ state: 'done' })
  // The form fields hold no `username` in this sign-in, so the cached name comes from `userId` in
  // the server's answer.
  expect([$cache.get('username'), $cache.get('userinfo')]).toMatchObject([
    'coordinator',
    { userNameCn: '林晓燕' },
  ])
  expect(server.world.service.isLiving($cache.get('state_openid'))).toBe(true)
})

test('stored signatures survive a new sign-in of the same user, but not of another', async () => {
  const { signInByPassword } = await import('./signIn')
  const { $cache } = await import('@/core/cache')
  const { signatureOf } = await import('@/data/incident/store')
  const signIn = (username: string) => signInByPassword({ username, password: username })
  await signIn('engineer')
  signatureOf('1').qinMinId = 'signed'

  // The sign-in form removes the cached name when its field is cleared.
  $cache.remove('username')
  // With the cached name gone, that name alone can't tell whether the user has changed; the
  // signature must still be kept.
  await signIn('engineer')
  expect(signatureOf('1').qinMinId).toBe('signed')
  await signIn('provider')
  expect(signatureOf('1').qinMinId).toBe('')
})
