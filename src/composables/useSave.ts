import { computed, onScopeDispose, shallowReactive } from 'vue'
import { runWrite } from '@/core/latest'
import type { Outcome } from '@/core/request/write'
import type { Invalid } from '@/core/values/invalid'
import { ownerOfMemory } from '@/core/session/user'
import { copyOf } from '@/core/values/plain'
import { toast, type ModalOptions } from '@/platform/overlays'
import { onHide, onShow, usePage } from '@/platform/pages'
import { beginTap } from '@/platform/taps'
import { busyNotice } from './useBusy'
import { writeOfDraft, type DraftWrite } from './useDraft'

export const repeatQuestion = '上次提交可能已成功，是否再次提交？'

type Failure = Exclude<Outcome, { state: 'accepted' }>
type Falsy = undefined | false

/** The steps of a write, in the order in which they run. */
interface Steps<Input, Ready, Answer> {
  /**
   * The row or the button that the write belongs to, where the page has others. Their writes run side
   * by side.
   */
  row?: unknown
  /** What the write is made of. It is copied at the tap; the steps must read only that copy. */
  input?: Input
  /** The draft that the write ends, unless that is `input` itself. `false` keeps the draft. */
  draft?: object | false
  /**
   * Whether the page or pop-up in front takes no input until the answer. By default it takes none if
   * the write has an `input` and no `row`.
   */
  holds?: boolean
  /**
   * Returns the message for invalid input. It is shown, and nothing is sent. A long form names the
   * row too, which is then brought into view.
   */
  validate?: (input: Input) => string | Invalid | undefined
  /**
   * Fetches or checks something before sending. To abort, it shows the reason and returns nothing.
   * If the page is left meanwhile, nothing is sent, so what belongs to the write is done in `send`.
   */
  prepare?: (input: Input) => Promise<Ready | Falsy>
  /** A question to confirm before sending. */
  confirm?: string | ModalOptions
  /** The write creates a record, so after an unknown outcome the next attempt asks first. */
  creates?: boolean
  /** The user has answered that question with no: the earlier attempt stands. */
  declined?: () => void
  /**
   * For a write that must not be lost although it starts late: by a timer, such as an exam's hand-in,
   * or after a picture has been compressed.
   */
  evenIfCovered?: boolean
  /** Sends by `write`. */
  send: (input: Input, ready: Ready) => Promise<Outcome<Answer>>
  /**
   * Marks other pages as outdated. Runs after an accepted or unknown outcome, even if the page has
   * closed.
   */
  changed?: () => void
  /**
   * After an unknown outcome, reloads what the page shows; it resolves to `false` if that fails.
   * `false` is for a page that shows nothing that the write changes.
   */
  reload: (() => unknown) | false
  /** Tells the user of a failure, in place of the toast with its message. */
  failed?: (failure: Failure) => unknown
  /** The toast after success. */
  notice?: string
  /**
   * Navigates away after success; by default one page back. `false` stays on the page, and so does a
   * function that resolves to it.
   */
  leave?: (() => unknown) | false
  /** Milliseconds between the toast and leaving. */
  delay?: number
}

interface Accepted<Input, Answer> {
  /** Runs at the answer, even if the page has closed: close the sheet, reload, set flags. */
  accepted?: (answer: Answer, input: Input) => unknown
}

interface Proof<Input> {
  /** What the reloaded data proves: done, not done, or (`undefined`) neither. */
  isDone: (input: Input) => boolean | undefined | Promise<boolean | undefined>
}

/** With `isDone` a write can be accepted without an answer. */
export type SaveSteps<Input = undefined, Ready = undefined, Answer = unknown> = Steps<
  Input,
  Ready,
  Answer
> &
  Partial<Proof<Input>> &
  Accepted<Input, Answer | undefined>

/** Resolves to whether the write was accepted, once the control is free again. */
interface Save {
  <Input = undefined, Ready = undefined, Answer = unknown>(
    steps: Steps<Input, Ready, Answer> & { isDone?: undefined } & Accepted<Input, Answer>,
  ): Promise<boolean>
  <Input = undefined, Ready = undefined, Answer = unknown>(
    steps: SaveSteps<Input, Ready, Answer>,
  ): Promise<boolean>
}

/**
 * The one path of every write. `busy` lasts from the tap until the page has gone or the attempt has
 * ended; a further call for the same row meanwhile only says so. Only the page in front asks, sends
 * or is left, but a write that has been sent takes effect and shows its notice wherever the user is.
 */
