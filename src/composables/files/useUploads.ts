import {
  computed,
  inject,
  onUnmounted,
  provide,
  shallowReactive,
  toValue,
  watch,
  type ComputedRef,
  type InjectionKey,
  type MaybeRefOrGetter,
} from 'vue'
import { $bus } from '@/core/bus'
import type { FileRow, OssOrderInfo, SysFile, SysFileReport } from '@/data/files/records'
import { isRowOf, saveFiles, storeFile } from '@/data/files/upload'
import { compressPicture } from '@/platform/media'
import { toast } from '@/platform/overlays'
import { guardUploads, usePage } from '@/platform/pages'
import { reportUnsentWork } from '@/platform/unsent'
import { draftKeyKey } from '../useDraft'
import type { Load } from '../useLoad'
import { repeatQuestion } from '../useSave'

/** A running upload, or a failed one that can be retried. */
export interface UploadTask {
  readonly key: number
  readonly order: OssOrderInfo
  /** The file to upload: the picked one, or its compressed version. */
  readonly content: Promise<File>
  readonly isVideo: boolean
  /** The page has the file too, and offers the retry itself. */
  readonly isOwn: boolean
  readonly stop: AbortController
  /** Local preview address during the upload. */
  preview: string
  state: 'running' | 'failed'
  /** From 0 to 1. */
  progress: number
  /** Present while the file is stored and only has to be reported. */
  report?: SysFileReport
  /** The answer to its report was lost, so its order may have the file already. */
  maybeReported?: boolean
}

let keys = 0

/** The files that an expired login has interrupted, by form and field. */
const interrupted = new Map<string, UploadTask[]>()
reportUnsentWork(() => interrupted.size > 0)
$bus.on('userGone', () => interrupted.clear())

const taskOf = (file: Pick<UploadTask, 'order' | 'content' | 'isVideo' | 'isOwn'>) =>
  shallowReactive<UploadTask>({
    ...file,
    key: ++keys,
    stop: new AbortController(),
    preview: '',
    state: 'running',
    progress: 0,
  })

/**
 * Uploads files for the record that `order` names, scaling pictures down if `compressed`.
 * `upload` and `retry` give the stored files. Those that failed stay among the `tasks`, and have
 * been reported to the user. After an expired login they return to the same `field` of their form.
 *
 * When another record is shown meanwhile, or the component has gone, the files still reach the
 * record they were picked for, but are not returned to the caller.
 */
