import { computed, watch } from 'vue'
import { EXPIRED, type HttpResponse } from '@/core/request/http'
import { savedAnswerOf, savedVideoOf, textOf, type Subject } from '@/data/exams/paper'
import type { ExamQuestion, QuestionLists } from '@/data/exams/records'
import { isSaved, videoIdOf, type VideoUpload } from '@/data/exams/requests'
import { modal, toast } from '@/platform/overlays'
import { useBusy } from '../useBusy'
import { useDraft } from '../oldDraft'
import { usePaper } from './usePaper'

/** What is entered for one question. */
export interface AnswerInput {
  answer: string
  video?: AnswerVideo
  /** A save has failed, so what the server holds is unknown. */
  isUnconfirmed?: true
}

export interface AnswerVideo {
  src: string
  /** Absent for a video that was saved earlier. */
  file?: File
  state: 'chosen' | 'uploading' | 'uploaded'
}

interface Exam<Paper> {
  examId: string
  /** `required`: no question can be passed unanswered. `optional`: only changes are saved. */
  answers: 'required' | 'optional'
  fetch: () => Promise<Paper | undefined>
  save: (question: ExamQuestion, answer: string) => Promise<HttpResponse | undefined>
  /** The `code` of an accepted save. */
  savedCode: 0 | 1
  upload: (question: ExamQuestion, file: File) => Promise<VideoUpload>
}

/**
 * Answering a paper question by question. Input is kept by question id until the server has it, so
 * no late response or failed step can put it under another question.
 */
export function useAnswering<Paper extends QuestionLists>(exam: Exam<Paper>) {
  const paper = usePaper(exam.fetch)
  const { subject, cursor } = paper
  const { draft: inputs } = useDraft<Record<string, AnswerInput>>(`exam ${exam.examId}`, {})
  const input = computed(() => subject.value && inputs[subject.value.question.id])
  watch(subject, (shown) => shown && (inputs[shown.question.id] ??= savedInputOf(shown)))

  const { busy, run } = useBusy()
  let saving: Promise<unknown> = Promise.resolve()

  /** Drops unsaved input. A video that is still uploading stays with its question. */
  function drop(id: string): void {
    const video = inputs[id]?.video
    if (video?.state === 'uploading') return
    if (video?.file) URL.revokeObjectURL(video.src)
    delete inputs[id]
  }

  const next = () =>
    run(async () => {
      const [shown, entered] = [subject.value, input.value]
      if (shown?.type === 'ATT' && entered?.video?.state !== 'uploaded') {
        return toast('请先上传视频')
      }
      if (exam.answers === 'required' && !textOf(entered?.answer)) {
        return toast('请填写您的答案，答案不能为空')
      }
      if (shown && entered) {
        if (!(await (saving = save(shown.question, entered)))) return
        drop(shown.question.id)
      }
      paper.forward()
    })

  async function save(question: ExamQuestion, entered: AnswerInput): Promise<boolean> {
    const isUnchanged = entered.answer === savedAnswerOf(question) && !entered.isUnconfirmed
    if (exam.answers === 'optional' && isUnchanged) return true
    entered.isUnconfirmed = true
    const response = await exam.save(question, entered.answer)
    if (isSaved(response, exam.savedCode)) return true
    if (response?.data?.msg !== EXPIRED) toast('保存失败')
    return false
  }

  const moveTo = (target: number) =>
    run(async () => {
      const left = subject.value
      if (target >= 0 && (await paper.reloadAt(target)) && left) drop(left.question.id)
    })

  async function startUpload(): Promise<unknown> {
    const [shown, entered] = [subject.value, input.value]
    const video = entered?.video
    if (!shown || !entered || !video?.file) {
      return modal({ content: '请选择视频文件', cancel: false })
    }
    if (video.state === 'uploading') return
    video.state = 'uploading'
    const fileId = videoIdOf(await exam.upload(shown.question, video.file))
    video.state = fileId ? 'uploaded' : 'chosen'
    if (!fileId) return modal({ content: '上传失败', cancel: false })
    entered.answer = fileId
    toast('上传成功')
  }

  return {
    ...paper,
    input,
    busy,
    next,
    previous: () => moveTo(cursor.value - 1),
    reviewExam: () => moveTo(0),
    startUpload,
    /** Resolves when no save is under way. */
    saved: () => saving,
    dropInput: () => Object.keys(inputs).forEach(drop),
  }
}

function savedInputOf({ question }: Subject): AnswerInput {
  const src = savedVideoOf(question)
  return { answer: savedAnswerOf(question), video: src ? { src, state: 'uploaded' } : undefined }
}
