import 'vant/lib/index.css'
import './theme.css'
import { createApp, watch } from 'vue'
import App from './App.vue'
import { $cache } from './core/cache'
import { homePath, startAnew } from './core/session'
import { isUserReplaced } from './core/session/user'
import './data/stores'
import { loadPage, prefetchPages } from './pageLoader'
import { pages, tabs } from './pages'
import EntryPage from './pages/module/main.vue'
import { onCodeFailure } from './platform/code'
import { tellCodeFailure } from './platform/code/reload'
import { startControlKeys } from './platform/controlKeys'
import './platform/keyboard'
import { markMissingPictures } from './platform/missingPictures'
import { guardHeldInput } from './platform/pages/heldInput'
import { startLayerKeys } from './platform/pages/layerKeys'
import { front, startPages } from './platform/pages/stack'
import { shell } from './platform/shell'
import { guardTaps } from './platform/taps'
import { followTouches } from './platform/touches'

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
  // Another browser tab has changed the cache.
  addEventListener('storage', () => isUserReplaced() && void startAnew())
  startControlKeys()
  startLayerKeys()
  guardTaps()
  guardHeldInput()
  markMissingPictures()
  // Also for iOS, which applies `:active` only where something listens to touches.
  followTouches()
  createApp(App).mount('#app')

  // A signed-in user will open an order next, or another tab: their code is fetched while the list
  // is being read.
  const next = ['pages/module/workorder/detail', ...tabs.map(({ path }) => path)]
  watch(
    () => front.value && Boolean($cache.get('token')),
    (signedIn) => signedIn && setTimeout(prefetchPages, 2000, next),
    { immediate: true },
  )
}
