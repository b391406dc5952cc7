import { computed, shallowReactive } from 'vue'
import { hold, holdsOn } from '../pages/holds'
import { addLayer, front } from '../pages/stack'

/** Toasts, modals and action sheets belong to the app; the loading indicator to the page that waits. */

export interface ModalOptions {
  content: string
  title?: string
  /** For texts that are lists or longer than a sentence. */
  contentAlign?: 'left'
  confirm?: string
  /** With no cancel button the modal counts as confirmed however it is closed. */
  cancel?: string | false
}

interface Open {
  key: number
  /** Closes it as "back" does. */
  dismiss: () => void
}

export interface OpenModal extends ModalOptions, Open {
  answer: (confirmed: boolean) => void
}

export interface OpenSheet extends Open {
  items: readonly string[]
  answer: (index?: number) => void
}

export const toasts = shallowReactive<{ text?: string }>({})
export const modals = shallowReactive<OpenModal[]>([])
export const sheets = shallowReactive<OpenSheet[]>([])
export const loadingText = computed(() =>
  holdsOn(front.value)
    .flatMap(({ text }) => text ?? [])
    .at(-1),
)

let toastTimer: ReturnType<typeof setTimeout> | undefined

/** By default it stays as long as its text takes to read, from two to three seconds. */
export function toast(
  text: string,
  duration = Math.min(Math.max(2000, text.length * 120), 3000),
): void {
  clearTimeout(toastTimer)
  toasts.text = text
  toastTimer = setTimeout(() => (toasts.text = undefined), duration)
}

/** Shows a question or a notice. Modals are queued and shown one at a time. */
export function modal(options: ModalOptions): Promise<boolean> {
  return open(
    modals,
    (answer: (confirmed: boolean) => void, base) => ({ ...options, ...base, answer }),
    options.cancel === false,
  )
}

/** Shows an action sheet. Resolves to the chosen index, or to `undefined` when cancelled. */
export function actionSheet(items: readonly string[]): Promise<number | undefined> {
  return open(
    sheets,
    (answer: (index?: number) => void, base) => ({ ...base, items, answer }),
    undefined,
  )
}

/**
 * Shows the loading indicator until the work succeeds or fails. Meanwhile the page in front takes no
 * input, but can be left. `waitFor` is for a tap that waits for a read.
 */
export async function withLoading<T>(text: string, work: () => Promise<T>): Promise<T> {
  if (isUnawaited) return work()
  const { release } = hold(front.value, { text })
  try {
    return await work()
  } finally {
    release()
  }
}

let isUnawaited = false

/** Starts work that the user hasn't asked for, and which must not keep him waiting. */
export function startUnawaited(work: () => void): void {
  isUnawaited = true
  try {
    work()
  } finally {
    isUnawaited = false
  }
}

/** Milliseconds that a tap waits for a load. */
const patience = 10_000

/**
 * The result of a load that a tap waits for, or nothing if that takes too long, which the user is
 * told. Only for a load that the next tap joins: any other answer would be thrown away.
 */
export async function soon<T>(read: Promise<T>): Promise<T | undefined> {
  const page = front.value
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<undefined>((resolve) => {
    timer = setTimeout(() => {
      if (front.value === page) toast('加载失败')
      resolve(undefined)
    }, patience)
  })
  return Promise.race([read, late]).finally(() => clearTimeout(timer))
}

/**
 * Waits for a read behind the loading indicator, as long as the request takes. There is no result for
 * a user who has gone on.
 */
export async function waitFor<T>(read: () => Promise<T>): Promise<T | undefined> {
  const { isLeft, release } = hold(front.value, { text: '加载中...' })
  try {
    const value = await read()
    return isLeft() ? undefined : value
  } finally {
    release()
  }
}

let keys = 0
/** A queue registers as one layer, which represents its visible entry. */
const layerRemovers = new Map<Open[], () => void>()

export const panelId = (item?: Open): string => `overlay-${item?.key}`

function open<Item extends Open, Answer>(
  list: Item[],
  make: (answer: (value: Answer) => void, base: Open) => Item,
  closed: Answer,
): Promise<Answer> {
  return new Promise((resolve) => {
    const answer = (value: Answer) => {
      if (!list.includes(item)) return
      list.splice(list.indexOf(item), 1)
      if (!list.length) layerRemovers.get(list)?.()
      resolve(value)
    }
    const item = make(answer, { key: ++keys, dismiss: () => answer(closed) })
    if (list.push(item) > 1) return
    const layer = { close: () => list[0]?.dismiss(), panel: () => `#${panelId(list[0])}` }
    layerRemovers.set(list, addLayer(layer))
  })
}
