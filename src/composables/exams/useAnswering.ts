import { computed, onScopeDispose, ref, shallowReactive } from 'vue'
import type { Outcome } from '@/core/request/write'
import { is } from '@/core/values'
import { savedAnswerOf, savedVideoOf, subjectsOf, textOf, type Subject } from '@/data/exams/paper'
import type { ExamQuestion, QuestionLists } from '@/data/exams/records'
import { videoIdOf, type VideoUpload } from '@/data/exams/requests'
import { modal, toast } from '@/platform/overlays'
import { guardUploads } from '@/platform/pages'
import { useDraft } from '../useDraft'
import { useSave } from '../useSave'
import { usePaper } from './usePaper'

/** What is entered for one question. */
export interface AnswerInput {
  answer: string
  video?: AnswerVideo
}

export interface AnswerVideo {
  src: string
  /** Absent for a video that was saved earlier. */
  file?: File
  state: 'chosen' | 'failed' | 'uploaded'
}

interface Exam<Paper> {
  examId: string
  /** `required`: no question can be passed unanswered. `optional`: only changes are saved. */
  answers: 'required' | 'optional'
  fetch: () => Promise<Paper | undefined>
  save: (question: ExamQuestion, answer: string) => Promise<Outcome>
  upload: (question: ExamQuestion, file: File, signal: AbortSignal) => Promise<VideoUpload>
}

/**
 * Answering a paper question by question. Input is kept by question id until the server has it, so
 * no late response or failed step can put it under another question.
 */
export function useAnswering<Paper extends QuestionLists>(exam: Exam<Paper>) {
  const paper = usePaper(exam.fetch)
  const { load, subjects, subject, cursor } = paper
  const {
    draft: inputs,
    drop,
    part,
  } = useDraft<Record<string, AnswerInput>>(`exam ${exam.examId}`, () =>
    Object.fromEntries(subjects.value.map((one) => [one.question.id, savedInputOf(one)])),
  )
  const input = computed(() => subject.value && inputs[subject.value.question.id])

  const { busy, save } = useSave()
  /** The shown question is being saved or left, and takes no input. */
  const isLocked = ref(false)
  /** Its answer has been sent, and stays in memory until the outcome is known. */
  const isSending = ref(false)
  /** The running uploads, by question id. */
  const uploads = shallowReactive(new Map<string, AbortController>())

  /** Whether leaving would drop the question's video. Those before the cursor have been saved. */
  function hasUnsavedVideo(id: string): boolean {
    if (!inputs[id]?.video?.file) return false
    const sent = subjects.value.slice(0, cursor.value + Number(isSending.value))
    return !sent.some((one) => idOf(one) === id)
  }

  function abortUpload(id: string): void {
    uploads.get(id)?.abort()
    uploads.delete(id)
  }

  /** Drops a question's unsaved input. */
  function discard(id: string): void {
    abortUpload(id)
    const video = inputs[id]?.video
    if (video?.file) URL.revokeObjectURL(video.src)
    drop(id)
  }

  const discardAll = () => Object.keys(inputs).forEach(discard)
  guardUploads({ any: () => Object.keys(inputs).some(hasUnsavedVideo), drop: discardAll })
  onScopeDispose(() => [...uploads.keys()].forEach(abortUpload))

  let saving: Promise<unknown> = Promise.resolve()
  /** The paper after a failed save. The server may store that answer later, under a new record id. */
  let doubtful: Paper | undefined

  const loadedQuestion = (id: string) => questionIn(subjects.value, id)

  function validateAnswer(shown: Subject | undefined, { answer, video }: AnswerInput) {
    // After a failed upload, the video that was uploaded before it is still the answer.
    const hasVideo = video?.state === 'uploaded' || (video?.state === 'failed' && answer)
    if (shown?.type === 'ATT' && !hasVideo) return '请先上传视频'
    if (exam.answers === 'required' && !textOf(answer)) return '请填写您的答案，答案不能为空'
    return undefined
  }

  async function next(): Promise<void> {
    if (busy.value || isLocked.value) return
    isLocked.value = true
    const shownId = idOf(subject.value)
    saving = save({
      input: { id: shownId, answer: '', ...input.value },
      draft: part(shownId),
      validate: (entered) => validateAnswer(subject.value, entered),
      async send({ id, answer }): Promise<Outcome> {
        isSending.value = true
        // Not by `load`, which ends with the page.
        const current = load.data === doubtful ? await exam.fetch() : load.data
        if (!current) return { state: 'refused', message: '' }
        const question = questionIn(subjectsOf(current), id)
        const isUnchanged = exam.answers === 'optional' && answer === textOf(question?.answerUser)
        if (!question || isUnchanged) return { state: 'accepted', answer: undefined }
        return exam.save(question, answer)
      },
      reload: load.reload,
      isDone: ({ id, answer }) => answer === textOf(loadedQuestion(id)?.answerUser),
      failed({ message }) {
        doubtful = load.data
        if (message) toast('保存失败')
      },
      accepted(_answer, { id }) {
        doubtful = undefined
        discard(id)
        paper.forward()
        isLocked.value = false
      },
      leave: false,
    })
    await saving.finally(() => (isLocked.value = isSending.value = false))
  }

  /** Drops the unsaved input of the question that is left, except for a video. */
  async function moveTo(target: number): Promise<void> {
    if (target < 0 || busy.value || isLocked.value) return
    const left = idOf(subject.value)
    isLocked.value = true
    const hasMoved = await paper.reloadAt(target).finally(() => (isLocked.value = false))
    if (hasMoved && !hasUnsavedVideo(left)) discard(left)
  }

  async function startUpload(): Promise<unknown> {
    const [shown, video] = [subject.value, input.value?.video]
    if (!shown || !video?.file) return modal({ content: '请选择视频文件', cancel: false })
    const id = idOf(shown)
    if (uploads.has(id)) return
    const upload = new AbortController()
    uploads.set(id, upload)
    if (video.state === 'failed') video.state = 'chosen'

    const outcome = videoIdOf(await exam.upload(shown.question, video.file, upload.signal))
    if (upload.signal.aborted) return
    uploads.delete(id)
    if (outcome.state === 'accepted') {
      inputs[id] = { answer: outcome.answer, video: { ...video, state: 'uploaded' } }
      return toast('上传成功')
    }
    const kept = inputs[id]?.video
    if (kept?.state === 'chosen') kept.state = 'failed'
    return outcome.message && modal({ content: '上传失败', cancel: false })
  }

  return {
    ...paper,
    input,
    isLocked,
    next,
    previous: () => moveTo(cursor.value - 1),
    reviewExam: () => moveTo(0),
    isUploading: computed(() => uploads.has(idOf(subject.value))),
    startUpload,
    abortUpload: () => abortUpload(idOf(subject.value)),
    /** Resolves when no save is under way. */
    saved: () => saving,
    discardAll,
  }
}

const questionIn = (subjects: Subject[], id: string) =>
  subjects.find(({ question }) => is(question.id, id))?.question

const idOf = (subject?: Subject) => String(subject?.question.id ?? '')

function savedInputOf({ question }: Subject): AnswerInput {
  const src = savedVideoOf(question)
  return { answer: savedAnswerOf(question), video: src ? { src, state: 'uploaded' } : undefined }
}
