import { onScopeDispose, shallowReactive } from 'vue'
import { latest } from '@/core/latest'

export interface Load<Value> {
  data: Value | undefined
  state: 'loading' | 'done' | 'failed'
  /** Loads again and keeps the shown data meanwhile, also if it fails. */
  reload: () => Promise<void>
  /** Drops the shown data first: for another selection, whose figures must not be the old ones. */
  reset: () => Promise<void>
}

/**
 * Loads what a page shows, starting at once. The loader returns `undefined` when it has failed.
 * A `lazy` load waits for its first `reload`, as in `onShow(load.reload)`.
 * Of overlapping loads only the newest counts. `LoadView` draws the result.
 */
export function useLoad<Value>(
  loader: () => Promise<Value | undefined>,
  { lazy = false } = {},
): Load<Value> {
  const load: Load<Value> = shallowReactive({ data: undefined, state: 'loading', reload, reset })
  const ask = latest()
  onScopeDispose(ask)

  async function reload(): Promise<void> {
    const isLatest = ask()
    if (load.state === 'failed') load.state = 'loading'
    let loaded: Value | undefined
    try {
      loaded = await loader()
    } catch (error) {
      console.error(error)
    }
    if (!isLatest()) return
    if (loaded !== undefined) Object.assign(load, { data: loaded, state: 'done' })
    else if (load.state !== 'done') load.state = 'failed'
  }

  function reset(): Promise<void> {
    Object.assign(load, { data: undefined, state: 'loading' })
    return reload()
  }

  if (!lazy) void reload()
  return load
}

/** The loaded data, asked for again if there is none yet. Fits the `options` of a picker. */
export async function loadedData<Value>(load: Load<Value>): Promise<Value | undefined> {
  if (load.data === undefined) await load.reload()
  return load.data
}
