import {
  getCurrentInstance,
  onScopeDispose,
  provide,
  reactive,
  shallowReactive,
  shallowRef,
  toValue,
  watch,
  type InjectionKey,
  type MaybeRefOrGetter,
} from 'vue'
import { $bus } from '@/core/bus'
import { copyOf, isSame } from '@/core/values/plain'
import { reportUnsentWork } from '@/platform/unsent'

type Fields = Record<string, unknown>

/** The user's change to one field: a new value, or additions to and removals from a list. */
type Edit = { value: unknown } | { added: unknown[]; removed: string[] }

/** The unsent input under one key. */
interface Entry {
  readonly key: string
  /** By field. Replaced as a whole, so that every form with this key follows. */
  edits: Readonly<Record<string, Edit>>
  /** The number of open forms that show it. */
  holders: number
  /** Kept even though no open form shows it. */
  isKept: boolean
  isSending: boolean
  /** An earlier attempt to send it may have created a record. */
  maybeStored: boolean
  /** Forgets the changes that the server has accepted. */
  forgetAccepted?: () => void
}

const entries = new Map<string, Entry>()
reportUnsentWork(() => [...entries.values()].some(({ edits }) => Object.keys(edits).length > 0))
$bus.on('userGone', () => entries.clear())
// An expired login closes every page; what was open then is offered again after the sign-in.
$bus.on('signedOut', () => entries.forEach((entry) => entry.holders && (entry.isKept = true)))

export interface DraftOptions<Form> {
  /**
   * The fields that are lists of files or ticks. They are kept as additions and removals, by each
   * item's `id`, or by the item itself where it is a text or a number.
   */
  lists?: readonly (keyof Form)[] | ((field: string) => boolean)
  /** Only for a form that belongs to one step of one order, and shows all that it keeps. */
  outlivesPage?: true
}

/** A draft's part in a write; only `useSave` uses it. */
export interface DraftWrite {
  readonly status: Pick<Entry, 'isSending' | 'maybeStored'>
  /**
   * Ends the changes that were there at the tap, but not later ones. The form keeps showing them
   * during `finish`, so that it doesn't go blank before it has closed or has the stored values.
   */
  accept: (finish: () => Promise<void>) => Promise<void>
}

/** The draft key of the nearest form. Its uploaders keep interrupted files under this key. */
export const draftKeyKey: InjectionKey<MaybeRefOrGetter<string | undefined>> = Symbol('draft key')

const writes = new WeakMap<object, () => DraftWrite | undefined>()
export const writeOfDraft = (draft: object) => writes.get(draft)?.()

/**
 * A form's values: `base`, with the user's changes over it. Only the top-level fields that differ
 * from `base` are kept; the others follow `base`, also when it loads later. So server values enter
 * through `base` alone, and values that belong together (a region, a person) are one field.
 *
 * `key` names the record and its step. The changes end with the component, or when the key changes
 * (a closed sheet has none), unless the login has expired or their write is under way. `useSave`
 * ends them when the server has accepted them; `drop` does so for a cancel button.
 */
