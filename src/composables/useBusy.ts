import { readonly, ref } from 'vue'

/**
 * Guards a control that writes: from the tap until the work has ended, however it ends, further
 * taps do nothing.
 */
export function useBusy() {
  const busy = ref(false)

  async function run(work: () => Promise<unknown>): Promise<void> {
    if (busy.value) return
    busy.value = true
    try {
      await work()
    } finally {
      busy.value = false
    }
  }

  return { busy: readonly(busy), run }
}
