import type { Component } from 'vue'

type Listing = typeof import('./pageFiles')

/** The pages of a usual start, which don't wait for the list of all files. */
const startFiles: Listing['pageFiles'] = {
  './pages/module/login/login.vue': () => import('./pages/module/login/login.vue'),
  './pages/tabBar/home/home.vue': () => import('./pages/tabBar/home/home.vue'),
}

let listing: Listing | undefined

async function fetchListing(): Promise<Listing> {
  try {
    return await import('./pageFiles')
  } catch (error) {
    // Chromium remembers a failed import until the next reload, which would lock every page. Its
    // message names the file, and with a new query that is fetched again.
    const [address] = /https?:\S+\/pageFiles\S+/.exec(String(error)) ?? []
    if (!address) throw error
    return (await import(/* @vite-ignore */ `${address}?${Date.now()}`)) as Listing
  }
}

export async function loadPage(path: string): Promise<Component> {
  const name = `./${path}.vue`
  const file = startFiles[name] ?? (listing ??= await fetchListing()).pageFiles[name]
  if (!file) throw new Error(`No page file: ${name}`)
  return (await file()).default
}

/** Loads a page ahead of its use. A failure is shown only when the page is opened. */
export function prefetchPage(path: string): void {
  loadPage(path).catch(() => undefined)
}
