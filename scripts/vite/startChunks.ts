import type { Plugin } from 'vite'

/**
 * The start-up modules and their imports, bundled into one file per group instead of dozens. A
 * module that several groups import goes into the first.
 */
const chunks = {
  early: /\/(src\/early|preloadHelper)\.ts$/,
  // The shell, and what nearly every page uses.
  app: /\/(src\/(start|composables\/use(Load|Busy)|platform\/windowHeight)\.ts|vant\/es\/(button|field)\/index\.mjs)$/,
  signIn: /\/src\/pages\/module\/login\/login\.vue$/,
  home: /\/src\/pages\/tabBar\/home\/home\.vue$/,
}

/** Bundles the start-up code, and runs `early.ts` as soon as it has arrived. */
export function startChunks(): Plugin {
  const groups = Object.entries(chunks).map(([name, test], index) => ({
    name,
    test,
    priority: Object.keys(chunks).length - index,
  }))
  return {
    name: 'start-chunks',
    // Some tests build a component or a module into a single file.
    apply: ({ build }, { command }) =>
      command === 'build' && !build?.lib && build?.cssCodeSplit !== false,
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups } } } } }),
    transformIndexHtml(_html, { bundle = {} }) {
      const early = Object.values(bundle).find(({ name }) => name === 'early')
      if (!early) throw new Error('early.ts has no chunk of its own')
      const attrs = { type: 'module', async: true, crossorigin: true, src: `./${early.fileName}` }
      // After the stylesheet, so that the styles of every page come after the theme, and before the
      // inline script, which makes the parser wait for that stylesheet.
      return [{ tag: 'script', attrs, injectTo: 'body-prepend' }]
    },
  }
}