export function useDraft<Form extends object>(
  key: MaybeRefOrGetter<string | undefined>,
  base: MaybeRefOrGetter<Form>,
  { lists = [], outlivesPage }: DraftOptions<NoInfer<Form>> = {},
) {
  const isList = (field: string) =>
    typeof lists === 'function' ? lists(field) : lists.includes(field as keyof Form)
  const draft = reactive<Fields>({})
  const entry = shallowRef<Entry>()
  let stored = copyOf(toValue(base)) as Fields
  /** The draft as it was last seen, to tell which fields the user has changed. */
  let seen: Fields = {}
  let isUpdating = false

  function show(): void {
    const values = applyEdits(stored, entry.value?.edits ?? {})
    isUpdating = true
    for (const field of Object.keys({ ...seen, ...values })) {
      const value = values[field]
      if (!(field in values)) delete draft[field]
      else if (!(field in draft) || !isSame(draft[field], value)) draft[field] = copyOf(value)
    }
    seen = copyOf(draft)
    isUpdating = false
  }

  function noteChanges(): void {
    const held = entry.value
    if (isUpdating || !held) return
    const now = copyOf(draft)
    const edits = { ...held.edits }
    for (const field of Object.keys({ ...seen, ...now })) {
      if (isSame(seen[field], now[field])) continue
      // A write under way is about to change `base`, so a return to the old value is a change too.
      const edit = isList(field)
        ? listEdit(stored[field], now[field], edits[field], held.isSending)
        : (held.isSending || !isSame(stored[field], now[field])) && { value: now[field] }
      if (edit) edits[field] = edit
      else delete edits[field]
    }
    seen = now
    isUpdating = true
    held.edits = edits
    isUpdating = false
  }

  function release(): void {
    const held = entry.value
    entry.value = undefined
    if (!held || --held.holders) return
    if (outlivesPage || held.isSending) held.isKept = true
    if (held.isKept) return
    // Drop the input but keep the flag, so that the next attempt still warns of a duplicate.
    if (held.maybeStored) held.edits = {}
    else if (entries.get(held.key) === held) entries.delete(held.key)
  }

  show()
  // Without a key the form keeps its last values, so that a closing sheet doesn't go blank.
  watch(
    [() => toValue(key), () => copyOf(toValue(base)) as Fields],
    ([name, loaded]) => {
      stored = loaded
      if (name !== entry.value?.key) {
        release()
        if (name !== undefined) entry.value = hold(name)
      }
      if (entry.value) show()
    },
    { flush: 'sync', immediate: true },
  )
  watch(
    () => entry.value?.edits,
    (edits) => edits && !isUpdating && show(),
    { flush: 'sync' },
  )
  watch(draft, noteChanges, { flush: 'sync' })
  onScopeDispose(release)
  if (getCurrentInstance()) provide(draftKeyKey, key)

  function beginWrite(): DraftWrite | undefined {
    const held = entry.value
    if (!held) return undefined
    const sent = held.edits
    const forgetSent = () => keepEdits(held, (field) => held.edits[field] !== sent[field])
    return {
      status: held,
      accept(finish) {
        held.forgetAccepted = forgetSent
        return finish().finally(forgetSent)
      },
    }
  }
  writes.set(draft, beginWrite)

  return {
    draft: draft as Form,
    /** Takes back the changes to the given fields, or to all. */
    drop(...fields: (keyof Form & string)[]): void {
      const named: string[] = fields
      if (entry.value) keepEdits(entry.value, (field) => named.length > 0 && !named.includes(field))
    },
    /**
     * The `input` of a write that waits for `base` to reload: a getter for the changes as they are
     * now, over `base` as it is when called. A plain copy would send outdated values back.
     */
    snapshot(): () => Form {
      const [edits, write] = [entry.value?.edits ?? {}, beginWrite()]
      const values = () => copyOf(applyEdits(stored, edits)) as Form
      writes.set(values, () => write)
      return values
    },
  }
}

function hold(key: string): Entry {
  const entry: Entry =
    entries.get(key) ??
    shallowReactive({
      key,
      edits: {},
      holders: 0,
      isKept: false,
      isSending: false,
      maybeStored: false,
    })
  entries.set(key, entry)
  entry.forgetAccepted?.()
  entry.holders++
  entry.isKept = false
  return entry
}

function keepEdits(entry: Entry, keeps: (field: string) => boolean): void {
  entry.edits = Object.fromEntries(Object.entries(entry.edits).filter(([field]) => keeps(field)))
}

const itemsOf = (list: unknown): unknown[] => (Array.isArray(list) ? list : [])
const idOf = (item: unknown) => String(typeof item === 'object' ? (item as Fields).id : item)

function applyEdits(stored: Fields, edits: Entry['edits']): Fields {
  const values = { ...stored }
  for (const [field, edit] of Object.entries(edits)) values[field] = applyEdit(stored[field], edit)
  return values
}

function applyEdit(stored: unknown, edit: Edit): unknown {
  if ('value' in edit) return edit.value
  const replaced = [...edit.removed, ...edit.added.map(idOf)]
  return [...itemsOf(stored).filter((item) => !replaced.includes(idOf(item))), ...edit.added]
}

function listEdit(
  stored: unknown,
  shown: unknown,
  before: Edit | undefined,
  isSending: boolean,
): Edit | undefined {
  const [storedIds, shownIds] = [itemsOf(stored).map(idOf), itemsOf(shown).map(idOf)]
  const added = itemsOf(shown).filter((item) => !storedIds.includes(idOf(item)))
  const earlier = before && 'removed' in before ? before : { added: [], removed: [] }
  // Earlier removals stay, since the stored list may not have loaded yet.
  const known = new Set([
    ...storedIds,
    ...earlier.removed,
    ...(isSending ? earlier.added.map(idOf) : []),
  ])
  const removed = [...known].filter((id) => !shownIds.includes(id))
  return added.length || removed.length ? { added, removed } : undefined
}
