import { beforeEach, expect, test } from 'vitest'
import { effectScope, ref, shallowRef, triggerRef } from 'vue'
import { $bus } from '@/core/bus'
import { useDraft, writeOfDraft, type DraftOptions } from './useDraft'

const blank = { title: '', amount: 0, region: { city: '' }, files: [] as { id: number }[] }
const stored = {
  title: 'stored',
  amount: 80,
  region: { city: '上海' },
  files: [{ id: 1 }, { id: 2 }],
}
type Form = typeof blank

/** Opens a page whose record arrives with `load`. */
function openForm(options: DraftOptions<Form> = {}) {
  const scope = effectScope()
  const [key, base] = [ref<string | undefined>('task 1'), ref(blank)]
  const form = scope.run(() => useDraft(key, base, { lists: ['files'], ...options }))!
  return { ...form, key, load: (form: Form) => (base.value = form), leave: () => scope.stop() }
}

beforeEach(() => $bus.emit('userGone'))

test('after an expired login only the changed fields return, on top of the current server values', () => {
  const before = openForm()
  before.load(stored)
  before.draft.title = ''
  before.draft.region.city = '苏州'
  before.draft.files.splice(0, 1, { id: 7 })
  $bus.emit('signedOut')
  before.leave()
  expect(stored.region.city).toBe('上海')

  const after = openForm()
  after.draft.files.push({ id: 8 })
  after.load({ ...stored, amount: 960, files: [{ id: 1 }, { id: 2 }, { id: 3 }] })
  expect(after.draft).toEqual({
    title: '',
    amount: 960,
    region: { city: '苏州' },
    files: [{ id: 2 }, { id: 3 }, { id: 7 }, { id: 8 }],
  })
  after.leave()
  expect(openForm().draft).toEqual(blank)
})

test('a field that was changed back, or dropped, follows the server again', () => {
  const { draft, drop, load } = openForm()
  load(stored)
  Object.assign(draft, { title: 'typed', amount: 5, region: { city: '苏州' } })
  draft.amount = 80
  drop('title')
  load({ ...stored, title: 'newer', amount: 90 })
  expect(draft).toMatchObject({ title: 'newer', amount: 90, region: { city: '苏州' } })
})

test.each<[string, DraftOptions<Form>, () => void, string]>([
  ['end with their page', {}, () => undefined, ''],
  ['of a step outlive their page', { outlivesPage: true }, () => undefined, 'typed'],
  ['never reach the next user', { outlivesPage: true }, () => $bus.emit('userGone'), ''],
])('unsent changes %s', (_rule, options, meanwhile, title) => {
  const first = openForm(options)
  first.draft.title = 'typed'
  first.leave()
  meanwhile()
  expect(openForm(options).draft.title).toBe(title)
})

test('a closing sheet keeps its values, and opens blank for the same or another record', () => {
  const { draft, key } = openForm()
  for (const next of ['task 1', 'task 2']) {
    draft.title = 'typed'
    key.value = undefined
    expect(draft.title).toBe('typed')
    key.value = next
    expect(draft.title).toBe('')
  }
})

test('a form that changes its record without closing keeps what was typed for each', () => {
  const { draft, key } = openForm()
  draft.title = 'first'
  key.value = 'task 2'
  expect(draft.title).toBe('')
  key.value = 'task 1'
  expect(draft.title).toBe('first')
})

test('two open pages with the same form have a draft each', () => {
  const below = openForm()
  below.load(stored)
  const above = openForm()
  above.load(stored)
  above.draft.title = 'abandoned'
  expect(below.draft.title).toBe('stored')
  above.leave()
  const again = openForm()
  again.load(stored)
  expect(again.draft.title).toBe('stored')
})

test('after an accepted write every form of the record shows it until it has loaded again', async () => {
  const [below, above, blank] = [openForm(), openForm(), openForm()]
  for (const form of [below, above]) form.load(stored)
  above.draft.amount = 260
  await writeOfDraft(above.draft)?.accept(async () => expect(above.draft.amount).toBe(260))
  // The order that the key names has reloaded, but not yet the form.
  triggerRef(below.key)
  expect([below, above].map(({ draft }) => draft.amount)).toEqual([260, 260])

  above.draft.title = 'next'
  above.load({ ...stored, amount: 255 })
  expect(above.draft).toMatchObject({ title: 'next', amount: 255 })
  blank.leave()
})

test('a form that is left and opened again after its write shows the next one as well', async () => {
  const options: DraftOptions<Form> = { outlivesPage: true }
  for (const title of ['first', 'second']) {
    const { draft, load, leave } = openForm(options)
    load(stored)
    draft.title = title
    await writeOfDraft(draft)?.accept(async () => {})
    expect(draft.title).toBe(title)
    leave()
  }
})

test('a blank form is blank again after its write, and a part of a form ends alone', async () => {
  const scope = effectScope()
  const note = scope.run(() => useDraft('new note', { text: '', place: '' }))!
  Object.assign(note.draft, { text: 'typed', place: 'Shanghai' })
  await writeOfDraft(note.part('text'))?.accept(async () => {})
  expect(note.draft).toEqual({ text: '', place: 'Shanghai' })
  scope.stop()
})

test('a loaded form is read a few times in all, not once for each of its fields', () => {
  let reads = 0
  class Probe {
    constructor() {
      Object.defineProperty(this, 'value', { enumerable: true, get: () => reads++ })
    }
  }
  const base = shallowRef<Record<string, unknown>>({})
  const scope = effectScope()
  scope.run(() => useDraft('paper', base))
  const answers = Array.from({ length: 100 }, (_, id) => [`question ${id}`, id])
  base.value = { probe: new Probe(), ...Object.fromEntries(answers) }
  expect(reads).toBeLessThan(10)
  scope.stop()
})
