import {
  computed,
  getCurrentInstance,
  isRef,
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
import { usePage } from '@/platform/pages'
import { reportUnsentWork } from '@/platform/unsent'

type Fields = Record<string, unknown>

/** The user's change to one field: a new value, or additions to and removals from a list. */
type Edit = { value: unknown } | { added: unknown[]; removed: string[] }

/** The unsent input of one page under one key. */
interface Entry {
  readonly key: string
  /** By field. Replaced as a whole, so that every form that shows it follows. */
  edits: Readonly<Record<string, Edit>>
  /** The forms that show it, or have shown it and may do so again for the same record. */
  readonly forms: Set<OpenForm>
  /** Another page may take it over. */
  isKept: boolean
  isSending: boolean
  /** An earlier attempt to send it, from any page, may have created a record. */
  maybeStored: boolean
  /** Forgets the changes that the server has accepted. */
  forgetAccepted?: () => void
}

interface OpenForm {
  /** The page that it belongs to. */
  readonly page: unknown
  /** The changes that the server has accepted replace the values that were loaded before. */
  store: (key: string, accepted: Entry['edits']) => void
}

const entries = new Set<Entry>()
/** The keys of the records that a lost answer may have created. */
const maybeStored = new Set<string>()
reportUnsentWork(() => [...entries].some(({ edits }) => Object.keys(edits).length > 0))
$bus.on('userGone', () => {
  entries.clear()
  maybeStored.clear()
})
// An expired login closes every page; what was open then is offered again after the sign-in.
$bus.on('signedOut', () => entries.forEach((entry) => entry.forms.size && (entry.isKept = true)))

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
   * Ends the changes that were there at the tap, but not later ones. A form over a loaded record
   * shows them until that has loaded again; a blank one becomes blank after `finish`, so that it
   * doesn't do so before it has closed.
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
 * through `base` alone, and values that belong together (a region, a person) are one field. A plain
 * object as `base` is a blank form.
 *
 * `key` names the record and its step. A sheet that opens afresh has none while it is closed. The
 * changes belong to one page, and end with the component or when the sheet closes, unless the login
 * has expired or their write is under way. `useSave` ends them when the server has accepted them;
 * `drop` does so for a cancel button.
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
  /** A new object only when `base` has changed. A new key alone doesn't outdate what was accepted. */
  const loaded = computed(() => copyOf(toValue(base)) as Fields)
  let stored = loaded.value
  /** The draft as it was last seen, to tell which fields the user has changed. */
  let seen: Fields = {}
  let isUpdating = false

  const form: OpenForm = {
    page: getCurrentInstance() ? usePage().key : Symbol(),
    store(key, accepted) {
      if (key !== entry.value?.key || (!isRef(base) && typeof base !== 'function')) return
      stored = applyEdits(stored, accepted)
      show()
    },
  }

  const inputs = watch(draft, noteChanges, { flush: 'sync' })

  function show(): void {
    const values = applyEdits(stored, entry.value?.edits ?? {})
    isUpdating = true
    // Otherwise each field that is set would have the whole draft read again.
    inputs.pause()
    for (const field of Object.keys({ ...seen, ...values })) {
      const value = values[field]
      if (!(field in values)) delete draft[field]
      else if (!(field in draft) || !isSame(draft[field], value)) draft[field] = copyOf(value)
    }
    seen = copyOf(draft)
    inputs.resume()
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
    entry.value = undefined
    for (const held of entries) {
      if (!held.forms.delete(form) || held.forms.size) continue
      if (outlivesPage || held.isSending) held.isKept = true
      if (!held.isKept) entries.delete(held)
    }
  }

  show()
  // Without a key the form keeps its last values, so that a closing sheet doesn't go blank.
  watch(
    [() => toValue(key), loaded],
    ([name, values]) => {
      stored = values
      if (name !== entry.value?.key) {
        if (name === undefined) release()
        else entry.value = hold(name, form, outlivesPage)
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
  onScopeDispose(release)
  if (getCurrentInstance()) provide(draftKeyKey, key)

  function beginWrite(fields?: readonly string[]): DraftWrite | undefined {
    const held = entry.value
    if (!held) return undefined
    const sent = Object.fromEntries(
      Object.entries(held.edits).filter(([field]) => !fields || fields.includes(field)),
    )
    const forgetSent = () => {
      keepEdits(held, (field) => held.edits[field] !== sent[field])
      if (!held.forms.size && !Object.keys(held.edits).length) entries.delete(held)
    }
    return {
      status: held,
      accept(finish) {
        for (const { key, forms } of entries) {
          for (const shown of forms) if (key === held.key) shown.store(key, sent)
        }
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
    /** The `draft` of a write that sends only these fields. */
    part(...fields: (keyof Form & string)[]): object {
      const part = {}
      writes.set(part, () => beginWrite(fields))
      return part
    },
  }
}

/** The page's own input under the key, or what another page has left or lets it share. */
function hold(key: string, form: OpenForm, isShared = false): Entry {
  const known = [...entries].filter((entry) => entry.key === key)
  const entry =
    known.find(({ forms }) => [...forms].some(({ page }) => page === form.page)) ??
    known.find(({ isSending }) => isSending) ??
    known.find(({ isKept }) => isKept || isShared) ??
    createEntry(key)
  entries.add(entry)
  entry.forms.add(form)
  entry.isKept = false
  entry.forgetAccepted?.()
  return entry
}

const createEntry = (key: string): Entry =>
  shallowReactive({
    key,
    edits: {},
    forms: new Set(),
    isKept: false,
    isSending: false,
    get maybeStored() {
      return maybeStored.has(key)
    },
    set maybeStored(isPossible) {
      if (isPossible) maybeStored.add(key)
      else maybeStored.delete(key)
    },
  })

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
