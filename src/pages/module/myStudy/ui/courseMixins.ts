import { computed, reactive } from 'vue'
import { useDraft } from '@/composables/oldDraft'
import { useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/oldSave'
import { callApi } from '@/core/request'
import { listOf, toCount } from '@/core/values'
import type { CommentReply } from '@/data/learning/courses'
import * as api from '@/data/learning/endpoints'

const PAGE_SIZE = 5

/** The discussion of a course: its pages, the editor, and likes. */
export function useCourseMixins(trainCourseId: string) {
  let wantedPage = 1
  const comments = useLoad(async () => {
    const pageNo = wantedPage
    const fields = { trainCourseId, pageNo, pageSize: PAGE_SIZE }
    const answer = await callApi(api.getCourseMessageList, fields)
    return answer && { pageNo, msgs: reactive(listOf(answer.rows)), total: toCount(answer.total) }
  })
  const pageno = computed(() => comments.data?.pageNo ?? 1)
  const pagelength = computed(() => Math.ceil((comments.data?.total ?? 1) / PAGE_SIZE))

  function getCourseMessageList(pageNo: number): Promise<unknown> {
    wantedPage = pageNo
    return comments.reload()
  }

  const { draft: editor } = useDraft(`course comment ${trainCourseId}`, {
    writecom: false,
    message: '',
    replyId: '',
    replyName: '',
  })

  function setCourseMessageReplay(replyId: string, replyName: string): void {
    Object.assign(editor, { writecom: true, message: `@${replyName} `, replyId, replyName })
  }

  const { busy, save } = useSave()
  function setCourseMessage(): Promise<void> {
    const { message, replyId, replyName } = editor
    const replyType = replyId ? 'reply' : 'comment'
    const fields = { trainCourseId, message, replyType, status: '1', replyId, replyName } as const
    return save({
      validate: () => (message.trim() ? undefined : '评论不能为空，请输入评论'),
      send: () => callApi(api.setCourseMessage, fields),
      accepted() {
        Object.assign(editor, { writecom: false, message: '', replyId: '' })
        void getCourseMessageList(pageno.value)
      },
      failed: () => void getCourseMessageList(pageno.value),
      leave: false,
    })
  }

  /** Shows the like at once, and takes it back if the server doesn't accept it. */
  async function setCourseMessageLike(topicId: string): Promise<void> {
    const liked = (comments.data?.msgs ?? [])
      .flatMap((comment): CommentReply[] => [comment, ...listOf(comment.replyBody)])
      .find(({ id }) => id === topicId)
    if (!liked) return
    flipLike(liked)
    if (!(await callApi(api.setVoteLog, { topicId, type: '3' }))) flipLike(liked)
  }

  return reactive({
    comments,
    pageno,
    pagelength,
    editor,
    busy,
    write: () => void (editor.writecom = true),
    getCourseMessageList,
    setCourseMessage,
    setCourseMessageLike,
    setCourseMessageReplay,
  })
}

function flipLike(comment: CommentReply): void {
  comment.giveLike = !comment.giveLike
  comment.likeNum = toCount(comment.likeNum) + (comment.giveLike ? 1 : -1)
}
