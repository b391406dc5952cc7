/*
 * Gives tests a phone: the app's phone build in a page, with the native side played by the test
 * process. A plugin call passes from Capacitor's bridge script through `postToShell` to the table
 * of androidPlugins, and its result goes back through `androidBridge.onmessage`. The build is made
 * once for a worker, while the server address, plugins, files and list of calls belong to one
 * test. Routes and scripts are installed before the test body runs, so they are in place when it
 * opens the app.
 */
import { readFile, rm } from 'node:fs/promises'
import { join } from 'node:path'
import type { Page } from '@playwright/test'
import { test as base } from '../support/app'
import { buildInFolder } from '../support/build'
import { androidPlugins, PluginError, type Plugins } from './plugins'

/**
 * The path is relative, so the tests have to run from the folder that holds node_modules.
 */
const BRIDGE = 'node_modules/@capacitor/android/capacitor/src/main/assets/native-bridge.js'

/** The build names this back end. Each test replaces it with the address of its own. */
const BUILT_API = 'https://api.invalid'

interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, unknown>
}

declare global {
  interface Window {
    androidBridge: { onmessage: (event: { data: string }) => void }
  }
}

type Scripted = ReturnType<typeof androidPlugins>
/**
 * Names such as 'Badge.clear', derived from the scripted plugins. A misspelt method in `asked` or
 * `script` fails to compile instead of matching nothing.
 */
type Method = {
  [Plugin in keyof Scripted]: `${Plugin}.${keyof Scripted[Plugin] & string}`
}[keyof Scripted]

/** The native half of the Android shell. The page's half is Capacitor's own bridge script. */
async function startShell(page: Page) {
  const files = new Map<string, Buffer>()
  const plugins: Plugins = androidPlugins(files)
  const calls: Call[] = []

  // The reply repeats the call's `callbackId`, by which the bridge finds who is waiting.
  // JSON.stringify leaves out the undefined `options`.
  const reply = (call: Call, result: object) =>
    page.evaluate(
      (data) => window.androidBridge.onmessage({ data }),
      JSON.stringify({ ...call, options: undefined, ...result }),
    )

  async function resultOf({ pluginId, methodName, options }: Call) {
    // `await` inside the try catches a method that throws as well as one that returns a rejected
    // promise, so the app gets an answer either way.
    try {
      return { success: true, data: await plugins[pluginId]?.[methodName]?.(options as never) }
    } catch (error) {
      const code = error instanceof PluginError ? error.code : undefined
      return { success: false, error: { message: String(error), code } }
    }
  }

  await page.exposeFunction('postToShell', async (message: string) => {
    const call = JSON.parse(message) as Call
    calls.push(call)
    // Registering a listener has no answer of its own. The call stays in `calls`, where `emit`
    // finds its `callbackId`.
    if (call.methodName === 'addListener') return
    // The page may have gone before the answer.
    await reply(call, { ...(await resultOf(call)), save: false }).catch(() => undefined)
  })

  // The headers are built once. `script` replaces methods that exist already, so the names the
  // page knows stay right.
  const headers = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: [
      { name: 'addListener' },
      ...Object.keys(methods).map((method) => ({ name: method, rtype: 'promise' })),
    ],
  }))
  // In the order in which the shell injects them.
  await page.addInitScript(`
    window.androidBridge = { postMessage: (message) => void postToShell(message) };
    window.Capacitor = { DEBUG: false, isLoggingEnabled: false, Plugins: {} };
    window.WEBVIEW_SERVER_URL = location.origin;
    ${await readFile(BRIDGE, 'utf8')};
    window.Capacitor.PluginHeaders = ${JSON.stringify(headers)};`)

  await page.route('**/_capacitor_file_/**', (route) => {
    const path = decodeURIComponent(
      route
        .request()
        .url()
        .replace(/.*_capacitor_file_/, ''),
    )
    // `files` is read at the time of the request, so a test may add a picture after the page has
    // opened.
    return route.fulfill({ contentType: 'image/png', body: files.get(path) })
  })

  return {
    /** The phone's storage, by absolute path. */
    files,
    /** The options of the app's calls to a plugin method, in order. */
    asked: (method: Method) =>
      calls
        .filter(({ pluginId, methodName }) => `${pluginId}.${methodName}` === method)
        .map(({ options }) => options),
    /** Replaces the answer of a plugin method. */
    script(method: Method, answer: () => unknown) {
      const [plugin = '', name = ''] = method.split('.')
      // The other methods are copied along, and `resultOf` looks a method up for each call, so the
      // new answer counts from the next call on.
      plugins[plugin] = { ...plugins[plugin], [name]: answer }
    },
    /** Sends an event to the app's listeners. */
    async emit(eventName: string, data: object = {}) {
      for (const call of calls.filter(({ options }) => options.eventName === eventName)) {
        // `save: true` makes the bridge keep the listener for further events, whereas the `save:
        // false` of an ordinary answer lets it drop the callback. Without a listener nothing is
        // sent.
        await reply(call, { success: true, save: true, data })
      }
    },
  }
}

/** Tests of the phone build in an Android shell. */
export const test = base.extend<
  { phone: Awaited<ReturnType<typeof startShell>> },
  { phoneBuild: string }
>({
  userAgent: 'Mozilla/5.0 (Linux; Android 14; wv) Chrome/140.0 Mobile',
  phoneBuild: [
    async ({}, use) => {
      const settings = { VITE_API_URL: `${BUILT_API}/`, VITE_UPLOAD_URL: `${BUILT_API}/oss/` }
      // `define` puts its values into the code as source text, so each address needs quotes of its
      // own to become a string.
      const define = Object.fromEntries(
        Object.entries(settings).map(([name, url]) => [`import.meta.env.${name}`, `"${url}"`]),
      )
      const folder = await buildInFolder({ mode: 'phone', define })
      await use(folder)
      // Runs once the worker is done with its tests, which all read from this folder.
      await rm(folder, { recursive: true })
    },
    { scope: 'worker', timeout: 300_000 },
  ],
  appFolder: ({ phoneBuild }, use) => use(phoneBuild),
  phone: [
    async ({ page, server, phoneBuild }, use) => {
      // Scripts are served from the build with the placeholder address exchanged. An address built
      // as `${BUILT_API}/oss/` thus becomes the test server's address followed by /oss/, and no
      // test needs a build of its own.
      await page.route('**/assets/*.js', async (route) => {
        const path = join(phoneBuild, new URL(route.request().url()).pathname)
        const body = (await readFile(path, 'utf8')).replaceAll(BUILT_API, server.address)
        await route.fulfill({ contentType: 'text/javascript', body })
      })
      // The fixture is automatic, so the shell is there even for a test that doesn't name `phone`,
      // such as the one on copying.
      await use(await startShell(page))
    },
    { auto: true },
  ],
})
