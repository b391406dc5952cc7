import { expect, test } from 'vitest'
import { effectScope, ref } from 'vue'
import { $bus } from '@/core/bus'
import { copyOf, isSame } from '@/core/values/plain'
import { useDraft, writeOfDraft } from './useDraft'

interface Values {
  text: string
  files: number[]
}

/** What the user has changed and the server has not accepted. */
interface Input {
  text?: string
  added: number[]
  removed: number[]
}

const blank: Values = { text: '', files: [] }
const noInput = (): Input => ({ added: [], removed: [] })
const sorted = ({ text, files }: Values): Values => ({ text, files: [...files].sort() })
const valuesWith = ({ text, files }: Values, input: Input): Values =>
  sorted({
    text: input.text ?? text,
    files: [...new Set([...files, ...input.added])].filter((id) => !input.removed.includes(id)),
  })

const forms = {
  "a step's form on up to three pages": { outlivesPage: true, isLoaded: true, maxPages: 3 },
  "a page's form": { isLoaded: true, maxPages: 1 },
  'a blank sheet': { isLoaded: false, maxPages: 1 },
} as const

/**
 * Plays random events. After each of them, the page in front must show the record as it last heard
 * of it, with the user's input over it, and a write must send just that.
 */
async function play(form: keyof typeof forms, seed: number): Promise<void> {
  const { isLoaded, maxPages, ...options } = forms[form]
  let state = seed
  function below(limit: number): number {
    state = (Math.imul(state, 1103515245) + 12345) >>> 0
    return Math.floor((state / 2 ** 32) * limit)
  }

  let newest = 1
  let server: Values = { text: 'stored', files: [0, 1] }
  let input = noInput()
  const pages: ReturnType<typeof createPage>[] = []
  let closedSheet: (typeof pages)[0] | undefined
  /** Ends the write under way. */
  let answer: (() => Promise<void>) | undefined
  const played: string[] = []

  function createPage() {
    const scope = effectScope()
    const [key, base] = [ref<string | undefined>('record'), ref(blank)]
    const draft = scope.run(() =>
      useDraft(key, isLoaded ? base : blank, { lists: ['files'], ...options }),
    )!
    return { ...draft, key, base, known: blank, scope }
  }

  function check(): void {
    const page = pages.at(-1)
    const expected = page && valuesWith(page.known, input)
    // `expect` alone would take most of the time.
    if (page && !isSame(sorted(page.draft), expected)) {
      expect(sorted(page.draft), `${seed}: ${played.join(', ')}`).toEqual(expected)
    }
  }

  function load(): void {
    const page = pages.at(-1)
    if (page && isLoaded) page.base.value = page.known = copyOf(server)
  }

  function open(): void {
    if (pages.length === maxPages) return
    if (closedSheet) closedSheet.key.value = 'record'
    pages.push(closedSheet ?? createPage())
    load()
    check()
  }

  function leave(isKept = false): void {
    const page = pages.pop()
    if (!page) return
    if (isLoaded) page.scope.stop()
    else (closedSheet = page).key.value = undefined
    if (!isKept && !answer && !('outlivesPage' in options)) input = noInput()
    // The page below may have loaded before the server stored the write.
    if (answer) load()
  }

  function changeByOthers(): void {
    server = { text: `text ${newest++}`, files: [...server.files.slice(1), ++newest] }
  }

  function save({ snapshot }: (typeof pages)[0]): void {
    const values = snapshot()
    const sent = copyOf(input)
    if (below(2)) load()
    expect(sorted(values())).toEqual(valuesWith(pages.at(-1)!.known, sent))
    const { status, accept } = writeOfDraft(values)!
    status.isSending = true
    const isAccepted = below(3) > 0
    if (isAccepted) server = sorted(values())
    answer = async () => {
      answer = undefined
      status.isSending = false
      if (!isAccepted) return
      if (isLoaded) for (const page of pages) page.known = valuesWith(page.known, sent)
      input = { ...noInput(), text: input.text === sent.text ? undefined : input.text }
      await accept(async () => {
        if (below(2)) return leave()
        changeByOthers()
        open()
      })
    }
  }

  type Event = (page: (typeof pages)[0]) => unknown
  // During a write the form itself takes no input, but another page of the step does.
  const always: Record<string, Event> = {
    open,
    load,
    answer: () => answer?.(),
    leave: () => leave(),
    expireLogin() {
      $bus.emit('signedOut')
      while (pages.length) leave(true)
    },
    type({ draft }) {
      draft.text = input.text = `text ${newest++}`
    },
  }
  const betweenWrites: Record<string, Event> = {
    save,
    changeByOthers,
    undo({ draft, known }) {
      draft.text = known.text
      delete input.text
    },
    addFile({ draft }) {
      draft.files.push(++newest)
      input.added.push(newest)
    },
    removeFile({ draft }) {
      if (!draft.files.length) return
      const [id = 0] = draft.files.splice(below(draft.files.length), 1)
      input.added = input.added.filter((each) => each !== id)
      input.removed.push(id)
    },
  }

  $bus.emit('userGone')
  while (played.length < 30) {
    if (!pages.length) open()
    const events = Object.entries(answer ? always : { ...always, ...betweenWrites })
    const [name, run] = events[below(events.length)]!
    played.push(name)
    await run(pages.at(-1)!)
    check()
  }
  for (const page of [...pages, closedSheet]) page?.scope.stop()
}

test.each(Object.keys(forms) as (keyof typeof forms)[])(
  '%s shows and sends the right values in any order of events',
  async (form) => {
    for (let seed = 1; seed <= 300; seed++) await play(form, seed)
  },
)
