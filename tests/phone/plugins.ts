/* The Android plugins' answers, scripted after their native sources. */

/** What a plugin rejects a call with. */
export class PluginError extends Error {
  /**
   * The code serves as the message too. `resultOf` in shell.ts hands it to the app as
   * `error.code`, by which the app tells a cancellation from a refusal.
   */
  constructor(readonly code: string) {
    super(code)
  }
}

/** A plugin method that rejects with this code. */
export const rejects = (code: string) => () => Promise.reject(new PluginError(code))

/**
 * Options typed `never` let methods with quite different parameters fit one table. In return, a
 * caller has to cast what it passes.
 */
export type Plugins = Record<string, Record<string, (options: never) => unknown>>

interface Location {
  directory?: string
  path: string
}

/**
 * The directories a location may name. Tests compare absolute paths, so these prefixes show up in
 * their expectations.
 */
const folders: Record<string, string> = {
  DATA: '/data/user/0/qingwu.yunxiu/files',
  CACHE: '/data/user/0/qingwu.yunxiu/cache',
}

/** A path within a directory is plain text; without a directory it is a percent-encoded URI. */
const pathOf = ({ directory, path }: Location) =>
  directory ? `${folders[directory]}/${path}` : decodeURIComponent(new URL(path).pathname)

const done = () => undefined
const fingerprint = 3

/** The plugins of a phone that allows everything. `files` is its storage, by absolute path. */
export function androidPlugins(files: Map<string, Buffer>) {
  // A new map for each call of androidPlugins, hence for each test. It outlives a reload of the
  // page, as the phone's own storage would.
  const secrets = new Map<string, string>()
  // Methods that need an existing file go through here, so a missing one rejects instead of
  // yielding undefined. An empty file counts as present, since a Buffer of length 0 is still an
  // object.
  function read(location: Location, codeIfMissing = 'OS-PLUG-FILE-0008'): Buffer {
    const bytes = files.get(pathOf(location))
    if (!bytes) throw new PluginError(codeIfMissing)
    return bytes
  }
  const locationGranted = () => ({ location: 'granted', coarseLocation: 'granted' })

  return {
    App: { getInfo: () => ({ id: 'qingwu.yunxiu' }), minimizeApp: done },
    Badge: { checkPermissions: () => ({ display: 'granted' }), clear: done },
    BiometricAuthNative: {
      checkBiometry: () => ({ isAvailable: true, biometryTypes: [fingerprint] }),
      internalAuthenticate: done,
    },
    Camera: {
      requestPermissions: () => ({ camera: 'granted', photos: 'granted' }),
      takePhoto: rejects('OS-PLUG-CAMR-0006'),
      recordVideo: rejects('OS-PLUG-CAMR-0017'),
    },
    CapacitorBarcodeScanner: { scanBarcode: rejects('OS-PLUG-BARC-0006') },
    CapacitorHttp: {
      // The request leaves from the test process, not from the page, so the browser's rules on
      // cross-origin requests don't apply.
      request: async ({ url, data, ...init }: RequestInit & { url: string; data?: string }) => {
        const answer = await fetch(url, { ...init, body: data })
        const headers = Object.fromEntries(answer.headers)
        // The content type decides the form of `data`: a parsed value for JSON, text for anything
        // else.
        const isJson = headers['content-type']?.includes('json')
        const body: unknown = await (isJson ? answer.json() : answer.text())
        return { status: answer.status, headers, url, data: body }
      },
    },
    Device: { getInfo: () => ({ manufacturer: 'Acme', model: 'One' }) },
    Filesystem: {
      // The counterpart of `pathOf`: 'a b.pdf' in DATA becomes a URI ending in files/a%20b.pdf,
      // which `pathOf` decodes to the same key.
      getUri: (location: Location) => ({ uri: `file://${encodeURI(pathOf(location))}` }),
      stat: (location: Location) => ({ type: 'file', size: read(location).length }),
      readFile: (location: Location) => ({ data: read(location).toString('base64') }),
      rename: (move: { from: string; to: string; directory?: string; toDirectory?: string }) => {
        const from = { directory: move.directory, path: move.from }
        // Without a target directory the file stays in the directory it came from.
        const to = { directory: move.toDirectory ?? move.directory, path: move.to }
        // `read` runs before `set`, so renaming a missing file rejects and creates nothing.
        files.set(pathOf(to), read(from))
        files.delete(pathOf(from))
      },
      deleteFile: (location: Location) => {
        // Called for its rejection: deleting from the map would pass over a missing file in
        // silence.
        read(location)
        files.delete(pathOf(location))
      },
    },
    FileTransfer: {
      // Saves any body that comes with a success status, and doesn't decode the path.
      downloadFile: async ({ url, path }: { url: string; path: string }) => {
        const answer = await fetch(url)
        if (!answer.ok) throw new PluginError('OS-PLUG-FLTR-0010')
        // The rest of the path is taken literally as the key. If it came percent-encoded, a later
        // `read` of the decoded name would miss the file.
        files.set(path.replace('file://', ''), Buffer.from(await answer.arrayBuffer()))
        return { path }
      },
    },
    FileViewer: {
      // `void` drops the bytes, so opening answers undefined, or rejects with the viewer's own
      // code if the file is missing.
      openDocumentFromLocalPath: (location: Location) => void read(location, 'OS-PLUG-FLVW-0004'),
    },
    Geolocation: {
      checkPermissions: locationGranted,
      requestPermissions: locationGranted,
      getCurrentPosition: rejects('OS-PLUG-GLOC-0010'),
    },
    NativeSettings: { openAndroid: () => ({ status: true }) },
    ScreenOrientation: { lock: done },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }: { prefixedKey: string }) => ({
        data: secrets.get(prefixedKey) ?? null,
      }),
      internalSetItem: ({ prefixedKey, data }: { prefixedKey: string; data: string }) =>
        void secrets.set(prefixedKey, data),
      // Map.delete tells whether the key was there, so removing an unknown key answers `success:
      // false`.
      internalRemoveItem: ({ prefixedKey }: { prefixedKey: string }) => ({
        success: secrets.delete(prefixedKey),
      }),
    },
    SplashScreen: { hide: done },
  } satisfies Plugins
}
