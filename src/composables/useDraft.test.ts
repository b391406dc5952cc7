import { beforeEach, expect, test } from 'vitest'
import { effectScope, ref } from 'vue'
import { $bus } from '@/core/bus'
import { useDraft, type DraftOptions } from './useDraft'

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

test('a closing sheet keeps its values, and opens reset for the same or another record', () => {
  const { draft, key } = openForm()
  for (const next of ['task 1', 'task 2']) {
    draft.title = 'typed'
    key.value = undefined
    expect(draft.title).toBe('typed')
    key.value = next
    expect(draft.title).toBe('')
  }
})
