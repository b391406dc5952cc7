/*
 * Runs the scanning view as a separate Vue app on the page's body, and takes it away before the
 * promise settles.
 */
import { createApp } from 'vue'
import type { ScannerDevice } from '.'
import ScanView from './ScanView.vue'

export const webScanner: ScannerDevice = {
  scan: () =>
    new Promise((resolve, reject) => {
      const place = document.body.appendChild(document.createElement('div'))
      const close = () => {
        view.unmount()
        place.remove()
      }
      // `onDone` without a text resolves to `undefined`, which callers read as cancelled.
      const view = createApp(ScanView, {
        onDone: (text?: string) => {
          close()
          resolve(text)
        },
        onFailed: (error: Error) => {
          close()
          reject(error)
        },
      })
      view.mount(place)
    }),
}
