import { computed, ref, shallowReactive, shallowRef } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { $bus } from '@/core/bus'
import { $cache } from '@/core/cache'
import { checkOpenSocket, sendFrame } from '@/core/chat'
import { latest } from '@/core/latest'
import { callApi, readDirect, sendFile } from '@/core/request'
import { outcomeOf } from '@/core/request/write'
import { is, listOf, toCount } from '@/core/values'
import { getChatRecordList } from '@/data/chat/endpoints'
import { buildMessage, isUserMessage, oldestFirst } from '@/data/chat/messages'
import type { ChatContent, ChatMessage, MessageType } from '@/data/chat/records'
import type { ChatRouteParam } from '@/data/chat/routes'
import { tempUploadMoreFile } from '@/data/files/endpoints'
import { compressPicture } from '@/platform/media'
import { pictureSize } from '@/platform/media/picture'
import { toast, waitFor, withLoading } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import { onFrame, onSocketOpen } from './onFrame'

export const PAGE_SIZE = 15
/** After this time the history holds a message, unless its connection is dead. */
const ARRIVAL_MS = 5000
/** Maximum number of pages that a reload requests to reach the messages that are shown. */
const MOST_PAGES = 5

export interface ChatRow {
  /** Unique while the app runs, which the ids of the messages are not. */
  key: number
  /** The running number, which the next message continues. */
  id: number
  own: boolean
  /** Absent for a history row that is no chat message: it counts for paging, but is not drawn. */
  msg?: ChatMessage['msg']
  /** When it came to this screen. */
  since: number
  /** It was sent into a dead connection. */
  isLost?: boolean
}

let lastKey = 0

/**
 * Own messages that no history has shown yet, by peer: they are still on their way, or lost. They
 * outlive the page, since the user may leave it at once.
 */
const unconfirmedRows = shallowReactive(new Map<string, ChatRow[]>())
$bus.on('userGone', () => unconfirmedRows.clear())
/** What was sent before this and is missing, is lost: its connection has ended. */
let lostBefore = 0

/** Messages have no id of the server, so they are recognised by their content. */
const fingerprint = ({ own, msg }: ChatRow) =>
  [own, msg?.id, msg?.time, msg?.content.text, msg?.content.url].join('\n')

/** The place of a message in a list, or -1. The rows that are no messages all look the same. */
function placeIn(rows: ChatRow[], row: ChatRow): number {
  const wanted = fingerprint(row)
  return row.msg ? rows.findIndex((held) => fingerprint(held) === wanted) : -1
}
const holds = (rows: ChatRow[], row: ChatRow) => placeIn(rows, row) >= 0

/** The newest page, after the older rows that it continues. Rows that are already shown stay. */
function withNewest(rows: ChatRow[], page: ChatRow[]): ChatRow[] {
  const common = page.find((row) => holds(rows, row))
  if (!common) return page
  const start = placeIn(rows, common) - page.indexOf(common)
  const newest = page.map((row, index) => {
    const shown = rows[start + index]
    return shown && fingerprint(shown) === fingerprint(row) ? shown : row
  })
  return [...rows.slice(0, Math.max(start, 0)), ...newest]
}

