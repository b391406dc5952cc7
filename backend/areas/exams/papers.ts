/*
 * Runs one sitting of a paper: its clock, the saving of answers, automatic scoring and the lists
 * sent to the client. newAttempt starts the clock with an empty answers map, saveAnswer fills that
 * map, and isRight and questionListsOf read it back through the question id. A set handedIn is the
 * switch for the whole sitting: it stops further saving and adds scores and solutions to the
 * lists. The paper itself is only read here; the attempt and the file store are what changes.
 */
import { randomUUID } from 'node:crypto'
import type { ExamQuestion, QuestionType } from '../../../src/data/exams/records'
import { Refusal, type Call, type Sent } from '../../api'
import { MINUTE } from '../../time'
import type { PictureSubject } from '../files/samples'
import type { Question } from './questions'

/* Answering and marking a paper, for both assigned exams and certification exams. */

/** Every question is worth the same. */
export const POINTS = 20

const questionTypes: QuestionType[] = ['Single', 'Multiple', 'Judge', 'Fill', 'QAA', 'ATT']
/**
 * Ten option fields are sent for every question. Missing options become null, and an eleventh
 * option would have no field.
 */
const optionLetters = [...'ABCDEFGHIJ']
/** An answer sent in the last second may arrive after the end. */
const GRACE = 10_000

export interface Paper {
  questions: Question[]
  passScore: number
  /** The answering time; none means no limit. */
  minutes?: number
}

export interface Attempt {
  /**
   * Both times are in milliseconds since the epoch. An attempt without handedIn is still open,
   * even when its time has run out.
   */
  started: number
  handedIn?: number
  /** By question id. */
  answers: Map<string, { id: string; text: string }>
}

const typeNames: Record<QuestionType, string> = {
  Single: '单选题',
  Multiple: '多选题',
  Judge: '判断题',
  Fill: '填空题',
  QAA: '问答题',
  ATT: '实操题',
}

export const newAttempt = (): Attempt => ({ started: Date.now(), answers: new Map() })

export const totalScoreOf = ({ questions }: Paper) => questions.length * POINTS

/**
 * Infinity lets callers compare without a special case: no clock time exceeds it, with or without
 * the grace added.
 */
export const endOf = ({ minutes }: Paper, { started }: Attempt) =>
  minutes ? started + minutes * MINUTE : Infinity

export const needsMarker = ({ type }: Question) => type === 'QAA' || type === 'ATT'

export const answerTo = ({ id }: Question, { answers }: Attempt) => answers.get(id)?.text ?? ''

/**
 * Compares whole strings, so " PING " matches "ping". A Multiple answer is the comma-joined option
 * texts and must match in order as well. An unanswered question compares as "".
 */
export const isRight = (question: Question, attempt: Attempt) =>
  answerTo(question, attempt).trim().toLowerCase() === question.answer.toLowerCase()

export function saveAnswer(call: Call, paper: Paper, attempt: Attempt, id: string, text: string) {
  if (attempt.handedIn) throw new Refusal('试卷已提交，不能再作答')
  // With 30 minutes, an answer is accepted until 30 minutes and 10 seconds after the start.
  if (Date.now() > endOf(paper, attempt) + GRACE) throw new Refusal('考试时间已结束')
  const question = paper.questions.find((one) => one.id === id)
  if (!question) throw new Refusal('试题不存在')
  // The text of an ATT answer is a file id, which sentOf later turns into a link. The lookup runs
  // before anything is stored, and its result is not used.
  if (question.type === 'ATT') call.world.files.find(text)
  // Saving again replaces the text but keeps the first id, so the examUserPaperId a client already
  // holds stays valid.
  attempt.answers.set(id, { id: attempt.answers.get(id)?.id ?? randomUUID(), text })
}

/** The six question lists. The solutions are left out until the paper has been handed in. */
export function questionListsOf(call: Call, paper: Paper, attempt: Attempt) {
  function sentOf(question: Question): Sent<ExamQuestion> {
    const { id, type, title, options = [], picture } = question
    const saved = attempt.answers.get(id)
    // While handedIn is undefined the last spread adds nothing, so the score and solution keys are
    // absent, not null. After that, a null userScore means the question needs a marker, while 0
    // means a wrong or empty answer.
    return {
      id,
      typeName: typeNames[type],
      title,
      largePicture: picture ? pictureUrl(call, picture) : null,
      ...Object.fromEntries(optionLetters.map((one, at) => [`option${one}`, options[at] ?? null])),
      answerUser: saved?.text ?? null,
      examUserPaperId: saved?.id ?? null,
      videoFilePath: type === 'ATT' && saved ? fileUrl(call, saved.text) : null,
      score: POINTS,
      ...(attempt.handedIn && {
        userScore: needsMarker(question) ? null : isRight(question, attempt) ? POINTS : 0,
        answer: question.answer,
        analysis: question.analysis ?? null,
      }),
    }
  }
  const listOf = (type: QuestionType) =>
    paper.questions.filter((one) => one.type === type).map(sentOf)
  // Every type gets a key, with an empty list where the paper has no such question. Within a list
  // the paper's order is kept.
  return Object.fromEntries(questionTypes.map((type) => [type, listOf(type)]))
}

export const downloadPath = 'file/upload/downloadFile/'
export const fileUrl = ({ origin }: Call, fileId: string) => `${origin}/${downloadPath}${fileId}`

/** The file id of a sample picture, which is stored when it is first needed. */
export function pictureId({ world }: Call, subject: PictureSubject): string {
  // The name doubles as the lookup key, so later calls for the same subject reuse the stored file
  // instead of adding another.
  const name = `exam-${subject}`
  const stored = world.files.list.find((file) => file.name === name)
  return (stored ?? world.files.addPicture(name, subject)).id
}

export const pictureUrl = (call: Call, subject: PictureSubject) =>
  fileUrl(call, pictureId(call, subject))
