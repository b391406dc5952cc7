import 'vant/lib/index.css'
import './theme.css'
import { createApp, type Component } from 'vue'
import App from './App.vue'
import { homePath } from './core/session'
import { pages, tabs } from './pages'
import { startPages } from './platform/pages/stack'
import { shell } from './platform/shell'
import { takeAuthorization } from './platform/visit'

const files = import.meta.glob<{ default: Component }>(['./pages/**/*.vue', '!**/ui/**'])

takeAuthorization()
startPages({
  pages,
  tabs,
  load: (path) => {
    const file = files[`./${path}.vue`]
    return file && (async () => (await file()).default)
  },
  first: 'pages/module/main',
  home: homePath,
  quit: () => void shell().then((phone) => phone.toBackground()),
})

createApp(App).mount('#app')
