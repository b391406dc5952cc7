/*
 * Checks a question's way through a paper: the order of all questions, the lettered options, the
 * taps that build an answer, and the review afterwards. An answer is one string of option texts
 * joined by commas, so many cases use texts that are missing, outdated or contain commas
 * themselves.
 */
import { expect, test } from 'vitest'
import {
  choose,
  isChosen,
  optionsOf,
  reviewOf,
  savedVideoOf,
  subjectsOf,
  type Subject,
} from './paper'
import type { ExamPaper, ExamQuestion, QuestionType } from './records'

const question = (id: string, more?: Partial<ExamQuestion>) => ({
  id,
  typeName: '',
  title: '',
  ...more,
})
/**
 * B is empty and D is the text "null", so only A, C and J remain. 纸 is also the beginning of 纸盒,
 * so an answer has to be matched by whole texts.
 */
const options = { optionA: '纸', optionB: '', optionC: '纸盒', optionD: 'null', optionJ: '硒鼓' }
const subject = (type: QuestionType, more?: Partial<ExamQuestion>): Subject => ({
  type,
  question: question('1', { ...options, ...more }),
  index: 0,
  count: 1,
})

test('questions are ordered by type, skipping empty and null lists', () => {
  const paper = { QAA: [question('q')], Multiple: '' as const, Fill: [], Judge: [question('j')] }
  const walk = subjectsOf({ ...paper, Single: [question('s1'), question('s2')] })
  expect(walk.map((one) => `${one.question.id} ${one.index + 1}/${one.count}`)).toEqual([
    's1 1/2',
    's2 2/2',
    'j 1/1',
    'q 1/1',
  ])
})

test('missing options are left out, and the others keep their letters', () => {
  expect(optionsOf(subject('Single')).map(({ letter }) => letter)).toEqual(['A', 'C', 'J'])
})

test('a video without a saved answer is not shown', () => {
  expect(savedVideoOf(question('1', { answerUser: 'null', videoFilePath: '/v' }))).toBe('')
})

// The result follows the order of the options, not of the taps. 旧选项 is no longer an option, so the
// answer is split at its commas, and the outdated item drops out at the next tap.
test.each([
  ['Single', '纸', '纸', '纸'],
  ['Multiple', '硒鼓', '纸', '纸,硒鼓'],
  ['Multiple', '纸盒', '纸', '纸,纸盒'],
  ['Multiple', '纸,纸盒,硒鼓', '纸盒', '纸,硒鼓'],
  ['Multiple', '纸', '纸', ''],
  ['Multiple', '旧选项,硒鼓', '纸', '纸,硒鼓'],
] as const)('%s: "%s" and a tap on "%s" give "%s"', (type, answer, tapped, expected) => {
  expect(choose(subject(type), answer, tapped)).toBe(expected)
})

test.each(['AC', 'B', 'BD', 'ABCD', 'E', 'DE'])(
  'multiple-choice options that contain commas are told apart: %s',
  (letters) => {
    // For AC the answer is "1,2,3". B's longer "1,2" is tried first, but the remaining "3" fits no
    // later option, so the search falls back to A's "1" and then finds C's "2,3".
    const texts = { optionA: '1', optionB: '1,2', optionC: '2,3', optionD: '4,', optionE: '2' }
    const asked = subject('Multiple', { ...texts, optionJ: '' })
    const tapped = optionsOf(asked).filter(({ letter }) => letters.includes(letter))
    const tapAll = (answer: string) =>
      tapped.reduce((sofar, { value }) => choose(asked, sofar, value), answer)
    const answer = tapAll('')
    expect(answer).toBe(tapped.map(({ value }) => value).join(','))
    expect(optionsOf(asked).filter(({ value }) => isChosen(asked, answer, value))).toEqual(tapped)
    // Tapping the same options again removes them one by one, which works only if every shorter
    // answer on the way is also split correctly.
    expect(tapAll(answer)).toBe('')
  },
)

/**
 * One value drives all the display flags: "2" reveals everything, and any other value hides it.
 */
const paperWith = (flag: string): ExamPaper => ({
  exam: { id: '1', name: '', isTimeLimit: 2, passScore: 60, isShowAnalysis: flag },
  systemTime: '',
  isShowRight: flag,
  isShowAnswer: flag,
  isShowScore: flag,
})

// Scores are compared as numbers, so 5 equals "5.0". Two empty scores count as equal, but 0 and an
// empty one don't. Options with the same text are both correct, hence "AE". A hidden answer reads
// "*", except that a choice question without a correct answer stays empty.
test.each<[QuestionType, Partial<ExamQuestion>, string, Partial<ReturnType<typeof reviewOf>>]>([
  ['Multiple', { answer: '纸盒,硒鼓' }, '2', { correct: 'CJ' }],
  ['Single', { answer: '纸', optionE: '纸' }, '2', { correct: 'AE' }],
  ['Single', { answer: '别的' }, '2', { correct: '' }],
  [
    'Judge',
    { answer: '正确', score: 5, userScore: '5.0' },
    '2',
    { correct: '正确', isRight: true },
  ],
  ['Single', { answer: '纸', answerUser: '纸', score: 5, userScore: 0 }, '2', { isRight: false }],
  ['Single', { score: '', userScore: '' }, '2', { isRight: true, score: 0, userScore: 0 }],
  ['Single', { score: 0, userScore: '' }, '2', { isRight: false }],
  ['Fill', { score: 5, userScore: 5, analysis: '略' }, '2', { isRight: undefined, analysis: '略' }],
  [
    'Single',
    { answer: '纸', score: 5, userScore: 5, analysis: '略' },
    '1',
    { score: 5, userScore: '*', correct: '*', isRight: undefined, analysis: undefined },
  ],
  ['Multiple', { answer: '' }, '', { correct: '' }],
  ['QAA', { answer: '' }, '', { correct: '*' }],
])('the review of %s %j with the flags "%s"', (type, fields, flag, expected) => {
  expect(reviewOf(subject(type, fields), paperWith(flag))).toMatchObject(expected)
})
