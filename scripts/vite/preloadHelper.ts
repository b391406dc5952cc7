import type { Plugin } from 'vite'

/** Replaces the function in which Vite wraps every `import()` with the app's own. */
export function preloadHelper(): Plugin {
  return {
    name: 'preload-helper',
    apply: 'build',
    enforce: 'pre',
    config: () => ({
      build: {
        modulePreload: {
          // Vite doesn't list a file that has no imports, but the helper must know every file.
          resolveDependencies: (file, files, { hostType }) =>
            hostType === 'js' && !files.length ? [file] : files,
        },
      },
    }),
    resolveId: {
      filter: { id: /vite\/preload-helper\.js$/ },
      handler() {
        return this.resolve('/src/platform/code/preloadHelper.ts')
      },
    },
  }
}
