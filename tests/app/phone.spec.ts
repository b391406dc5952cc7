/*
 * Runs the web app as if it were inside its Android shell. A script put in before the app starts
 * provides a native bridge, records the calls in window.phone.asked and keeps the app's listeners
 * in window.phone.tell. The tests send phone events through those listeners and count the calls
 * that follow, or look at what the app has kept on the phone.
 */
import { expect, openPage, signInByForm, test } from '../support/app'

type Event = Record<string, unknown>

declare global {
  interface Window {
    /** The app's calls to the phone, and a way to send it the phone's events. */
    phone: { asked: string[]; tell: Record<string, (event: Event) => void> }
  }
}

/** Simulates the Android shell, with the plugins that start-up and sign-in need. */
function shell() {
  // The browser receives this function as source text, so it can use nothing declared outside
  // itself.
  const fingerprint = 3
  const plugins: Record<string, Record<string, (options: RequestInit & Event) => unknown>> = {
    App: { getInfo: () => ({ id: 'com.example.own' }), minimizeApp: () => undefined },
    BiometricAuthNative: {
      checkBiometry: () => ({ isAvailable: true, biometryTypes: [fingerprint] }),
      internalAuthenticate: () => undefined,
    },
    Badge: { checkPermissions: () => ({ display: 'granted' }), clear: () => undefined },
    CapacitorHttp: {
      // Passes the request on to the browser's own fetch, so that the simulated server still
      // receives and records it.
      request: async ({ url, method, headers, data }) => {
        const answer = await fetch(url as string, { method, headers, body: data as string })
        return { status: answer.status, headers: {}, data: (await answer.json()) as unknown }
      },
    },
    Device: { getInfo: () => ({ manufacturer: 'Acme', model: 'One' }) },
    ScreenOrientation: { lock: () => undefined },
    // Survives a reload, as on a phone.
    SecureStorage: {
      // The session storage belongs to the tab, so it also outlasts the visit to about:blank in
      // the second test.
      internalGetItem: () => ({ data: sessionStorage.getItem('protected') }),
      internalSetItem: ({ data }) => sessionStorage.setItem('protected', data as string),
      internalRemoveItem: () => ({ success: true }),
    },
    SplashScreen: { hide: () => undefined },
  }
  // Created anew with each document: after a reload the counts start from zero and the listeners
  // must register again.
  window.phone = { asked: [], tell: {} }
  Object.assign(window, {
    androidBridge: {},
    Capacitor: {
      isNativePlatform: () => true,
      PluginHeaders: Object.entries(plugins).map(([name, methods]) => ({
        name,
        methods: [
          { name: 'addListener' },
          ...Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })),
        ],
      })),
      // Capacitor sends methods with the return type "promise" here and the others, here
      // addListener, to nativeCallback. The call is recorded before it is looked up, so one
      // without an implementation is counted too and yields undefined.
      nativePromise: async (plugin: string, method: string, options: Event) => {
        window.phone.asked.push(`${plugin}.${method}`)
        return plugins[plugin]?.[method]?.(options)
      },
      nativeCallback: async (
        _plugin: string,
        _method: string,
        { eventName }: { eventName: string },
        callback: (event: Event) => void,
      ) => {
        // Listeners are kept by event name alone: a later one for the same event replaces the
        // earlier.
        window.phone.tell[eventName] = callback
        return eventName
      },
    },
  })
}

test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 14) Chrome/140.0 Mobile' })

test('in its shell the app starts, signs in, hides and leaves by way of the phone', async ({
  page,
}) => {
  await page.addInitScript(shell)
  const asked = (call: string) =>
    page.evaluate((call) => window.phone.asked.filter((one) => one === call).length, call)
  const tell = (name: string, event: Event = {}) =>
    page.evaluate(([name, event]) => window.phone.tell[name]?.(event), [name, event] as const)

  await signInByForm(page)
  expect(await asked('SplashScreen.hide')).toBe(1)
  expect(await asked('ScreenOrientation.lock')).toBe(1)
  // Shows that the traffic with the server goes through the phone's plugin and not directly
  // through the page.
  expect(await asked('CapacitorHttp.request')).toBeGreaterThan(2)

  // A permission dialog pauses the app, but doesn't hide it.
  await tell('pause')
  await tell('appStateChange', { isActive: true })
  expect(await asked('Badge.clear')).toBe(0)
  await tell('appStateChange', { isActive: false })
  // Polls because the app may react to the event with a delay; the count of 0 above was still true
  // after the return from the dialog.
  await expect.poll(() => asked('Badge.clear')).toBe(1)

  await tell('appStateChange', { isActive: true })
  // On the home tab there is nothing to go back to, so the app must hide itself and keep its
  // address.
  await tell('backButton')
  await expect.poll(() => asked('App.minimizeApp')).toBe(1)
  await expect(page).toHaveURL(/pages\/tabBar\/home\/home/)
})

test('the password is filled in again, and a finger can stand in for it', async ({
  page,
  server,
}) => {
  await page.addInitScript(shell)
  await signInByForm(page)
  // Without the token the app has to ask for the password again, while the entries in the
  // simulated secure storage remain.
  await page.evaluate(() => localStorage.removeItem('token'))
  // The detour makes the next visit a full load, so the fields can be filled in only from what was
  // stored.
  await page.goto('about:blank')
  await page.goto('/')
  await expect(page.getByPlaceholder('请输入用户名')).toHaveValue('engineer')
  await expect(page.getByPlaceholder('请输入密码')).toHaveValue('engineer')
  await page.getByRole('checkbox').check()
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await expect(page).toHaveURL(/pages\/tabBar\/home\/home/)

  // The server identifies a phone by its push client id, which this one lacks.
  server.fail('saveUserLoginMethod', { code: 0, msg: '' })
  await openPage(page, 'pages/module/my/info/Biounlock/Biounlock')
  const finger = page.getByRole('switch', { name: '指纹绑定' })
  await finger.click()
  await expect(page.getByText('绑定成功')).toBeVisible()
  await finger.click()
  // Declining the question must leave the switch on.
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  await expect(finger).toBeChecked()
  const saved = server.requests.filter(({ key }) => key === 'saveUserLoginMethod')
  // One entry means that the cancelled attempt sent no second request.
  expect(saved.map(({ body }) => body)).toMatchObject([{ isFingerprint: '1', isFace: '0' }])
})
