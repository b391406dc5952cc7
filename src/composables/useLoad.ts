import { onUnmounted, ref, shallowRef } from 'vue'
import { latest } from '@/core/latest'

/**
 * What a page shows of the server: `load` gives the value, or nothing when it failed.
 * The first load decides between shape, content and "加载失败"; a failed reload leaves everything
 * as it was. Of overlapping loads only the newest counts.
 */
export function useLoad<Value>(load: () => Promise<Value | undefined>) {
  const value = shallowRef<Value>()
  const state = ref<'loading' | 'done' | 'failed'>('loading')
  const ask = latest()
  onUnmounted(ask)

  async function reload(): Promise<void> {
    const isLatest = ask()
    if (state.value === 'failed') state.value = 'loading'
    const loaded = await load()
    if (!isLatest()) return
    if (loaded !== undefined) {
      value.value = loaded
      state.value = 'done'
    } else if (state.value !== 'done') {
      state.value = 'failed'
    }
  }

  return { value, state, reload }
}
