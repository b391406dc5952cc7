import { readonly, ref } from 'vue'
import { toast } from '@/platform/overlays'

export const busyNotice = '正在提交，请稍候'

/**
 * Guards a control that writes: from the tap until the work has ended, however it ends, a further
 * tap only says so.
 */
export function useBusy() {
  const busy = ref(false)

  async function run(work: () => Promise<unknown>): Promise<void> {
    if (busy.value) return toast(busyNotice)
    busy.value = true
    try {
      await work()
    } finally {
      busy.value = false
    }
  }

  return { busy: readonly(busy), run }
}