export function useUploads(
  order: MaybeRefOrGetter<OssOrderInfo>,
  compressed: MaybeRefOrGetter<boolean>,
  field: MaybeRefOrGetter<string | undefined>,
  list?: Load<FileRow[]>,
) {
  const all = shallowReactive<UploadTask[]>([])
  const isShown = (task: UploadTask) => sameRecord(task.order, toValue(order))
  const tasks = computed(() => all.filter(isShown))

  onUnmounted(reportUnsentWork(() => all.length > 0))

  const form = inject(formKey, undefined)
  form?.add(tasks)
  let gone = false
  onUnmounted(() => {
    gone = true
    form?.delete(tasks)
    all.forEach(({ preview }) => URL.revokeObjectURL(preview))
  })

  guardUploads({ any: () => all.length > 0, drop: () => [...all].forEach(remove) })

  const { address, ask } = usePage()
  const formName = inject(draftKeyKey, address)
  const place = computed(() => JSON.stringify([toValue(formName), toValue(order), toValue(field)]))
  const stopListening = $bus.on('signedOut', () => {
    const kept = tasks.value.filter(({ isOwn }) => !isOwn)
    if (kept.length) interrupted.set(place.value, kept.map(taskOf))
    tasks.value.forEach(remove)
  })
  onUnmounted(stopListening)
  watch(
    place,
    (name) => {
      for (const task of interrupted.get(name) ?? []) {
        all.push(Object.assign(task, { state: 'failed' }))
        void showPreview(task)
      }
      interrupted.delete(name)
    },
    { immediate: true },
  )

  function upload(files: File[], { isVideo = false, isOwn = false } = {}): Promise<SysFile[]> {
    const batch = files.map((file) =>
      taskOf({
        order: { ...toValue(order) },
        content: isVideo || !toValue(compressed) ? Promise.resolve(file) : compressPicture(file),
        isVideo,
        isOwn,
      }),
    )
    all.push(...batch)
    return run(batch).finally(() => isOwn && batch.forEach(remove))
  }

  /** Takes a file off the list, and stops its upload. */
  function remove(task: UploadTask): void {
    task.stop.abort()
    URL.revokeObjectURL(task.preview)
    const index = all.indexOf(task)
    if (index >= 0) all.splice(index, 1)
  }

  async function run(batch: UploadTask[]): Promise<SysFile[]> {
    await Promise.all(batch.map(store))
    const stored = batch.filter(({ report, stop }) => report && !stop.signal.aborted)
    const [first] = stored
    if (!first) return []

    const { incidentId } = first.order
    const sysFiles = stored.flatMap(({ report }) => report ?? [])
    const { rows, isUnknown, message } = await saveFiles({ incidentId, sysFiles })
    // A tile may have been deleted while its report was under way.
    const wanted = rows.flatMap((row, index) =>
      row && !stored[index]?.stop.signal.aborted ? [row] : [],
    )
    stored.forEach((task, index) => {
      if (rows[index]) remove(task)
      else if (isUnknown) task.maybeReported = true
      // The file may be missing from the store, so a retry uploads it again.
      else task.report = undefined
    })
    if (!gone) await list?.reload()
    const failed = stored.filter((task) => all.includes(task))
    for (const task of failed) task.state = 'failed'
    if (failed.length && message) toast(message)
    return !gone && isShown(first) ? wanted : []
  }

  /** A file whose report was not answered needs no tile once the record's list has it. */
  function dropListed(rows: FileRow[] = []): void {
    const isListed = ({ maybeReported, report }: UploadTask) =>
      maybeReported && report && rows.some((row) => isRowOf(row, report))
    tasks.value.filter(isListed).forEach(remove)
  }
  watch(() => list?.data, dropListed, { flush: 'sync' })

  /** After an unanswered report the record's list decides, or else the user. */
  async function mustReport(task: UploadTask): Promise<boolean> {
    if (!task.maybeReported || !task.order.incidentId) return true
    if (!list) return ask(repeatQuestion)
    task.state = 'running'
    const isLoaded = await list.reload()
    task.state = 'failed'
    return isLoaded && all.includes(task)
  }

  const retry = async (task: UploadTask): Promise<SysFile[]> =>
    (await mustReport(task)) ? run([task]) : []

  async function store(task: UploadTask): Promise<void> {
    task.state = 'running'
    if (task.report) return
    task.progress = 0
    await showPreview(task)
    task.report = await storeFile(await task.content, task.order, {
      isVideo: task.isVideo,
      signal: task.stop.signal,
      onProgress: (part) => (task.progress = part),
    })
    if (!task.report) task.state = 'failed'
  }

  return { tasks, upload, retry, remove }
}

async function showPreview(task: UploadTask): Promise<void> {
  const file = await task.content
  task.preview ||= URL.createObjectURL(file)
}

const sameRecord = (one: OssOrderInfo, other: OssOrderInfo) =>
  one.incidentId === other.incidentId &&
  one.incidentCode === other.incidentCode &&
  one.moduleName === other.moduleName

const formKey: InjectionKey<Set<ComputedRef<UploadTask[]>>> = Symbol('uploads of a form')

/**
 * For a form with uploaders in it: whether all their files have arrived. It tells the user when
 * not, and scrolls to a failed one, so a form that sends begins with `if (!allUploaded()) return`;
 * `silently` only asks.
 */
export function useAllUploaded(): (silently?: boolean) => boolean {
  const page = usePage()
  const lists = new Set<ComputedRef<UploadTask[]>>()
  provide(formKey, lists)
  return (silently = false) => {
    const tasks = [...lists].flatMap((list) => list.value)
    if (silently) return tasks.length === 0
    if (tasks.some(({ state }) => state === 'running')) toast('文件正在上传，请稍候')
    else if (tasks[0]) {
      toast('有文件上传失败，请重试或删除')
      page.pointTo(`upload ${tasks[0].key}`)
    }
    return tasks.length === 0
  }
}
