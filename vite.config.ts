import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import { preloadHelper } from './scripts/vite/preloadHelper.ts'
import { splitApiPaths } from './scripts/vite/splitApiPaths.ts'
import { startChunks } from './scripts/vite/startChunks.ts'
import { iconFontFile, vantStyles } from './scripts/vite/vantStyles.ts'

export default defineConfig({
  // Relative, so that one build works at the root, in a folder and inside the phone's shell.
  base: './',
  plugins: [
    vue({ features: { optionsAPI: false } }),
    vantStyles(),
    iconFontFile(),
    preloadHelper(),
    splitApiPaths(),
    startChunks(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  build: {
    // The oldest supported web views; see scripts/oldBrowsers.mjs.
    target: ['chrome88', 'safari15.4', 'ios15.4'],
    // The chart library is one chunk, which only the pages with charts load.
    chunkSizeWarningLimit: 700,
    // This warning only says that the machine is busy.
    rolldownOptions: { checks: { bundlerTimings: false } },
  },
})
