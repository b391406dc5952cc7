/*
 * Runs the discussion of a course: loads it page by page, sends comments and replies, and switches
 * likes. `wantedPage` is the page that the next load asks for, while `pageNo` in the loaded data
 * is the page on show; they differ until the load succeeds. Both kinds of write use the shared
 * save steps, which receive a reload of the shown page and a check of whether the change can be
 * found there.
 */
import { computed, reactive, ref } from 'vue'
import { useDraft } from '@/composables/useDraft'
import { useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { callApi } from '@/core/request'
import { provesAdded, write } from '@/core/request/write'
import { is, listOf, toCount } from '@/core/values'
import type { CommentReply, CourseComment } from '@/data/learning/courses'
import * as api from '@/data/learning/endpoints'

const PAGE_SIZE = 5

/** The discussion of a course: its pages, the editor, and likes. */
export function useCourseMixins(trainCourseId: string) {
  let wantedPage = 1
  const comments = useLoad(async () => {
    // Fixed before the request, so the result names the page it was loaded for even if
    // `wantedPage` changes meanwhile.
    const pageNo = wantedPage
    const fields = { trainCourseId, pageNo, pageSize: PAGE_SIZE }
    const answer = await callApi(api.getCourseMessageList, fields)
    // The comments are made reactive so that a like changed in place, by `flipLike`, is seen by
    // the view.
    return answer && { pageNo, msgs: reactive(listOf(answer.rows)), total: toCount(answer.total) }
  })
  const pageno = computed(() => comments.data?.pageNo ?? 1)
  // Before the first load the total counts as 1, which gives one page. With 11 comments it is 11 /
  // 5, rounded up to 3.
  const pagelength = computed(() => Math.ceil((comments.data?.total ?? 1) / PAGE_SIZE))

  function getCourseMessageList(pageNo: number): Promise<boolean> {
    wantedPage = pageNo
    return comments.reload()
  }

  const { draft: editor } = useDraft<{ message: string; reply?: { id: string; name: string } }>(
    `course comment ${trainCourseId}`,
    { message: '' },
  )
  // The editor starts open if its draft already holds text.
  const writecom = ref(editor.message !== '')
  /** The person who was last answered on this page. A new comment is sent with that name too. */
  let replyName = ''

  /** Opens the editor. A reply that was begun but not written gives way to a new comment. */
  function startComment(): void {
    writecom.value = true
    const isBlank = ['', `@${editor.reply?.name}`].includes(editor.message.trim())
    if (isBlank) Object.assign(editor, { message: '', reply: undefined })
  }

  function setCourseMessageReplay(id: string, name: string): void {
    writecom.value = true
    replyName = name
    Object.assign(editor, { message: `@${name} `, reply: { id, name } })
  }

  const shownComments = () => comments.data?.msgs ?? []
  // Searches the comments and their replies alike, so a like can go to either.
  const findShown = (id: string) =>
    shownComments()
      .flatMap((comment): CourseComment[] => [comment, ...listOf(comment.replyBody)])
      .find((comment) => is(comment.id, id))
  const reloadShownPage = () => getCourseMessageList(pageno.value)

  const { busy, save } = useSave()
  function setCourseMessage(): Promise<boolean> {
    // Each load returns a new object, so this one still holds the list from before the write for
    // `isDone` to compare with.
    const before = comments.data
    return save({
      // The video above takes taps meanwhile.
      row: 'comment',
      input: editor,
      validate: ({ message }) => (message.trim() ? undefined : '评论不能为空，请输入评论'),
      creates: true,
      send: ({ message, reply }) =>
        write(api.setCourseMessage, {
          trainCourseId,
          message,
          replyType: reply ? 'reply' : 'comment',
          status: '1',
          replyId: reply?.id ?? '',
          replyName: reply?.name ?? replyName,
        }),
      reload: reloadShownPage,
      isDone({ message, reply }) {
        const isOurs = ({ content }: CommentReply) =>
          content === message || `@${reply?.name} ${content}` === message
        if (reply)
          return provesAdded(
            repliesTo(reply.id, before?.msgs),
            repliesTo(reply.id, shownComments()),
            isOurs,
          )
        // An unchanged total counts as proof that no comment was added.
        if (comments.data?.total === before?.total) return false
        // Only one page is shown, so the new comment may be on another.
        return provesAdded(before?.msgs, shownComments(), isOurs) || undefined
      },
      accepted(answer) {
        writecom.value = false
        if (answer) void reloadShownPage()
      },
      leave: false,
    })
  }

  const liking = useSave()
  /** Shows the like at once, and takes it back if the server doesn't accept it. */
  async function setCourseMessageLike(topicId: string): Promise<void> {
    const liked = findShown(topicId)
    if (!liked) return
    await liking.save({
      row: topicId,
      input: { giveLike: !liked.giveLike },
      // `input` has already fixed the wanted value, so flipping the comment here doesn't change
      // what `isDone` looks for.
      async send() {
        flipLike(liked)
        const outcome = await write(api.setVoteLog, { topicId, type: '3' })
        // Works on the same object as the first flip, and so restores both the mark and the
        // number.
        if (outcome.state !== 'accepted') flipLike(liked)
        return outcome
      },
      reload: reloadShownPage,
      isDone: ({ giveLike }) => !!findShown(topicId)?.giveLike === giveLike,
      leave: false,
    })
  }

  return reactive({
    comments,
    pageno,
    pagelength,
    editor,
    writecom,
    busy,
    write: startComment,
    getCourseMessageList,
    setCourseMessage,
    setCourseMessageLike,
    setCourseMessageReplay,
  })
}

/** `undefined` if the comment is not among the given ones. */
function repliesTo(id: string, comments: CourseComment[] = []): CommentReply[] | undefined {
  const comment = comments.find((one) => is(one.id, id))
  return comment && listOf(comment.replyBody)
}

/**
 * Inverts the mark first, because its new value decides the direction of the count. An unliked
 * comment with 4 likes becomes liked with 5, and a second call brings back 4.
 */
function flipLike(comment: CommentReply): void {
  comment.giveLike = !comment.giveLike
  comment.likeNum = toCount(comment.likeNum) + (comment.giveLike ? 1 : -1)
}
