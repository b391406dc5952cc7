import { reactive } from 'vue'
import { $bus } from './bus'

const defaults = () => ({
  /** The work-order lists must reload when they show again. */
  isWrokerGenXiin: true,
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

/** Makes the work-order lists reload when they show again. */
export function markOrderListsStale(): void {
  $store.isWrokerGenXiin = true
}

const userResets: (() => void)[] = []

/** Sets an area's defaults. The keys in `perUser` return to them when the user changes. */
export function addToStore<Part extends Partial<Store>>(
  defaultsOfArea: () => Part,
  { perUser = [] }: { perUser?: (keyof Part)[] } = {},
): void {
  Object.assign($store, defaultsOfArea())
  userResets.push(() => {
    const fresh = defaultsOfArea()
    for (const key of perUser) Object.assign($store, { [key]: fresh[key] })
  })
}

/** Resets the keys that belong to the signed-in user. */
export function forgetUser(): void {
  for (const reset of userResets) reset()
}

// An expired login keeps the user's data for the next sign-in, unless that is another user's.
$bus.on('userChanged', forgetUser)