/** The messages with one peer, oldest first: the history by pages, and what is sent and received. */
export function useConversation(param: ChatRouteParam) {
  const page = usePage()
  const uid = $cache.get('username')
  const rows = shallowRef<ChatRow[]>([])
  /** The size of the whole conversation, with the live messages. */
  const total = ref(0)
  const unconfirmed = () => unconfirmedRows.get(param.urlData) ?? []
  const setUnconfirmed = (rows: ChatRow[]) => unconfirmedRows.set(param.urlData, rows)

  async function loadPage(pageNo: number) {
    const fields = { toUser: param.urlData, pageNo, pageSize: PAGE_SIZE }
    // Once the user has left, only `checkLater` still reads.
    const answer = await (page.isOpen() ? callApi : readDirect)(getChatRecordList, fields)
    if (!answer) return undefined
    const messages = oldestFirst(listOf(answer.rows) as ChatMessage[]).map((message): ChatRow => {
      const msg = isUserMessage(message) ? message.msg : undefined
      const own = is(msg?.userinfo?.uid, uid)
      return { key: ++lastKey, id: toCount(message.msg?.id), own, msg, since: Date.now() }
    })
    return { page: messages, total: toCount(answer.total) }
  }

  /** The last page that has been loaded. */
  let pageNo = 1
  /** Counts the first pages, each of which restarts the paging. */
  let generation = 0
  /** What has been sent and received on this screen since the last first page. */
  let live: ChatRow[] = []
  const askFirstPage = latest()

  const firstPage = useLoad(
    async () => {
      const isLatest = askFirstPage()
      const [keyAtStart, asked] = [lastKey, Date.now()]
      const sent = () => unconfirmed().filter(({ key }) => key <= keyAtStart)
      const answer = await loadNewest(sent)
      if (!answer || !isLatest()) return undefined
      // Messages sent or received during the request may be missing from its answer.
      const { page: newest } = answer
      const recent = live.filter((row) => row.key > keyAtStart && !holds(newest, row))
      rows.value = [...withNewest(rows.value, newest), ...recent]
      total.value = answer.total + recent.length
      keepMissing(sent(), asked)
      live = recent
      pageNo = answer.pageNo
      generation++
      return true
    },
    { lazy: true },
  )

  onSocketOpen(() => {
    lostBefore = Date.now()
    return firstPage.reload()
  })

  /**
   * The newest page. If it lacks a sent message, also those before it, down to the messages that are
   * shown: the sent one may only be older.
   */
  async function loadNewest(sent: () => ChatRow[]) {
    let pageNo = 1
    let answer = await loadPage(pageNo)
    while (answer && pageNo < MOST_PAGES) {
      const { page, total } = answer
      if (sent().every((row) => holds(page, row))) break
      if (page.length >= total || page.some((row) => holds(rows.value, row))) break
      const older = await loadPage(++pageNo)
      // A message that arrives meanwhile shifts the pages.
      const added = older?.page.filter((row) => !holds(page, row)) ?? []
      answer = older && { page: [...added, ...page], total: older.total }
    }
    return answer && { ...answer, pageNo }
  }

  /** Of the messages that were sent before a request, keeps those that its answer lacks. */
  function keepMissing(sent: ChatRow[], asked: number): void {
    const absent = sent.filter((row) => !holds(rows.value, row))
    const isStuck = ({ since }: ChatRow) => since > lostBefore && asked - since >= ARRIVAL_MS
    if (absent.some(isStuck)) {
      lostBefore = Date.now()
      checkOpenSocket(true)
      if (!page.isOpen()) toast('聊天消息未发送')
    }
    setUnconfirmed([
      ...absent.map((row) => ({ ...row, isLost: row.since <= lostBefore })),
      ...unconfirmed().filter((row) => !sent.includes(row)),
    ])
    checkLater()
  }

  /** Looks a moment after sending, even if the user has left, whether the message has arrived. */
  function checkLater(delay = ARRIVAL_MS): void {
    const isWaiting = () => unconfirmed().some(({ isLost }) => !isLost)
    if (!isWaiting()) return
    setTimeout(async () => {
      if (!isWaiting()) return
      // Without an answer the connection is in doubt. An open page reads the history again over a new
      // one; after it has been left, only this does.
      if (delay === ARRIVAL_MS || !page.isOpen()) {
        if (await firstPage.reload()) return
        checkOpenSocket(true)
      }
      checkLater(delay * 2)
    }, delay)
  }

  const hasOlder = computed(() => rows.value.length < total.value)
  const history = ref<'idle' | 'loading' | 'failed'>('idle')

  async function loadHistory(): Promise<void> {
    if (history.value === 'loading' || !hasOlder.value) return
    history.value = 'loading'
    const started = generation
    // Live messages shift the server's pages.
    const next = Math.max(pageNo, Math.floor(rows.value.length / PAGE_SIZE)) + 1
    const answer = await loadPage(next)
    history.value = answer ? 'idle' : 'failed'
    if (!answer || started !== generation) return
    pageNo = next
    const overlap = answer.page.findIndex((row) => holds(rows.value, row))
    rows.value = [...(overlap < 0 ? answer.page : answer.page.slice(0, overlap)), ...rows.value]
    setUnconfirmed(unconfirmed().filter((row) => !holds(answer.page, row)))
    if (answer.page.length < PAGE_SIZE) total.value = rows.value.length
  }

  const nextId = () => (rows.value.at(-1)?.id || 1) + 1

  function screenMsg({ msg }: ChatMessage, own: boolean): void {
    const row = { key: ++lastKey, id: nextId(), own, msg, since: Date.now() }
    live.push(row)
    rows.value = [...rows.value, row]
    total.value++
    if (!own) return
    setUnconfirmed([...unconfirmed(), row])
    checkLater()
  }

  // The side follows the frame's sender, which the server sets, and not the envelope.
  onFrame(({ from, message }) => is(from, param.urlData) && screenMsg(message, false))

  /** Returns whether the message has been sent. */
  function sendMsg(content: ChatContent, type: MessageType): boolean {
    const text = buildMessage(param, { uid, id: nextId(), type, content })
    const sent = sendFrame({ from: uid, to: param.urlData, text })
    if (sent) screenMsg(text, true)
    else toast('断开链接了')
    return sent
  }

  /** Sends a lost message again, unless the history shows that it has only been late. */
  async function resend({ key }: ChatRow): Promise<void> {
    if (!(await waitFor(firstPage.reload))) return
    const row = unconfirmed().find((other) => other.key === key)
    if (!row?.msg || !sendMsg(row.msg.content, row.msg.type)) return
    setUnconfirmed(unconfirmed().filter((other) => other !== row))
  }

  const { save } = useSave()
  const refusePicture = () => toast('图片 不符合规格')

  const uploadFile = (picked: File) =>
    withLoading('加载中...', async () => {
      const file = await compressPicture(picked)
      const size = await pictureSize(file).catch(() => undefined)
      if (!size) return refusePicture()
      await save({
        evenIfCovered: true,
        send: async () => outcomeOf(await sendFile(tempUploadMoreFile, file, { num: 0 })),
        reload: false,
        failed(failure) {
          if (failure.state === 'unknown') toast(failure.message)
          else if (failure.answer) refusePicture()
        },
        accepted({ files }) {
          const [stored] = listOf(files)
          if (stored) sendMsg({ text: stored.id, w: size.width, h: size.height }, 'img')
          else refusePicture()
        },
        leave: false,
      })
    })

  return {
    rows: computed(() => [
      ...rows.value,
      ...unconfirmed().filter((row) => !holds(rows.value, row)),
    ]),
    firstPage,
    hasOlder,
    history,
    loadHistory,
    sendMsg,
    resend,
    uploadFile,
  }
}
