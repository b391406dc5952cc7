import { watch } from 'vue'
import { $store } from '@/core/store'
import { readFrame } from '@/data/chat/messages'
import type { ReceivedFrame } from '@/data/chat/records'

/** Runs for each chat message that arrives while the caller is alive. */
export function onFrame(run: (frame: ReceivedFrame) => void): void {
  watch(
    () => $store.jieShouInfo,
    (info) => {
      const frame = info && readFrame(info.data)
      if (frame) run(frame)
    },
    // A deferred watcher would see only the last of several frames.
    { flush: 'sync' },
  )
}

/** Runs when the socket opens: what was sent before that has to be loaded. */
export function onSocketOpen(run: () => unknown): void {
  watch(
    () => $store.is_open_socket,
    (isOpen) => isOpen && void run(),
  )
}
