/*
 * Declares the server calls around the parts of an order: station parts, local parts,
 * pre-positioned parts, personal stock and the delivery address. Each call is built by get, form
 * or json from a name and options, and its type arguments give the fields sent and, where
 * declared, the answer. The ids link the calls: the answer to saving a faulty part can carry the
 * partsApplyId that applying, cancelling and deleting take. For local parts a prefill call
 * supplies the data that localForms turns into a form, and the matching save takes the fields made
 * from that form.
 */
import { form, get, json, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, PageFields, Rows } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { EngineerAddress } from '../../profile/records'
import type { SlotFields } from '../photoTemplate'
import type {
  IncidentPartsInfo,
  LocalReceiptPrefill,
  LocalReturnPrefill,
  OrderAddress,
  PrePositionedPartRow,
  ReturnablePartRow,
  StationStockRow,
  Texts,
} from './records'
import type { PartNoReturnRouteParam } from './routes'

// The server takes the deletions and the cancellation as GET, although they write.

interface OfOrder {
  incidentId: string
}

/**
 * Shared by the station writes and the removals of local parts, so they show the same text while
 * they run.
 */
const submitting = { loading: '提交中...' }

/**
 * The answer includes partsMode and isAddLocalParts, on which partsButtonsOf bases the buttons of
 * the order.
 */
export const getParts = form<
  OfOrder & Texts<'projectId' | 'incidentCode'>,
  Data<IncidentPartsInfo>
>('QW_API_INC_GET_PARTS', sign)

// Station parts

export const getPartsName = get<
  Texts<'projectId' | 'partsCode'>,
  { partsReturn: { partsName?: string }[] }
>('PARTS_GET_NAME')
/**
 * The type admits only an empty partsApplyId, so this call can't address an existing application.
 * The id in the answer is optional, and callers must handle its absence.
 */
export const saveOldMaterial = form<
  OfOrder &
    Texts<'projectId' | 'partsCode' | 'barCode' | 'partsName' | 'remarks'> & { partsApplyId: '' },
  { partsReturn?: { partsApplyId?: string } }
>('PARTS_OLD_SAVE', { user: 'updateUser' }, submitting)
export const deleteReturn = get<Texts<'partsApplyId' | 'returnPartsId'>>(
  'PARTS_OLD_DELETE',
  submitting,
)

/**
 * Searching the stock and applying for a part share these fields, so both name the station and the
 * old part in the same way.
 */
type StationQuery = Texts<'projectId' | 'stationId' | 'oldPartCode' | 'oldBarCode'> & {
  invType: 'Station'
}

/**
 * The wanted part goes in partsCode, apart from oldPartCode. hasNext may be a code or a boolean,
 * so a plain truth test would take the text '0' for yes.
 */
export const findPartsQuantity = get<
  PageFields & StationQuery & { searchType: 1; partsCode: string },
  { rows: StationStockRow[]; hasNext: ServerCode | boolean }
>('PARTS_LIST')
/** `count` is a text for the user. */
export const partApply = form<
  OfOrder & StationQuery & Texts<'partsApplyId' | 'incidentCode' | 'newPartCode' | 'userPrice'>,
  { count?: string }
>('PARTS_APPLY', userId, submitting)
export const cancelApply = get<Texts<'partsBorrowId' | 'stationId' | 'partsApplyId'>>(
  'PARTS_CANCEL_APPLY',
  userId,
  submitting,
)

// Local parts

type LocalPartFields = OfOrder &
  Texts<'relationId' | 'partBarCode' | 'partsCode' | 'partsName' | 'mobile'>
export type ReceiptFields = LocalPartFields &
  Texts<'borrowId' | 'shippingDeler' | 'invoiceNo' | 'partsReceiveTime'>
/**
 * The photo slots travel as fields of their own next to the part and waybill data, as
 * returnFieldsOf builds them.
 */
export type ReturnFields = LocalPartFields &
  SlotFields &
  Texts<'returnId' | 'logisticsId' | 'logisticsNo' | 'partsReturnType' | 'signingBackTime'>

/**
 * borrowId is optional here, whereas the prefill of a return needs its relationId.
 */
export const toLocalBorrow = get<OfOrder & { borrowId?: string }, LocalReceiptPrefill>(
  'PARTS_LOCAL_GET_SHIPPERS',
)
/** Adds a part when `relationId` and `borrowId` are empty. */
export const localBorrowSave = form<ReceiptFields>('PARTS_LOCAL_ADD_BORROW', loading)
export const toLocalReturn = get<OfOrder & { relationId: string }, LocalReturnPrefill>(
  'PAPRT_LOCAL_RETURN_MODIFY',
)
/**
 * No answer type is declared. Whether a save was stored can be read from the reloaded form with
 * showsSaved.
 */
export const localReturnSave = form<ReturnFields>('PARTS_LOCAL_ADD_RETURN', loading)

/** `borrowId` names the receipt, or the return. */
type Removal = Texts<'relationId' | 'borrowId'>
export const removeLocalBorrow = get<Removal>('PARTS_LOCAL_REMOVE_BORROW', submitting)
export const removeLocalReturn = get<Removal>('PARTS_LOCAL_REMOVE_RETURN', submitting)

/**
 * The reason comes back as noBackReason of the return, where the card shows it as 【不归还原因】.
 */
export const localNoReturn = form<PartNoReturnRouteParam & { noBackReason: string }>(
  'PARTS_LOCAL_NORETUEN',
  loading,
)
/**
 * Takes the same route fields as localNoReturn, but its remark appears on the card as 【核销备注】.
 */
export const localWriteOff = form<PartNoReturnRouteParam & { disRemark: string }>(
  'PARTS_LOCAL_WRITEOFF',
  loading,
)

// Pre-positioned parts

export const selectLocalPartsForPage = form<
  PageFields & Texts<'projectId' | 'stationCode' | 'search'>,
  Rows<PrePositionedPartRow>
>('selectLocalPartsForPage', sign, userId)
/** The rows go back whole, as they were received. */
export const localPartsSubmit = json<OfOrder & { partsList: PrePositionedPartRow[] }>(
  'localPartsSubmit',
  loading,
)

// Personal stock, and the address that it is shipped to

export const getReturnPartsByIncident = form<
  PageFields & OfOrder & { searchText: '' },
  Rows<ReturnablePartRow>
>('getReturnPartsByIncident', sign, userId)

export const getEngineerAddress = form<OfOrder, Data<OrderAddress>>(
  'getEngineerAddress',
  sign,
  userId,
)
export const incReceiverAddressChooseList = form<PageFields & OfOrder, Rows<EngineerAddress>>(
  'incReceiverAddressChooseList',
  sign,
  userId,
)
/**
 * The chosen address is nested whole under partEngineerAddress, not spread into single fields.
 */
export const incReceiverAddressChooseSave = json<
  OfOrder & { partEngineerAddress: EngineerAddress }
>('incReceiverAddressChooseSave', sign, userId, loading)
/** Answers with the engineer who will receive the parts. */
export const toAddEngineerAddress = get<OfOrder, Data<Texts<'id' | 'userNameCn' | 'mobile'>>>(
  'toAddEngineerAddress',
  sign,
  userId,
)