export function useSave() {
  const page = usePage()
  /** The writes from the tap on, by row, and whether they still wait for their outcome. */
  const running = shallowReactive(new Map<unknown, boolean>())
  /** Stand in for the status of a draft, where a write has none. */
  const ownStatuses = new Map<unknown, DraftWrite['status']>()
  function ownStatus(row: unknown) {
    const status = ownStatuses.get(row) ?? { isSending: false, maybeStored: false }
    ownStatuses.set(row, status)
    return status
  }

  let wake: (() => void) | undefined
  let isGone = false
  for (const hook of [onShow, onHide]) hook(() => wake?.())
  onScopeDispose(() => {
    isGone = true
    wake?.()
  })
  /** Resolves when the page is next shown, hidden or closed. */
  const pageChange = () => new Promise<void>((resolve) => (wake = resolve))

  /** "" on a page before the first sign-in, which goes on when another browser tab signs in. */
  const user = ownerOfMemory()
  const maySend = ({ evenIfCovered }: { evenIfCovered?: boolean }) =>
    (!user || ownerOfMemory() === user) && (evenIfCovered || page.isInFront())

  async function save<Input, Ready, Answer>(steps: SaveSteps<Input, Ready, Answer>) {
    const { row, input, holds = input !== undefined && row === undefined } = steps
    if (!maySend(steps)) return false
    if (running.has(row)) {
      if (running.get(row)) toast(busyNotice)
      return false
    }
    running.set(row, true)
    let release = holds ? page.hold(busyNotice) : undefined
    try {
      return await attempt(steps, (leaves) => {
        release?.()
        // What is closing takes no more input either.
        release = holds && leaves ? page.hold() : undefined
      })
    } finally {
      release?.()
      running.delete(row)
    }
  }

  async function attempt<Input, Ready, Answer>(
    steps: SaveSteps<Input, Ready, Answer>,
    answered: (leaves: boolean) => void,
  ) {
    const { prepare, confirm, notice, leave = () => page.back(), delay = 0 } = steps
    const endTap = beginTap()
    const input = copyOf(steps.input as Input)
    const form = steps.draft ?? steps.input
    const draft = form ? writeOfDraft(form) : undefined
    const status = draft?.status ?? ownStatus(steps.row)

    // The form was left during its write, and has been opened again.
    const validationError = status.isSending ? busyNotice : steps.validate?.(input)
    if (validationError) {
      showInvalid(validationError)
      return false
    }
    const ready = prepare && (await page.whileSaving(() => prepare(input)))
    if (prepare && (ready === undefined || ready === false)) return false
    if (confirm && !(await page.ask(confirm))) return false
    const mayRepeat = steps.creates && status.maybeStored
    if (mayRepeat && !(await page.ask(repeatQuestion))) {
      steps.declined?.()
      return false
    }
    if (!maySend(steps)) return false

    status.isSending = true
    let outcome: Outcome<Answer | undefined>
    try {
      outcome = await page.whileSaving(async () => {
        const answered = await runWrite(
          () => steps.send(input, ready as Ready),
          ({ state }) => state !== 'refused',
        )
        if (answered.state !== 'refused') steps.changed?.()
        if (answered.state !== 'unknown') return answered
        const isDone = await reloadAndCheck(steps, input)
        if (isDone === undefined && steps.creates) status.maybeStored = true
        return isDone ? { state: 'accepted', answer: undefined } : answered
      })
    } finally {
      status.isSending = false
    }

    if (outcome.state !== 'accepted') {
      if (steps.failed) await steps.failed(outcome)
      else if (outcome.message) toast(outcome.message)
      return false
    }

    running.set(steps.row, false)
    answered(leave !== false)
    if (steps.creates) status.maybeStored = false
    if (notice) toast(notice)
    const { answer } = outcome
    async function finish() {
      await steps.accepted?.(answer, input)
      if (leave) await leaveWhenVisible(leave, delay)
    }
    await (draft ? draft.accept(finish) : finish())
    endTap()
    return true
  }

  function showInvalid(error: string | Invalid): void {
    if (typeof error === 'string') return toast(error)
    toast(error.message, 3000)
    page.pointTo(error.field)
  }

  async function reloadAndCheck<Input, Ready, Answer>(
    { reload, isDone }: SaveSteps<Input, Ready, Answer>,
    input: Input,
  ): Promise<boolean | undefined> {
    if (!page.isOpen() || (reload && (await reload()) === false)) return undefined
    return isDone?.(input)
  }

  async function leaveWhenVisible(leave: () => unknown, delay: number): Promise<void> {
    const isHere = () => page.isOpen() && !isGone
    if (delay && isHere()) {
      await Promise.race([pageChange(), new Promise((resolve) => setTimeout(resolve, delay))])
    }
    while (page.isOpen() && !page.isVisible() && !isGone) await pageChange()
    if (!page.isInFront()) return
    const hasLeft = isHere() && pageChange()
    if ((await leave()) !== false) await hasLeft
  }

  return {
    busy: computed(() => running.size > 0),
    /** Whether the write of this row is under way. */
    isBusy: (row: unknown): boolean => running.has(row),
    save: save as Save,
  }
}
