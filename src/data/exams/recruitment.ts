import type { Received, ServerCode } from '@/core/values'
import type { LinkedCertificate } from './certificates'

/** A project's recruitment of engineers, as a list row. */
export interface RecruitRow {
  recruitId: string
  /** The user's enrolment, if there is one. */
  enrollRecordId?: string
  logo: string
  title: string
  releaseTime?: string
  areaName: string
  qualificationsName: string
  introduction: string
  endTime: string
  /** 0 to 3; -1 is rejected at the interview. */
  enrollStatus: ServerCode
  enrollStatusName: string
}

export type RecruitRecord = RecruitRow &
  Received<{
    /** 0 may enrol, -1 interview due, 1 certification due, 2 certified, 3 interview failed. */
    status: ServerCode
    auditionResult: string
    certificatesId: string
    certificateDetail?: LinkedCertificate & { certificateLogo: string }
    /** HTML. */
    content: string
  }>
