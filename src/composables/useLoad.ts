import { onScopeDispose, shallowReactive } from 'vue'
import { latest, newestRun } from '@/core/latest'
import { waitFor } from '@/platform/overlays'

export interface Load<Value> {
  data: Value | undefined
  state: 'loading' | 'done' | 'failed'
  /** Loads again and keeps the shown data meanwhile, also if it fails. Tells whether it worked. */
  reload: () => Promise<boolean>
  /** Drops the shown data first: for another selection, whose figures must not be the old ones. */
  reset: () => Promise<boolean>
  /** For a tap: waits for the running load, or starts one if the last failed or none has run. */
  current: () => Promise<boolean>
}

/**
 * Loads what a page shows, starting at once. The loader returns `undefined` when it has failed.
 * A `lazy` load waits for its first `reload`, as in `onShow(load.reload)`.
 * Of overlapping loads only the newest counts, and one that a write has outdated is repeated;
 * `repeats: false` is for a request that itself changes something, which only the page may repeat.
 * `LoadView` draws the result.
 */
export function useLoad<Value>(
  loader: () => Promise<Value | undefined>,
  { lazy = false, repeats = true } = {},
): Load<Value> {
  const ask = latest()
  onScopeDispose(ask)

  const loads = newestRun({ ages: !lazy })
  const reload = () => loads.add(run, repeats ? undefined : () => undefined)
  const load: Load<Value> = shallowReactive({
    data: undefined,
    state: 'loading',
    reload,
    reset,
    current: () => loads.current(reload),
  })

  async function run(): Promise<boolean> {
    const isLatest = ask()
    if (load.state === 'failed') load.state = 'loading'
    let loaded: Value | undefined
    try {
      loaded = await loader()
    } catch (error) {
      console.error(error)
    }
    if (!isLatest()) return false
    if (loaded !== undefined) Object.assign(load, { data: loaded, state: 'done' })
    else if (load.state !== 'done') load.state = 'failed'
    return loaded !== undefined
  }

  function reset(): Promise<boolean> {
    Object.assign(load, { data: undefined, state: 'loading' })
    return reload()
  }

  if (!lazy) void reload()
  return load
}

/**
 * The current data: it waits for a load under way, and asks again if the last one has failed.
 * Fits the `options` of a picker.
 */
export async function loadedData<Value>(load: Load<Value>): Promise<Value | undefined> {
  return (await load.current()) ? load.data : undefined
}

/**
 * For a control that acts on a loaded record or row: waits for a load under way, behind the loading
 * indicator. The action must start from the data that is there afterwards. `false` means that it
 * couldn't be loaded, which the user has been told, or that he has left the page.
 */
export const waitUntilCurrent = async (source: Pick<Load<unknown>, 'current'>): Promise<boolean> =>
  (await waitFor(source.current)) ?? false
