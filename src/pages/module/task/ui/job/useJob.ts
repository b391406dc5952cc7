import { useAllUploaded } from '@/composables/files/useUploads'
import { useDraft } from '@/composables/oldDraft'
import { useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/oldSave'
import { answerOf, type ApiResponse, type ApiResult } from '@/core/request/http'
import { callApi, send } from '@/core/request'
import { is, joinIds } from '@/core/values'
import type { SysFile } from '@/data/files/records'
import { archiveTask, delImg, getWkTaskDetail, replyTask, wkTaskGone } from '@/data/tasks/endpoints'
import { toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'

/** An assigned task: loads it, sends the reply, archives it. */
export function useJob(taskDetailId: string) {
  const page = usePage()
  const toTask = () => page.replace('pages/module/task/taskCenter')
  const { draft, drop } = useDraft(`jobDetail:${taskDetailId}`, {
    applyContent: '',
    files: [] as SysFile[],
  })

  /** Leaves the page if the answer says that the task is no longer available. */
  function isGone({ code, msg }: ApiResponse): boolean {
    if (!is(code, wkTaskGone)) return false
    toast(msg)
    page.later(1000, toTask)
    return true
  }

  const job = useLoad(async () => {
    const answer = await callApi(getWkTaskDetail, { taskDetailId }, { codes: [wkTaskGone] })
    if (!answer || isGone(answer) || !answer.task || !answer.taskDetail) return undefined
    draft.applyContent ||= answer.taskDetail.replyContent ?? ''
    return { task: answer.task, taskDetail: answer.taskDetail }
  })

  /** Whether a write was accepted. A refusal shows the server's message and then `advice`. */
  async function isAccepted(request: Promise<ApiResult>, advice: string, ...codes: number[]) {
    const result = await request
    const answer = await answerOf(result, ...codes)
    if (answer) return !isGone(answer)
    const body = result[1]?.data
    if (body?.code && !body.errorCode) page.later(1500, () => toast(advice))
    // The server may have done it although its answer was lost.
    else void job.reload()
    return false
  }

  const allUploaded = useAllUploaded()
  const { busy, save } = useSave()
  const leaving = { leave: toTask, delay: 500 }

  const replayMessage = () =>
    save({
      validate() {
        if (!draft.applyContent) return '请输入回执信息'
        if (!draft.files.length && allUploaded(true)) return '请上传附件'
      },
      async send() {
        const reply = {
          id: taskDetailId,
          replyContent: draft.applyContent,
          sysFileIds: joinIds(draft.files),
        }
        return (
          allUploaded() && isAccepted(send(replyTask, reply), '提交失败,请稍后重试', wkTaskGone)
        )
      },
      accepted: drop,
      notice: '提交成功',
      ...leaving,
    })

  const archive = () =>
    save({
      send: () => isAccepted(send(archiveTask, { id: taskDetailId }), '归档失败,请刷新重试'),
      notice: '归档成功',
      ...leaving,
    })

  async function deleteFile(index: number) {
    const [file] = draft.files.splice(index, 1)
    if (!file) return
    const [, response] = await send(delImg, { fileId: file.id })
    if (is(response?.data?.code, 0)) toast('删除图片成功')
  }

  return { job, draft, busy, toTask, replayMessage, archive, deleteFile }
}
