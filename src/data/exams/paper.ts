import { is, listOf, toCount } from '@/core/values'
import { optionLetters, questionTypes } from './records'
import type { ExamPaper, ExamQuestion, QuestionLists, QuestionType } from './records'

/** A question with its type and its place among the questions of that type. */
export interface Subject {
  type: QuestionType
  question: ExamQuestion
  /** From 0. */
  index: number
  count: number
}

/** All questions of a paper, in the order in which they are answered. */
export const subjectsOf = (paper: QuestionLists): Subject[] =>
  questionTypes.flatMap((type) =>
    listOf(paper[type]).map((question, index, { length }) => ({
      type,
      question,
      index,
      count: length,
    })),
  )

/** A text field of a question. The server sends some empty ones as the text "null". */
export const textOf = (value?: string) => (value === 'null' ? '' : String(value ?? ''))

export const savedAnswerOf = ({ answerUser }: ExamQuestion) => textOf(answerUser)

export const savedVideoOf = (question: ExamQuestion) =>
  savedAnswerOf(question) && textOf(question.videoFilePath)

export interface Option {
  letter: string
  label: string
  /** The text that an answer holds for this option. */
  value: string
}

const judgements: Option[] = [
  { letter: '', label: '对', value: '正确' },
  { letter: '', label: '错', value: '错误' },
]

/** The options of a choice question. They keep their letters when others are missing. */
export function optionsOf({ type, question }: Subject): Option[] {
  if (type === 'Judge') return judgements
  return optionLetters.flatMap((letter) => {
    const text = textOf(question[`option${letter}`])
    return text ? [{ letter, label: text, value: text }] : []
  })
}

/** The options, in their order, that give the answer when joined by ",". It prefers longer texts. */
function matchOptions(answer: string, values: string[]): string[] | undefined {
  for (const value of [...values].sort((one, other) => other.length - one.length)) {
    if (answer === value) return [value]
    if (!answer.startsWith(`${value},`)) continue
    const later = values.slice(values.indexOf(value) + 1)
    const rest = matchOptions(answer.slice(value.length + 1), later)
    if (rest) return [value, ...rest]
  }
  return undefined
}

/** The items of a multiple-choice answer. An option's text may itself contain ",". */
function itemsOf(subject: Subject, answer: string): string[] {
  const values = optionsOf(subject).map(({ value }) => value)
  return matchOptions(answer, values) ?? answer.split(',')
}

export const isChosen = (subject: Subject, answer: string, value: string) =>
  subject.type === 'Multiple' ? itemsOf(subject, answer).includes(value) : answer === value

/** The answer after a tap on an option. */
export function choose(subject: Subject, answer: string, tapped: string): string {
  if (subject.type !== 'Multiple') return tapped
  const items = itemsOf(subject, answer)
  if (items.includes(tapped)) return items.filter((item) => item !== tapped).join(',')
  return optionsOf(subject)
    .map(({ value }) => value)
    .filter((value) => value === tapped || items.includes(value))
    .join(',')
}

/** What the review shows of a question, as far as the exam allows. */
export function reviewOf(subject: Subject, paper: ExamPaper) {
  const { type, question } = subject
  const { score = '', userScore = '' } = question
  const hasLetters = type === 'Single' || type === 'Multiple'
  const correct = textOf(question.answer)
  const letters = optionsOf(subject)
    .filter(({ value }) => isChosen(subject, correct, value))
    .map(({ letter }) => letter)
  const hidden = hasLetters && !correct ? '' : '*'
  const isMarked = (hasLetters || type === 'Judge') && is(paper.isShowRight, 2)
  const hasFullScore =
    score === '' || userScore === '' ? score === userScore : Number(score) === Number(userScore)

  return {
    score: toCount(score),
    userScore: is(paper.isShowScore, 2) ? toCount(userScore) : '*',
    correct: is(paper.isShowAnswer, 2) ? (hasLetters ? letters.join('') : correct) : hidden,
    isRight: isMarked ? hasFullScore : undefined,
    analysis:
      paper.exam && is(paper.exam.isShowAnalysis, 2) ? textOf(question.analysis) : undefined,
  }
}

export const examNameOf = ({ exam }: ExamPaper) => (exam && exam.name) || '考试'
