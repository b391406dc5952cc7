import type { Received, ServerCode } from '@/core/values'
import type { MapMarker } from '../map/records'
import type { SkillLevel1 } from '../profile/records'

export interface AdvertisementItem {
  /** The id of the picture's file. */
  photo: string
  /** HTML. */
  content: string
  title: string
}

/** A province, city or district; `checked` if the engineer's service area includes it. */
export interface ServiceAreaNode {
  id: string
  text: string
  checked: boolean
  /** Districts only. */
  parentId?: string
  children: ServiceAreaNode[]
}

export type ServiceAreaInfo = Received<{
  children: ServiceAreaNode[]
  userEmail: string
  list: SkillLevel1[]
  isNewSpUser: ServerCode
  /** The receiving information is 0 in review, 1 approved, 2 rejected. */
  isApproved: ServerCode
  /** 1: the receiving information has been submitted. */
  isSpInformationComplete: ServerCode
}>

export interface SupplementAgreement {
  id: string
  protocolId: string
  title: string
  /** HTML. */
  content: string
  updateDate: string
}

export interface MarkedAgreement extends SupplementAgreement {
  /** Set by the app on the agreements that have been accepted. */
  isQianshu?: boolean
}

export interface NoticeRow {
  id: string
  theme: string
  updateDate: string
  isRead: ServerCode | boolean
}

/** `content` is plain text. */
export type Notice = Pick<NoticeRow, 'theme' | 'updateDate'> & { content: string }

export interface HelpItem {
  id: string
  title: string
  /** HTML. The list leaves it out. */
  text?: string
}

export interface ProposalItem {
  content: string
  createUser: string
  createDate: string
}

export interface EngineeringOrderRow {
  incidentId: string
  incidentCode: string
  estimatedCompletionTime: string
  /** Days since the last progress report. */
  lastFollowDuration: ServerCode
}

/** An order that is, or was, offered for grabbing. */
export type GrabIncidentRow = Received<{
  id: string
  incidentId: string
  incidentCode: string
  projectName: string
  basicCommission: ServerCode
  /** When the offer ends. */
  activityAlarmInfo?: string
  cusName?: string
  cname?: string
  visitAddress?: string
  serviceContentList?: { text: string }[]
  serviceContent?: string
  appointmentTime?: string
  appointmentNotes?: string
  notGrabReason?: string
  btnList?: { name: string }[]
  grabSuccessUser?: string
  grabSuccessTime?: string
  displayName?: string
}>

/** The server numbers the markers in list order. */
export type MapOrderMarker = MapMarker & { incidentId: string }

/** Comes by a direct request, so its nulls are still there. */
export interface MapOrderCard {
  id: string
  incidentCode: string
  /** 0 to 3; 1 is hung up. */
  status: ServerCode
  makeVisitTime: string | null
  cusUserName: string | null
  visitAddress: string | null
  mobile: string | null
  hangupState: string | null
  hangBeginTime: string | null
  projectName: string | null
  serviceType: string | null
  /** The label of the main button. */
  action: string | null
}
