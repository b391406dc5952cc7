// The build wraps every `import()` in this function instead of Vite's own; see
// scripts/vite/preloadHelper.ts.
//
// Many browsers remember a failed module until the next reload, and then fail every module that
// imports it. A failed `fetch` is not remembered. So all files are fetched into the HTTP cache
// first, and the module loader sees them only when they have arrived.
import { CodeError } from '.'
import { isPhoneApp } from '../system'

const TIME_LIMIT = 60_000

/** The files that are already loaded, starting with those of index.html. */
const loaded = new Set([...document.querySelectorAll('link')].map(({ href }) => href))
const stylesheets = new Map<string, Promise<unknown>>()

export async function __vitePreload<Module>(
  importModule: () => Promise<Module>,
  files: string[] = [],
  importer?: string,
): Promise<Module> {
  const urls = files.map((file) => new URL(file, importer).href).filter((url) => !loaded.has(url))
  // The phone app's files are local, so nothing needs prefetching.
  if (!isPhoneApp) await Promise.all(urls.map(fetchFile))
  await Promise.all(urls.map((url) => (url.endsWith('.css') ? addStyles(url) : addScript(url))))
  try {
    const module = await importModule()
    for (const url of urls) loaded.add(url)
    return module
  } catch (cause) {
    throw new CodeError(cause, true)
  }
}

/** The form that Vite uses for `import().then(callback)`. */
export const __vitePreloadThunk = (
  importModule: () => Promise<(() => unknown) | undefined>,
  files?: string[],
  importer?: string,
) => __vitePreload(importModule, files, importer).then((callback) => callback?.())

async function fetchFile(url: string): Promise<void> {
  const answer = await fetch(url, { signal: AbortSignal.timeout(TIME_LIMIT) })
  // For a missing file some servers send index.html, and object stores a 403.
  const isPage = answer.ok && Boolean(answer.headers.get('content-type')?.includes('html'))
  const isGone = isPage || [403, 404, 410].includes(answer.status)
  if (isGone || !answer.ok) throw new CodeError(`HTTP ${answer.status}, ${url}`, isGone)
  await answer.arrayBuffer()
}

const addLink = (rel: string, href: string) =>
  document.head.appendChild(
    Object.assign(document.createElement('link'), { rel, href, crossOrigin: '' }),
  )

/** Lets the browser read all modules at once, not one level of imports after another. */
async function addScript(url: string): Promise<void> {
  addLink('modulepreload', url)
}

function addStyles(url: string): Promise<unknown> {
  const added =
    stylesheets.get(url) ??
    new Promise((resolve, reject) => {
      const link = addLink('stylesheet', url)
      link.onload = resolve
      link.onerror = () => {
        link.remove()
        stylesheets.delete(url)
        reject(new CodeError(url))
      }
    })
  stylesheets.set(url, added)
  return added
}
