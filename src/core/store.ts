import { reactive } from 'vue'
import { $bus } from './bus'

const defaults = () => ({
  /** Counts the changes to work orders. A list that was loaded at a lower count is outdated. */
  isWrokerGenXiin: 0,
  /** The home tab, not the work-order tab, was shown last. */
  isTiaoHome: false,
  /** The text of the last chat frame, in a new object each time, so that watchers see repeats. */
  jieShouInfo: null as { data: string } | null,
  is_open_socket: false,
  /** The tab to show when a page comes back. */
  tabIndex: undefined as number | undefined,
})

/** An area adds its keys in `data/<area>/store.ts`, as `data/incident/store.ts` does. */
export interface Store extends ReturnType<typeof defaults> {}

/** State that pages share while the app runs. It is not persisted. */
export const $store = reactive(defaults()) as Store

/** Makes each work-order list reload: now if it is in front, else when it shows again. */
export function markOrderListsStale(): void {
  $store.isWrokerGenXiin++
}

const allDefaults: (() => Partial<Store>)[] = [defaults]

/** Sets an area's defaults. */
export function addToStore(defaultsOfArea: () => Partial<Store>): void {
  Object.assign($store, defaultsOfArea())
  allDefaults.push(defaultsOfArea)
}

$bus.on('userGone', () => {
  // The socket's state is left alone; all other values belong to the user and are reset.
  const { is_open_socket } = $store
  Object.assign($store, ...allDefaults.map((make) => make()), { is_open_socket })
})
