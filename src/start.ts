import 'vant/lib/index.css'
import './theme.css'
import { createApp, watch } from 'vue'
import App from './App.vue'
import { $cache } from './core/cache'
import { homePath } from './core/session'
import './data/stores'
import { loadPage, prefetchPage } from './pageLoader'
import { pages, tabs } from './pages'
import EntryPage from './pages/module/main.vue'
import { onCodeFailure } from './platform/code'
import { tellCodeFailure } from './platform/code/reload'
import './platform/keyboard'
import { markMissingPictures } from './platform/missingPictures'
import { startLayerKeys } from './platform/pages/layerKeys'
import { front, startPages } from './platform/pages/stack'
import { shell } from './platform/shell'

const first = 'pages/module/main'

export function start(): void {
  onCodeFailure(tellCodeFailure)
  startPages({
    pages,
    tabs,
    load: async (path) => (path === first ? EntryPage : loadPage(path)),
    first,
    home: homePath,
    quit: () => void shell().then((phone) => phone.toBackground()),
  })
  startLayerKeys()
  markMissingPictures()
  // iOS applies `:active` only where something listens to touches.
  document.addEventListener('touchstart', () => undefined, { passive: true })
  createApp(App).mount('#app')

  // A signed-in user will open an order next: its page is fetched while the list is being read.
  watch(
    () => front.value && Boolean($cache.get('token')),
    (signedIn) => signedIn && setTimeout(prefetchPage, 2000, 'pages/module/workorder/detail'),
    { immediate: true },
  )
}
