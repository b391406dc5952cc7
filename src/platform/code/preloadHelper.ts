// The build wraps every `import()` in this function instead of Vite's own; see
// scripts/vite/preloadHelper.ts.
//
// Many browsers remember a failed module until the next reload, and then fail every module that
// imports it. A failed `fetch` is not remembered. So all files are fetched into the HTTP cache
// first, and the module loader sees them only when they have arrived.
import { CodeError } from '.'
import { isPhoneApp } from '../system'

const TIME_LIMIT = 60_000

/** The files that index.html has loaded. */
const loaded = new Set([...document.querySelectorAll('link')].map(({ href }) => href))

/** Does the work once for each file, however many imports wait for it. A failure is forgotten. */
function oncePerFile(work: (url: string) => Promise<unknown>) {
  const started = new Map<string, Promise<unknown>>()
  return (url: string) => {
    const result = started.get(url) ?? work(url)
    started.set(url, result)
    result.catch(() => started.delete(url))
    return result
  }
}

export async function __vitePreload<Module>(
  importModule: () => Promise<Module>,
  files: string[] = [],
  importer?: string,
): Promise<Module> {
  const urls = files.map((file) => new URL(file, importer).href).filter((url) => !loaded.has(url))
  // The phone app's files are local, so nothing needs prefetching.
  if (!isPhoneApp) await Promise.all(urls.map(fetchFile))
  await Promise.all(urls.map(addFile))
  try {
    return await importModule()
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

const fetchFile = oncePerFile(async (url) => {
  const answer = await fetch(url, { signal: AbortSignal.timeout(TIME_LIMIT) })
  // For a missing file some servers send index.html, and object stores a 403.
  const isPage = answer.ok && Boolean(answer.headers.get('content-type')?.includes('html'))
  const isGone = isPage || [403, 404, 410].includes(answer.status)
  if (isGone || !answer.ok) throw new CodeError(`HTTP ${answer.status}, ${url}`, isGone)
  await answer.arrayBuffer()
})

const addFile = oncePerFile(async (href) => {
  // With `modulepreload` the browser reads all modules at once, not one level of imports at a time.
  const rel = href.endsWith('.css') ? 'stylesheet' : 'modulepreload'
  const link = Object.assign(document.createElement('link'), { rel, href, crossOrigin: '' })
  document.head.append(link)
  if (rel !== 'stylesheet') return
  await new Promise((resolve, reject) => {
    link.onload = resolve
    link.onerror = () => {
      link.remove()
      reject(new CodeError(href))
    }
  }).finally(() => (link.onload = link.onerror = null))
})
