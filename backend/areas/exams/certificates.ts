/*
 * Serves certificates and the exams that earn them. Whether a user holds a certificate is not
 * stored: `holdingOf` derives it from the handed-in plans on each call, and the lists, details and
 * conditions build on it. A user creates a plan, fetches its questions, saves answers and hands
 * in; a passing hand-in is what makes the certificate held.
 */
import { randomUUID } from 'node:crypto'
import type { CertificateRecord } from '../../../src/data/exams/certificates'
import * as api from '../../../src/data/exams/endpoints'
import { handle, notFound, Refusal, type Call, type Sent } from '../../api'
import { chinaDateText, chinaTimeText, DAY } from '../../time'
import { coursewareOf } from './courses'
import { answerTo, endOf, isRight, needsMarker, newAttempt, pictureId } from './papers'
import { pictureUrl, POINTS, questionListsOf, saveAnswer, totalScoreOf } from './papers'
import type { Attempt, Paper } from './papers'

export interface Certificate extends Paper {
  id: string
  code: string
  name: string
  type: string
  skills: string
  minutes: number
  /**
   * Years count as 365 days each when the due date is computed.
   */
  validYears: number
  /** 1: its picture is sent as an address; 2: as a file id. */
  source: 1 | 2
  /** The certificates that must be held first. */
  baseIds: string[]
  courseIds: string[]
  /** Oldest first. A passed attempt earns the certificate. */
  plans: ExamPlan[]
}

/**
 * One user's sitting. Its `id` is the `examId` that the client sends with later requests.
 */
export interface ExamPlan extends Attempt {
  id: string
  username: string
}

/** The hand-in returns the result at once, so any free answer or video gets full marks. */
const scoreOf = ({ questions }: Certificate, plan: ExamPlan) =>
  questions.filter((one) => (needsMarker(one) ? answerTo(one, plan) : isRight(one, plan))).length *
  POINTS

/**
 * A plan that is not handed in never passes, even if its saved answers already reach the pass
 * score.
 */
const isPassed = (certificate: Certificate, plan: ExamPlan) =>
  !!plan.handedIn && scoreOf(certificate, plan) >= certificate.passScore

/** The user's latest pass, if any. */
function holdingOf({ user }: Call, certificate: Certificate) {
  // Plans are in order of creation, so searching from the end finds the newest pass, and a renewal
  // replaces the older dates.
  const plan = certificate.plans.findLast(
    (one) => one.username === user.username && isPassed(certificate, one),
  )
  // `isPassed` already requires a hand-in; the check also narrows the type for the sum below.
  if (!plan?.handedIn) return undefined
  // A certificate valid for 2 years falls due 730 days after the hand-in, with no allowance for
  // leap days.
  const due = plan.handedIn + certificate.validYears * 365 * DAY
  return { plan, acquired: plan.handedIn, due, isLapsed: due < Date.now() }
}

/**
 * Accepts either key because callers differ: `baseIds` hold ids, while the plan route passes a
 * code.
 */
export function certificateOf({ world }: Call, idOrCode: string): Certificate {
  return (
    world.certificates.find(({ id, code }) => idOrCode === id || idOrCode === code) ??
    notFound('证书不存在')
  )
}

/**
 * A lapsed certificate keeps `certificateStatus` 1, and only `isAvailable` tells it from one in
 * force.
 */
export function linkedOf(call: Call, certificate: Certificate) {
  const holding = holdingOf(call, certificate)
  return {
    certificateId: certificate.id,
    certificateName: certificate.name,
    certificateCode: certificate.code,
    certificateStatus: holding ? 1 : 0,
    isAvailable: holding?.isLapsed ? 1 : 0,
  }
}

/**
 * The comparison with `false` matters: without a holding the value is undefined, which must not
 * count as in force.
 */
const isInForce = (call: Call, certificate: Certificate) =>
  holdingOf(call, certificate)?.isLapsed === false

/**
 * A lapsed base certificate does not count. Empty lists pass `every`, so a certificate without
 * conditions is open to everyone.
 */
const meetsConditions = (call: Call, { baseIds, courseIds }: Certificate) =>
  baseIds.every((id) => isInForce(call, certificateOf(call, id))) &&
  courseIds.every((id) => coursewareOf(call, id).studyStatus === 1)

/**
 * `examStatus` is 2 while the certificate is in force, 1 when the user may sit the exam and 0 when
 * conditions are missing. After a lapse it can be 1 again, although the holding and its exam
 * result are still shown.
 */
