import type { Component } from 'vue'

/** The file of every page. The list grows with the app, so it is not part of the start-up code. */
export const pageFiles = import.meta.glob<{ default: Component }>([
  './pages/**/*.vue',
  '!**/ui/**',
  '!./pages/module/main.vue',
])
