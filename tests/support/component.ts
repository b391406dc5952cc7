/*
 * Builds a small app around one component, in memory, and runs it in an otherwise empty page. The
 * props lie in window.given, which the generated code makes reactive: a test can change them
 * there, and the component's v-model updates are written back to the same object.
 */
import type { Page } from '@playwright/test'
import { build, type Rolldown } from 'vite'

declare global {
  interface Window {
    /** The props of the component under test. Its v-models write here. */
    given: Record<string, unknown>
  }
}

/** An app whose only page is the component under test. */
const appAround = (part: string) => `
  import { createApp, h, reactive } from 'vue'
  import 'vant/lib/index.css'
  import '@/theme.css'
  import '@/data/stores'
  import Part from '@/${part}'
  import PageHost from '@/platform/pages/PageHost.vue'
  import { startPages } from '@/platform/pages/stack'
  import { guardTaps } from '@/platform/taps'

  const given = (window.given = reactive(window.given))
  const models = Object.keys(given).map((name) => [
    'onUpdate:' + name,
    (value) => (given[name] = value),
  ])
  const page = { render: () => h(Part, { ...given, ...Object.fromEntries(models) }) }
  startPages({
    pages: { part: {} },
    tabs: [],
    load: async () => page,
    first: 'part',
    home: () => 'part',
    quit: () => undefined,
  })
  guardTaps()
  createApp(PageHost, { appName: '' }).mount('#app')`

/** Shows a component of `src/` by itself: for what no screen shows yet, or not in such a state. */
export async function showComponent(page: Page, part: string, given: Record<string, unknown>) {
  const entry = `/${part}.ts`
  const { output } = (await build({
    envDir: false,
    logLevel: 'warn',
    plugins: [
      {
        name: 'part',
        // The entry exists in no folder. The plugin claims its name here and supplies the
        // generated source below.
        resolveId: (id) => (id === entry ? id : undefined),
        load: (id) => (id === entry ? appAround(part) : undefined),
      },
    ],
    build: {
      write: false,
      cssCodeSplit: false,
      rolldownOptions: {
        input: entry,
        output: { format: 'iife', codeSplitting: false },
        transform: { define: { 'import.meta': '{}' } },
      },
    },
  })) as Rolldown.RolldownOutput

  const body =
    '<!doctype html><meta name="viewport" content="width=device-width"><div id="app"></div>'
  // The empty page is answered under the app's own address, so the component runs with that
  // origin.
  await page.route('**/part', (route) => route.fulfill({ contentType: 'text/html', body }))
  await page.goto('/part')
  // Must come before the scripts, which read the props as they start. Names missing here get no
  // v-model handler, since the keys are listed just once.
  await page.evaluate((given) => (window.given = given), given)
  for (const file of output) {
    if (file.type === 'asset') await page.addStyleTag({ content: String(file.source) })
    else await page.addScriptTag({ content: file.code })
  }
}
