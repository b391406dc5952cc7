import type { Received, ServerCode } from '@/core/values'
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
