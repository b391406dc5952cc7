import { useAllUploaded } from '@/composables/files/useUploads'
import { useDraft } from '@/composables/useDraft'
import { useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { latest } from '@/core/latest'
import { send } from '@/core/request'
import { answerOf, type ApiResponse } from '@/core/request/http'
import { write, type Outcome } from '@/core/request/write'
import { is, joinIds } from '@/core/values'
import type { SysFile } from '@/data/files/records'
import {
  archiveTask,
  delImg,
  getWkTaskDetail,
  replyTask,
  wkStatus,
  wkTaskGone,
} from '@/data/tasks/endpoints'
import { toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'

/** An assigned task: loads it, sends the reply, archives it. */
export function useJob(taskDetailId: string) {
  const page = usePage()
  const toTask = () => page.returnTo('pages/module/task/taskCenter')

  /** Leaves the page if the answer says that the task is no longer available. */
  function isGone(answer?: ApiResponse): boolean {
    if (!is(answer?.code, wkTaskGone)) return false
    toast(answer?.msg || '加载失败')
    page.later(1000, toTask)
    return true
  }

  const job = useLoad(async () => {
    const result = await send(getWkTaskDetail, { taskDetailId })
    if (isGone(result[1]?.data)) return undefined
    const answer = await answerOf(result)
    if (!answer?.task || !answer.taskDetail) return undefined
    return { task: answer.task, taskDetail: answer.taskDetail }
  })
  const hasStatus = (status: number) => is(job.data?.taskDetail.taskStatus, status)

  const { draft } = useDraft(
    `jobDetail:${taskDetailId}`,
    () => ({ applyContent: job.data?.taskDetail.replyContent ?? '', files: [] as SysFile[] }),
    { lists: ['files'] },
  )

  const cancelAdvice = latest()

  /** Shows why a write has failed. A refusal by code is followed by `advice`. */
  function showFailure(failure: Exclude<Outcome, { state: 'accepted' }>, advice: string): void {
    if (failure.message) toast(failure.message)
    if (failure.state !== 'refused' || !failure.answer || failure.answer.errorCode) return
    const isWanted = cancelAdvice()
    page.later(1500, () => isWanted() && page.isInFront() && toast(advice))
  }

  const allUploaded = useAllUploaded()
  const { busy, save } = useSave()
  const commonSteps = { reload: job.reload, leave: toTask, delay: 500 }

  function replayMessage() {
    cancelAdvice()
    return save({
      input: draft,
      validate({ applyContent, files }) {
        if (!applyContent) return '请输入回执信息'
        if (!files.length && allUploaded(true)) return '请上传附件'
      },
      prepare: async () => allUploaded(),
      send: ({ applyContent: replyContent, files }) =>
        write(replyTask, { id: taskDetailId, replyContent, sysFileIds: joinIds(files) }),
      isDone: () => hasStatus(wkStatus.replied),
      failed(failure) {
        if (failure.state === 'refused' && isGone(failure.answer)) return
        if (failure.state === 'unknown') keepFiles()
        showFailure(failure, '提交失败,请稍后重试')
      },
      notice: '提交成功',
      ...commonSteps,
    })
  }

  function archive() {
    cancelAdvice()
    return save({
      send: () => write(archiveTask, { id: taskDetailId }),
      isDone: () => hasStatus(wkStatus.archived),
      failed: (failure) => showFailure(failure, '归档失败,请刷新重试'),
      notice: '归档成功',
      ...commonSteps,
    })
  }

  /**
   * The files of a reply that the server may have stored without an answer. What another page has
   * left may be part of one too.
   */
  const maybeStored = new Set<string>()
  const keepFiles = () => draft.files.forEach(({ id }) => maybeStored.add(id))
  keepFiles()

  /** The file leaves the reply at once. Deleting it on the server is only a clean-up. */
  async function deleteFile(index: number) {
    const [file] = draft.files.splice(index, 1)
    if (!file || maybeStored.has(file.id)) return
    const { state } = await write(delImg, { fileId: file.id })
    if (state === 'accepted') toast('删除图片成功')
  }

  return { job, draft, busy, toTask, replayMessage, archive, deleteFile }
}
