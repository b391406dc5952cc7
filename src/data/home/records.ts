import type { Received, ServerCode } from '@/core/values'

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

/** A product line of the skill tree. */
export interface SkillLine {
  name: string
  level2List: { name: string; spBrandVoList: SkillBrand[] }[]
}

export interface SkillBrand {
  name: string
  logo: string
  source: ServerCode
  selected: boolean | ServerCode
  relationId: string
}

export type ServiceAreaInfo = Received<{
  children: ServiceAreaNode[]
  userEmail: string
  list: SkillLine[]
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
