import type { Received, ServerCode } from '@/core/values'
import type { RegionIds, RegionNames } from '../regions/records'

export interface ProfileOption {
  name: string
  value: ServerCode
  id?: string
}

/** The answer of `userInfo`. */
export interface UserProfile {
  user: {
    id: string
    /** The account code, which every save sends as `id`. */
    itCode: string
    userNameCn: string
    mobile: string
    email: string
    /** The file id of the avatar. `photoUrl`, where present, is shown instead. */
    photo: string
    photoUrl: string
    jobStatusText: string
    jobStatusList: ProfileOption[]
    /** A position in `tripWayList`, from 1. */
    tripWay: ServerCode
    tripWayList: ProfileOption[]
    /** These three are names here, but ids in a save. */
    province: string
    city: string
    town: string
    address: string
  }
  weChatInfo?: { nickname: string }
}
export type ProfileUser = Received<UserProfile['user']>

/** What one save changes: a single field, the three region ids, or the address with its position. */
export type ProfileChange = Partial<
  Record<'userNameCn' | 'mobile' | 'email' | 'photo', string> &
    Record<'jobStatus' | 'tripWay', ServerCode> &
    Record<'province' | 'city' | 'town', string> &
    Record<'address' | 'longitude' | 'latitude', string>
>

/** The root, a province, a city or a district of the receiving range. */
export interface ReceivingAreaNode {
  id: string
  text: string
  checked?: boolean
  children?: ReceivingAreaNode[]
}
export type RangeNode = Received<ReceivingAreaNode>

export interface ReceivingArea {
  /** The city in which the engineer works. */
  actualCity: { id: string; name: string }
  /** Its first element is the root. */
  treeList: ReceivingAreaNode[]
  /** The districts in the range. */
  idList: string[]
}

export interface SkillLevel1 {
  id: string
  name: string
  level2List: SkillLevel2[]
}

export interface SkillLevel2 {
  id: string
  name: string
  spBrandVoList: SkillBrand[]
}

export interface SkillBrand {
  /** Identifies this brand under this level-2 skill. */
  relationId: string
  name: string
  /** An address when `source` is 1, else a file id. */
  logo: string
  source: ServerCode
  selected: boolean | ServerCode
}

/** A chosen item of the skill chooser. `name` and `id` hold all three levels, joined by "/". */
export interface SkillChoice {
  name: string
  id: string
  /** The brand's `relationId`. */
  thirdId: string
  /** The position of the level-2 skill within its level-1 skill. */
  secondIndex: number
}

/** A brand that the engineer services. */
export interface ServiceBrand extends Pick<SkillBrand, 'relationId' | 'name' | 'selected'> {
  logoPic: string
  firstName: string
  secondName: string
}

/** The fields of a delivery address that a save sends. */
export interface AddressFields extends RegionIds {
  engineerId: string
  engineerName: string
  mobile: string
  address: string
  isDefault: ServerCode
}

export type AddressReceiver = Pick<AddressFields, 'engineerId' | 'engineerName' | 'mobile'>

export interface EngineerAddress extends AddressFields, RegionNames {
  id: string
}

export interface WorkCard {
  name: string
  title: string
  titleColor: string
  /** 1 left, 2 centre, anything else right. */
  logoPosition: ServerCode
  /** These two are addresses, but file ids on an electronic badge. */
  logo: string
  backgroudImg: string
  /** A file id. */
  userPhoto: string
  /** An electronic badge may also have ready addresses. */
  logoUrl?: string
  backgroudImgUrl?: string
  userPhotoUrl?: string
  userName: string
  /** The staff number. */
  userId: string
}

export interface InvitationCodeRecord {
  invitationCode: string
  /** 1: the code can be used now. */
  effectiveStatus: ServerCode
  effectiveTime: string
  failureTime: string
}

export interface ClockInDay {
  clockInDate: string
}

export interface IntegralRecord {
  updateDate: string
  /** 1: a clock-in. */
  sourceType: ServerCode
  /** 1: gained; anything else: taken off. */
  type: ServerCode
  integral: ServerCode
  remarks: string
}
