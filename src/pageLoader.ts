import type { Component } from 'vue'
import type { pageFiles } from './pageFiles'

/** The pages of a usual start, which don't wait for the list of all files. */
const startFiles: typeof pageFiles = {
  './pages/module/login/login.vue': () => import('./pages/module/login/login.vue'),
  './pages/tabBar/home/home.vue': () => import('./pages/tabBar/home/home.vue'),
}

/** The page frame calls this through `useCode`. */
export async function loadPage(path: string): Promise<Component> {
  const name = `./${path}.vue`
  const file = startFiles[name] ?? (await import('./pageFiles')).pageFiles[name]
  if (!file) throw new Error(`No page file: ${name}`)
  return (await file()).default
}

/** Loads pages ahead of their use, one at a time. A failure is shown only when one is opened. */
export async function prefetchPages(paths: readonly string[]): Promise<void> {
  for (const path of paths) await loadPage(path).catch(() => undefined)
}
