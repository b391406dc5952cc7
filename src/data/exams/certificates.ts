import { is, type Received, type ServerCode } from '@/core/values'

/** A certificate as a list row. */
export interface CertificateRow {
  id: string
  certificateName: string
  certificateCode: string
  /** An address when `source` is 1, else a file id. */
  certificatePic: string
  source: ServerCode
  /** -1: held, but lapsed. */
  status?: ServerCode
}

export type CertificateRecord = Received<{
  certificateName: string
  certificateCode: string
  /** 0 not certified, 1 certified. */
  certificateStatus?: ServerCode
  certificateStatusName: string
  certificateSource: ServerCode
  certificateLogo: string
  certificateType: string
  relatedSkills: string
  validityTime: string
  acquireTime: string
  becomeDueTime: string
  acquisitionConditions: string
  /** 0: the exam is not open yet; 1: open. Anything else: there is none to take. */
  examStatus: ServerCode
  /** The base certificates that this one requires. */
  associatedCertificate: LinkedCertificate[]
  coursewareList: Courseware[]
  examDetail?: CertificateExamResult
}>

export interface LinkedCertificate {
  certificateId: string
  certificateName: string
  certificateCode: string
  certificateStatus: ServerCode
  /** 1 means lapsed, despite the name. */
  isAvailable: ServerCode
}

export interface Courseware {
  courseId: string
  title: string
  largePicture: string
  /** 2 is a video. */
  courseType: ServerCode
  courseTime: string
  students: ServerCode
  /** 0 not studied, 1 studied. */
  studyStatus: ServerCode
}

export interface CertificateExamResult {
  totalPoints: ServerCode
  /** The pass mark. */
  baseScore: ServerCode
  score: ServerCode
  /** 0 is a failure. */
  isPass: ServerCode
  passTime: string
  acquisitionConditions: string
}

export const isLapsed = ({ isAvailable }: LinkedCertificate) => is(isAvailable, 1)

/** The request field `isCertified`. The server expects true where the status is missing. */
export const isCertifiedOf = (status?: ServerCode | boolean) =>
  !(status === false || status === '' || is(status, 0))

export function examResultRows(result: CertificateRecord['examDetail']) {
  const points = (score: ServerCode = '') => `${score} 分`
  const { totalPoints, baseScore, score, isPass, passTime, acquisitionConditions } = result || {}
  return [
    ['考试总分：', points(totalPoints)],
    ['及格分数：', points(baseScore)],
    ['考试得分：', points(score)],
    ['考试结果：', result ? (is(isPass, 0) ? '不通过' : '通过') : ''],
    ['通过时间：', passTime],
    ['通过条件：', acquisitionConditions],
  ] as const
}
