/*
 * Serves the recruitments a user can join, those already joined, the details of one, and the
 * enrolment itself. Each route narrows a recruitment's enrolments to the user's own, and recordOf
 * turns the recruitment and at most one enrolment into the record that is sent. The stage shown is
 * not stored: stageOf works it out on each request from the interview and the linked certificate.
 * Enrolments are appended, so the last of a user's own is the current one.
 */
import { randomUUID } from 'node:crypto'
import { minuteText } from '../../../src/core/values/dates'
import { splitIds } from '../../../src/core/values'
import * as api from '../../../src/data/exams/endpoints'
import { handle, notFound, page, Refusal, type Call } from '../../api'
import { certificateOf, linkedOf } from './certificates'
import { pictureUrl } from './papers'

export interface Recruitment {
  id: string
  title: string
  introduction: string
  areaName: string
  /** The prefix of its district codes; "" is the whole country. */
  areaCode: string
  certificateId: string
  released: number
  closes: number
  /** Oldest first. */
  enrolments: Enrolment[]
}

export interface Enrolment {
  id: string
  username: string
  interview?: { isPassed: boolean; verdict: string }
}

/**
 * status alone does not tell certified from lapsed, as both send 2; enrollStatus does.
 */
const stages = {
  none: { status: 0, enrollStatus: null, enrollStatusName: null },
  waiting: { status: -1, enrollStatus: 0, enrollStatusName: '待面试' },
  rejected: { status: 3, enrollStatus: -1, enrollStatusName: '面试未通过' },
  accepted: { status: 1, enrollStatus: 1, enrollStatusName: '待认证' },
  certified: { status: 2, enrollStatus: 2, enrollStatusName: '已认证' },
  lapsed: { status: 2, enrollStatus: 3, enrollStatusName: '已失效' },
}

/**
 * The order of the checks matters: the certificate counts only once the interview is passed. A
 * user who holds the certificate but has no interview yet is still waiting, and one who failed it
 * is rejected.
 */
function stageOf(certificate: ReturnType<typeof linkedOf>, enrolment?: Enrolment) {
  if (!enrolment) return stages.none
  if (!enrolment.interview) return stages.waiting
  if (!enrolment.interview.isPassed) return stages.rejected
  if (!certificate.certificateStatus) return stages.accepted
  // An isAvailable of 1 marks a certificate that has lapsed, not one that can be used.
  return certificate.isAvailable === 1 ? stages.lapsed : stages.certified
}

function recordOf(call: Call, recruitment: Recruitment, enrolment?: Enrolment) {
  const { id, title, introduction, areaName } = recruitment
  const certificate = certificateOf(call, recruitment.certificateId)
  const linked = linkedOf(call, certificate)
  return {
    recruitId: id,
    enrollRecordId: enrolment?.id ?? null,
    logo: pictureUrl(call, 'rack'),
    title,
    introduction,
    areaName,
    qualificationsName: certificate.name,
    releaseTime: minuteText(recruitment.released),
    endTime: minuteText(recruitment.closes),
    ...stageOf(linked, enrolment),
    auditionResult: enrolment?.interview?.verdict ?? null,
    certificatesId: certificate.id,
    certificateDetail: linked.certificateStatus
      ? { ...linked, certificateLogo: pictureUrl(call, 'receipt') }
      : null,
    content: `<h3>项目介绍</h3><p>${introduction}</p><h3>报名要求</h3><p>通过面试，并取得${certificate.name}证书。</p>`,
  }
}

function recruitmentOf({ world, fields }: Call<{ recruitId: string }>): Recruitment {
  return world.recruitments.find(({ id }) => id === fields.recruitId) ?? notFound('招募不存在')
}

/**
 * filter keeps the oldest-first order, which the callers rely on when they take the last element
 * as the latest.
 */
const ownEnrolments = ({ user }: Call, { enrolments }: Recruitment) =>
  enrolments.filter(({ username }) => username === user.username)

export const recruitmentRoutes = [
  handle(api.getRecruitList, (call) => {
    const districts = splitIds(call.fields.areaId)
    // Any earlier enrolment hides a recruitment here, even a rejected one; it then appears in the
    // registered list.
    const rows = call.world.recruitments
      .filter((one) => one.closes > Date.now() && !ownEnrolments(call, one).length)
      .filter((one) => !districts.length || districts.some((id) => id.startsWith(one.areaCode)))
      .map((one) => recordOf(call, one))
    return page(call, rows)
  }),

  handle(api.getRegisteredRecruitList, (call) => {
    // flatMap filters and maps in one pass: a recruitment without an enrolment of the user yields
    // an empty array and disappears.
    const rows = call.world.recruitments.flatMap((one) => {
      const latest = ownEnrolments(call, one).at(-1)
      return latest ? [recordOf(call, one, latest)] : []
    })
    return page(call, rows)
  }),

  handle(api.getRecruitDetail, (call) => {
    const recruitment = recruitmentOf(call)
    // The search covers the user's own enrolments only, so another user's record id gives the same
    // result as none: the details with the stage "none".
    const enrolment = ownEnrolments(call, recruitment).find(
      ({ id }) => id === call.fields.enrollRecordId,
    )
    return { data: recordOf(call, recruitment, enrolment) }
  }),

  handle(api.immediatelyEnroll, (call) => {
    const recruitment = recruitmentOf(call)
    const latest = ownEnrolments(call, recruitment).at(-1)
    if (recruitment.closes < Date.now()) throw new Refusal('报名已截止')
    // Only a failed interview allows another try. Without an interview the expression is
    // undefined, which also differs from false, so a waiting user is refused like an accepted one.
    if (latest && latest.interview?.isPassed !== false) throw new Refusal('您已报名，请勿重复报名')
    const id = randomUUID()
    // A new enrolment has no interview, which stageOf reads as waiting. The rejected one stays in
    // the list before it.
    recruitment.enrolments.push({ id, username: call.user.username })
    return { data: { id } }
  }),
]
