import { computed, reactive, ref, shallowReactive } from 'vue'
import { addLayer } from '../pages/stack'

/** Toasts, modals, action sheets and the loading indicator belong to the app, not to a page. */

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
const works = reactive<string[]>([])
export const loadingText = computed(() => works.at(-1))

let toastTimer: ReturnType<typeof setTimeout> | undefined

export function toast(text: string, duration = 2000): void {
  clearTimeout(toastTimer)
  toasts.text = text
  toastTimer = setTimeout(() => (toasts.text = undefined), duration)
}

/** Shows a question or a notice. Modals are queued and shown one at a time. */
export function modal(options: ModalOptions): Promise<boolean> {
  return open(
    modals,
    (answer: (confirmed: boolean) => void, key) => ({ ...options, answer, key }),
    options.cancel === false,
  )
}

/** Shows an action sheet. Resolves to the chosen index, or to `undefined` when cancelled. */
export function actionSheet(items: readonly string[]): Promise<number | undefined> {
  return open(
    sheets,
    (answer: (index?: number) => void, key) => ({ items, answer, key }),
    undefined,
  )
}

/** Shows the loading indicator until the work succeeds or fails. */
export async function withLoading<T>(text: string, work: () => Promise<T>): Promise<T> {
  works.push(text)
  try {
    return await work()
  } finally {
    works.splice(works.lastIndexOf(text), 1)
  }
}

/** Two taps within this many milliseconds count as a double tap. */
const doubleTapTime = 400
/** While above 0, a clear cover takes all taps. */
export const tapPauses = ref(0)

/**
 * Ignores the second tap of a double tap, wherever it lands: for a control that something else
 * replaces. `since` is the `performance.now()` of the first tap.
 */
export async function pauseTaps(since = performance.now()): Promise<void> {
  const remaining = since + doubleTapTime - performance.now()
  if (remaining <= 0) return
  tapPauses.value++
  await new Promise((resolve) => setTimeout(resolve, remaining))
  tapPauses.value--
}

let keys = 0

function open<Item extends Open, Answer>(
  list: Item[],
  make: (answer: (value: Answer) => void, key: number) => Item,
  closed: Answer,
): Promise<Answer> {
  return new Promise((resolve) => {
    const answer = (value: Answer) => {
      if (!list.includes(item)) return
      removeLayer()
      list.splice(list.indexOf(item), 1)
      resolve(value)
    }
    const item = make(answer, ++keys)
    const removeLayer = addLayer({ close: () => answer(closed) })
    list.push(item)
  })
}
