import { form, get, json, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, NoFields, PageFields, Rows } from '@/core/request/endpoint'
import type {
  AddressFields,
  ClockInDay,
  EngineerAddress,
  IntegralRecord,
  InvitationCodeRecord,
  ProfileChange,
  ReceivingArea,
  ReceivingAreaNode,
  SkillLevel1,
  SkillLevel2,
  UserProfile,
  WorkCard,
} from './records'

// Personal data
export const userInfo = get<NoFields, UserProfile>('userInfo')
/** `id` is the user's `itCode`. */
export const modify = form<{ id: string } & ProfileChange>('modify', sign)
export const unlinkWeChat = form('QW_API_unlinkWeChat')

// Receiving range
type TreeList = { treeList: ReceivingAreaNode[] }
export const getReceivingRange = form<NoFields, TreeList>('getReceivingRange')
export const getUserReceivingArea = get<NoFields, ReceivingArea>(
  'QW_API_getUserReceivingArea',
  loading,
)
/** The districts of the city `parentIds`; those in the user's range are `checked`. */
export const getUserArea = get<{ parentIds: string }, TreeList>('QW_API_getUserArea', loading)
/** `areaIds`: all districts of the new range, joined by ",". */
export const saveUserReceivingArea = form<{ areaIds: string }>('QW_API_saveUserReceivingArea')

// Skills; `userId` is the user's `itCode`
export const getProductLine = form<{ parentId: ''; userId: string }, { level1: SkillLevel1[] }>(
  'QW_SP_get_productLine',
  loading,
)
export const getProductBrand = form<{ parentId: string; userId: string }, { list: SkillLevel2[] }>(
  'QW_SP_get_productBrand',
)
/** `brandId`: the `relationId`s of the complete choice, joined by ",". */
export const addUserProductBrand = form<{ userId: string; brandId: string }>(
  'QW_SP_add_user_productBrand',
)
export const removeUserProductBrand = form<{ relationId: string }>(
  'QW_SP_remove_user_productBrand',
  loading,
)

// Delivery addresses
/** `engineerName` is a search keyword. */
export const getShouHuoAddressList = form<
  PageFields & { engineerName?: string },
  Rows<EngineerAddress>
>('getShouHuoAddressList', sign, userId)
export const saveShouHuoAddressList = form<AddressFields>('saveShouHuoAddressList')
export const modifyShouHuoAddressList = form<AddressFields & { id: string }>(
  'modifyShouHuoAddressList',
)
export const removeShouHuoAddressList = form<{ id: string }>('removeShouHuoAddressList')
/** Adds an address from the parts of a work order. */
export const doAddEngineerAddress = json<AddressFields>('doAddEngineerAddress', loading)

// Work badges
export const getCardList = get<{ userId: string }, Data<WorkCard[]>>('QW_API_getCardList')

// Invitation codes
export const getInvitationCode = form<NoFields, Data<InvitationCodeRecord>>(
  'QW_SP_get_InvitationCode',
)
export const getMyInvitationUsers = form<NoFields, { rows: object[] }>(
  'QW_SP_get_MyInvitationUsers',
)
export const getMyInvitationCodeLog = form<NoFields, { rows: InvitationCodeRecord[] }>(
  'QW_SP_get_history_InvitationCode',
)

// Daily clock-in and points
export const clockInRecord = form<
  { itCode: string; startclockInTime: string; endclockInTime: string },
  Data<ClockInDay[]>
>('QW_API_clockInRecord')
export const clockIn = get<{ itCode: string }>('QW_API_clockIn', { path: '/:itCode' })
export const geIntegralRecords = get<PageFields & { itcode: string }, Rows<IntegralRecord>>(
  'QW_API_geIntegralRecords',
)
