import type { Received, ServerCode } from '@/core/values'

export interface ExamInfo {
  id: string
  name: string
  examClass?: { name: string }
  /** Minutes from the start of the attempt; empty without a limit. */
  examTime?: ServerCode
  /** 1: only between `startTime` and `endTime`; 2: at any time. */
  isTimeLimit: ServerCode
  startTime?: string
  endTime?: string
  /** Seconds since 1970, despite the name; so is `endTimeMillis`. */
  startTimeMillis?: ServerCode
  endTimeMillis?: ServerCode
  passScore: ServerCode
  examPaperId?: { totalScore: ServerCode }
  remarks?: string
  /** 2 shows it, as with all `isShow…` flags. */
  isShowAnalysis?: ServerCode
}

/** The user's attempt at an exam. */
export interface ExamUser {
  /** 1 not taken, 2 answering, 3 handed in, 4 handed in by force, 5 being marked, 6 and 7 marked. */
  status?: ServerCode
  /** 1 passed, 2 failed. */
  isPass?: ServerCode
  startTime?: string
  endTime?: string
  score?: ServerCode
}

export type ExamDetail = Received<{
  /** The server's clock, in milliseconds. */
  currentTimeMillis: ServerCode
  exam: ExamInfo
  examUser?: ExamUser
  examUserNoSubmitCount?: ServerCode
  isShowScore?: ServerCode
  /** False until the linked course has been studied. */
  isStartExam?: boolean | ''
  /** The name of that course. */
  trainPlan?: string
}>

/** In the order in which a paper is answered. */
export const questionTypes = ['Single', 'Multiple', 'Judge', 'Fill', 'QAA', 'ATT'] as const
export type QuestionType = (typeof questionTypes)[number]

export const optionLetters = ['A', 'B', 'C', 'D', 'E', 'F', 'G', 'H', 'I', 'J'] as const
type OptionFields = { [Letter in (typeof optionLetters)[number] as `option${Letter}`]?: string }

export interface ExamQuestion extends OptionFields {
  id: string
  typeName: string
  title: string
  largePicture?: string
  /** The saved answer: option texts joined by ",", "正确" or "错误", a text, or a video's file id. */
  answerUser?: string
  /** The id of the saved answer's record. */
  examUserPaperId?: string
  /** The address of the saved video. */
  videoFilePath?: string
  score?: ServerCode
  userScore?: ServerCode
  /** The correct answer, encoded like `answerUser`. */
  answer?: string
  analysis?: string
}

export type QuestionLists = Received<{ [Type in QuestionType]?: ExamQuestion[] }>

export interface ExamPaper extends QuestionLists {
  exam: Received<ExamInfo> | ''
  systemTime: string
  isShowRight?: ServerCode
  isShowAnswer?: ServerCode
  isShowScore?: ServerCode
  /** In place of a paper, the reason of a refusal with code 1. */
  data?: string
}

export interface HandInResult {
  /** The user has failed, and a make-up exam is planned. */
  isMakeup?: boolean | ''
  userScore?: ServerCode
  /** The id of the make-up exam. */
  examIdId?: string
}

export type MakeupExam = Pick<ExamInfo, 'name' | 'startTime' | 'endTime' | 'passScore'>

/** The paper of a certification exam. */
export interface FreeExamPaper extends QuestionLists {
  /** Unless it is true the exam can't be taken, and `msg` says why. */
  isEnough: boolean | ''
  msg?: string
  /** The number of questions. */
  subNum?: ServerCode
  endTime?: string
  /** The server's clock. */
  date?: string
}
