import 'vant/lib/index.css'
import './theme.css'
import { createApp, type Component } from 'vue'
import App from './App.vue'
import { $cache } from './core/cache'
import { homePath } from './core/session'
import './data/stores'
import { pages, tabs } from './pages'
import './platform/keyboard'
import { startPages } from './platform/pages/stack'
import { shell } from './platform/shell'
import { takeAuthorization } from './platform/visit'

const files = import.meta.glob<{ default: Component }>(['./pages/**/*.vue', '!**/ui/**'])

function load(path: string) {
  const file = files[`./${path}.vue`]
  return file && (async () => (await file()).default)
}

takeAuthorization()
startPages({
  pages,
  tabs,
  load,
  first: 'pages/module/main',
  home: homePath,
  quit: () => void shell().then((phone) => phone.toBackground()),
})

createApp(App).mount('#app')

// Whoever is signed in will open an order next: its page is fetched while he reads the list.
if ($cache.get('token')) {
  const fetchOrder = load('pages/module/workorder/detail')
  setTimeout(() => void fetchOrder?.().catch(() => undefined), 2000)
}
