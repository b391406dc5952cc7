import type { Plugin } from 'vite'

/**
 * The modules of a start with all that they import, each as one file instead of dozens. A module
 * that several of them import goes with the first.
 */
const chunks = {
  // What `main.ts` runs while the rest is still arriving.
  early: /\/src\/(pageLoader|core\/signKey|platform\/pages\/address)\.ts$|vite\/preload-helper/,
  // The shell, and what nearly every page uses.
  app: /\/(src\/start\.ts|src\/composables\/use(Load|Busy)\.ts|vant\/es\/(button|field)\/index\.mjs)$/,
  signIn: /\/src\/pages\/module\/login\/login\.vue$/,
  home: /\/src\/pages\/tabBar\/home\/home\.vue$/,
}

/** Bundles the start-up code, and lets the HTML request `start.ts` before `main.ts` imports it. */
export function startChunks(): Plugin {
  const groups = Object.entries(chunks).map(([name, test], index) => ({
    name,
    test,
    priority: Object.keys(chunks).length - index,
  }))
  return {
    name: 'start-chunks',
    apply: ({ build }, { command }) => command === 'build' && build?.cssCodeSplit !== false,
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups } } } } }),
    transformIndexHtml(_html, { bundle = {} }) {
      const app = Object.values(bundle).find(
        (file) =>
          file.type === 'chunk' && file.moduleIds.some((id) => id.endsWith('/src/start.ts')),
      )
      if (app?.type !== 'chunk') throw new Error('No chunk contains start.ts')
      // A stylesheet link would hold back `main.ts` until the styles have arrived.
      const styles = [...(app.viteMetadata?.importedCss ?? [])]
      return [
        { rel: 'modulepreload', href: `./${app.fileName}` },
        ...styles.map((file) => ({ rel: 'preload', as: 'style', href: `./${file}` })),
      ].map((attrs) => ({ tag: 'link', attrs: { ...attrs, crossorigin: true }, injectTo: 'head' }))
    },
  }
}
