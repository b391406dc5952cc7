/*
 * Runs the app in a browser page that takes itself for Android's shell, and checks what the app
 * asks of the phone. The shell is injected ahead of the app's own scripts. It notes plugin calls
 * in window.phone.asked, answers them from a small table and keeps the app's listeners in
 * window.phone.tell. The test signs in, plays the phone's events through those listeners and
 * counts the calls that follow.
 */
import { expect, signIn, test } from './app'

type Event = Record<string, unknown>

declare global {
  interface Window {
    /** What the app has asked of the phone, and how the phone tells the app something. */
    phone: { asked: string[]; tell: Record<string, (event: Event) => void> }
  }
}

/** Stands in for Android's shell: as much of its plugins as the start and a sign-in need. */
function shell() {
  // The table has to live inside the function: addInitScript sends the function to the page as
  // source text, where nothing of this module's scope exists.
  const plugins: Record<string, Record<string, (options: RequestInit & Event) => unknown>> = {
    App: { getInfo: () => ({ id: 'com.example.own' }), minimizeApp: () => undefined },
    BiometricAuthNative: { checkBiometry: () => ({ biometryTypes: [] }) },
    Badge: { checkPermissions: () => ({ display: 'granted' }), clear: () => undefined },
    CapacitorHttp: {
      request: async ({ url, method, headers, data }) => {
        const answer = await fetch(url as string, { method, headers, body: data as string })
        return { status: answer.status, headers: {}, data: (await answer.json()) as unknown }
      },
    },
    Device: { getInfo: () => ({ manufacturer: 'Acme', model: 'One' }) },
    ScreenOrientation: { lock: () => undefined },
    SecureStorage: {
      internalGetItem: () => ({ data: null }),
      internalSetItem: () => undefined,
      internalRemoveItem: () => ({ success: true }),
    },
    SplashScreen: { hide: () => undefined },
  }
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
      // The call is noted before it is answered, so one whose answer fails still counts. An
      // unknown plugin or method answers undefined.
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
        // One listener is kept for an event name; a later one replaces it.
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
  // evaluate hands over a single argument, hence the pair. Without a listener for the name nothing
  // happens and nothing fails, so a later expectation must prove that the event arrived.
  const tell = (name: string, event: Event = {}) =>
    page.evaluate(([name, event]) => window.phone.tell[name]?.(event), [name, event] as const)

  await signIn(page)
  expect(await asked('SplashScreen.hide')).toBe(1)
  expect(await asked('ScreenOrientation.lock')).toBe(1)
  expect(await asked('CapacitorHttp.request')).toBeGreaterThan(2)

  // A question about a permission pauses the app, but doesn't hide it.
  await tell('pause')
  await tell('appStateChange', { isActive: true })
  expect(await asked('Badge.clear')).toBe(0)
  await tell('appStateChange', { isActive: false })
  await expect.poll(() => asked('Badge.clear')).toBe(1)

  await tell('appStateChange', { isActive: true })
  await tell('backButton')
  // tell returns before the app's own asynchronous work is done, so the count is polled.
  await expect.poll(() => asked('App.minimizeApp')).toBe(1)
  await expect(page).toHaveURL(/pages\/tabBar\/home\/home/)
})