function detailOf(call: Call, certificate: Certificate): Sent<CertificateRecord> {
  const { baseIds, courseIds, passScore } = certificate
  const holding = holdingOf(call, certificate)
  const passCondition = `认证考试达到 ${passScore} 分`
  // An empty list yields 0 here, which `filter(Boolean)` removes before joining. With courses only
  // and a pass score of 60, the text is "完成课件学习，认证考试达到 60 分".
  const conditions = [baseIds.length && '持有基础证书', courseIds.length && '完成课件学习']
  return {
    certificateName: certificate.name,
    certificateCode: certificate.code,
    certificateStatus: holding ? 1 : 0,
    certificateStatusName: holding ? '已认证' : '未认证',
    certificateSource: certificate.source,
    certificateLogo: pictureUrl(call, 'receipt'),
    certificateType: certificate.type,
    relatedSkills: certificate.skills,
    validityTime: `${certificate.validYears}年`,
    acquireTime: holding ? chinaDateText(holding.acquired) : null,
    becomeDueTime: holding ? chinaDateText(holding.due) : null,
    acquisitionConditions: [...conditions, passCondition].filter(Boolean).join('，'),
    examStatus: isInForce(call, certificate) ? 2 : Number(meetsConditions(call, certificate)),
    associatedCertificate: baseIds.map((id) => linkedOf(call, certificateOf(call, id))),
    coursewareList: courseIds.map((id) => coursewareOf(call, id)),
    examDetail: holding
      ? {
          totalPoints: totalScoreOf(certificate),
          baseScore: passScore,
          score: scoreOf(certificate, holding.plan),
          isPass: 1,
          passTime: chinaTimeText(holding.acquired),
          acquisitionConditions: passCondition,
        }
      : null,
  }
}

/**
 * Another user's plan gets the same refusal as an unknown id, so the answer does not reveal that
 * it exists.
 */
function planOf({ world, user, fields }: Call<{ examId: string }>) {
  for (const certificate of world.certificates) {
    const plan = certificate.plans.find(({ id }) => id === fields.examId)
    if (plan?.username === user.username) return { certificate, plan }
  }
  throw new Refusal('考试计划不存在')
}

export const certificateRoutes = [
  handle(api.getUserCertificate, (call) => {
    const rows = call.world.certificates.map((certificate) => {
      const { id, name, code, source } = certificate
      const holding = holdingOf(call, certificate)
      return {
        id,
        certificateName: name,
        certificateCode: code,
        source,
        certificatePic: (source === 1 ? pictureUrl : pictureId)(call, 'receipt'),
        status: holding ? (holding.isLapsed ? -1 : 1) : null,
      }
    })
    // The status is null if never earned, 1 in force and -1 once lapsed. Since -1 is truthy,
    // lapsed certificates stay among the acquired ones.
    return {
      notObtained: rows.filter(({ status }) => !status),
      acquired: rows.filter(({ status }) => status),
    }
  }),

  handle(api.getNotCertifiedDetail, (call) => ({
    data: detailOf(call, certificateOf(call, call.fields.certificateId)),
  })),
  handle(api.getCertifiedDetail, (call) => ({
    data: detailOf(call, certificateOf(call, call.fields.certificateId)),
  })),

  // An attempt that was left without a hand-in is resumed; its time has kept running.
  handle(api.createExamPlan, (call) => {
    const certificate = certificateOf(call, call.fields.certificateCode)
    const { username } = call.user
    // Only a certificate in force blocks a new plan, so a lapsed one can be earned again.
    if (isInForce(call, certificate)) throw new Refusal('您已持有该证书')
    if (!meetsConditions(call, certificate)) throw new Refusal('尚未满足认证条件')
    // Handed-in plans are skipped, so a user who failed gets a new plan, while reopening an
    // unfinished one adds no duplicate.
    let plan = certificate.plans.find((one) => one.username === username && !one.handedIn)
    if (!plan) {
      plan = { id: randomUUID(), username, ...newAttempt() }
      // Must go at the end, because `holdingOf` relies on the oldest plan being first.
      certificate.plans.push(plan)
    }
    return { data: { examId: plan.id, cerName: certificate.name } }
  }),

  handle(api.getFreeExam, (call) => {
    const { certificate, plan } = planOf(call)
    // Reported as data with `isEnough` false, not thrown as a refusal.
    if (plan.handedIn) return { data: { isEnough: false, msg: '本次考试已交卷' } }
    return {
      data: {
        isEnough: true,
        subNum: certificate.questions.length,
        ...questionListsOf(call, certificate, plan),
        endTime: chinaTimeText(endOf(certificate, plan)),
        date: chinaTimeText(),
      },
    }
  }),

  handle(api.setFreeExamAnswer, (call) => {
    const { certificate, plan } = planOf(call)
    saveAnswer(call, certificate, plan, call.fields.subjectId, call.fields.answer)
  }),

  handle(api.submitPaper, (call) => {
    const { certificate, plan } = planOf(call)
    // Keeps the first hand-in time. Overwriting it on a repeated request would move the acquired
    // and due dates.
    plan.handedIn ??= Date.now()
    return { isPass: isPassed(certificate, plan) }
  }),
]
