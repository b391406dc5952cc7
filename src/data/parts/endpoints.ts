import { form, get, json, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, PageFields, Rows } from '@/core/request/endpoint'
import type { ApiPathKey } from '@/core/request/apiPaths'
import type { ServerCode } from '@/core/values'
import type { CourierFields, ReturnWarehouseInfo } from './logistics'
import type { PartDetailRecord } from './partDetail'
import type { PartTagRecord } from './pendingLists'
import type { ReturnPhotoTemplate, SlotFields } from './photoTemplate'
import type { PartsIncidentRow } from './records'
import type {
  ApplyPartRow,
  ApplyType,
  StockBarcodeRow,
  StockPartRow,
  StockReturnRow,
} from './stock'
import type { UseTypeFields } from './useTypes'

const paged = <Filter, Row>(key: ApiPathKey) =>
  form<PageFields & Filter, Rows<Row>>(key, sign, userId)

interface OfOrder {
  incidentId: string
}

export interface PendingFilter extends Partial<OfOrder> {
  searchText: string
  /** Only parts whose shipping data is missing. */
  showNoShippingInfo?: 'yes'
  /** Only parts that can be signed for. */
  showCanReceiveInfo?: 'yes'
  /** Only parts that can be returned in a batch. */
  showCanExchangeBatch?: 'yes'
}

// The pending lists

const pendingList = paged<PendingFilter, PartsIncidentRow>
export const getIncForDshPartsList = pendingList('getIncForDshPartsList')
export const getIncForDtfPartsList = pendingList('getIncForDtfPartsList')
export const getIncForDhxPartsList = pendingList('getIncForDhxPartsList')
export const getIncForLsbjPartsList = pendingList('getIncForLsbjPartsList')

/** `partsType`: "1" to receive, "2" to return or write off, "3" history. */
export const partsDetail = get<{ partsId: string; partsType: string }, PartDetailRecord>(
  'QW_API_PARTS_GET_DETAIL',
)

/** Replaces all return attachments of the order by the given file ids. */
export const updateIncPartReturnFile = form<OfOrder & { partsReturnFile: string }>(
  'QW_API_INC_updateIncPartReturnFile',
  sign,
  loading,
)
export const getGqd = paged<OfOrder, PartTagRecord>('getGqd')
/** The packing list and the tag sheet. The file id of the PDF comes as `msg`. */
export const getZxdFileId = form<OfOrder>('getZxdFileId')
export const getGqdFileId = form<OfOrder>('getGqdFileId')

// Receiving. In a batch, `partsId` holds the ids joined by ",".

export const myMarkQuality = form<{ id: string; qualityState: 0 | 1 }>('myMarkQuality', loading)
export const myReceiver = json<OfOrder & { incidentCode: string; list: string[] }>(
  'myReceiver',
  loading,
)
export const editShippingInfoBatch = form<
  OfOrder & { partsId: string; shippingDeler: ServerCode; invoiceNo: string; mobile: string }
>('editShippingInfoBatch')
export const editPartsReceiveTimeBatch = form<
  OfOrder & { partsId: string; partsReceiveTime: string }
>('editPartsReceiveTimeBatch', loading)

// Marking the use

interface OfPart {
  projectId: string
  partId: string
}

export const editExchangeUseType = form<UseTypeFields>('editExchangeUseType', loading)
export const getNewPartsBarCode = form<
  OfPart & { exchangeUseType: ServerCode; searchText: string },
  Data<string[]>
>('getNewPartsBarCode')

// Returning

export const getProConfig = get<{ projectId: string }, Data<ReturnPhotoTemplate>>('getProConfig')
/** A write, although the server takes it as GET. */
export const savePartsReturnInfoBatch = get<
  SlotFields & {
    partsId: string
    logisticsId: ServerCode
    logisticsNo: string
    mobile: string
    signatureTime: string
    sysFileId: string
  }
>('savePartsReturnInfoBatch')
/** `userStockIdStr` holds catalogue ids of parts, joined by ",". */
export const getPartStore = form<{ userStockIdStr: string }, ReturnWarehouseInfo>('getPartStore')
export const getPartStoreByProjectId = form<{ projectId: string }, ReturnWarehouseInfo>(
  'getPartStoreByProjectId',
)
export const batchReturnByIncident = json<
  SlotFields & CourierFields & OfOrder & { incidentCode: string; applyRelationIdsStr: string }
>('batchReturnByIncident', loading)

// The personal stock

export const getUserStockList = paged<{ searchText: string }, StockPartRow>('getUserStockList')
export const getPartsBarCode = form<OfPart, Data<StockBarcodeRow[]>>('getPartsBarCode')
export const getChaKanPartsBarCode = get<OfPart, Data<StockBarcodeRow[]>>('getChaKanPartsBarCode')
export const batchReturnByUserStock = json<CourierFields & { list: StockReturnRow[] }>(
  'batchReturnByUserStock',
  loading,
)

// Applying

const applyList = paged<{ projectId: string; searchText: string }, ApplyPartRow>
export const getPartUserStockList = applyList('getPartUserStockList')
export const getPartsBaseList = applyList('getPartsBaseList')
/** `data` is the JSON text of a list of `AppliedPart`. */
export const savePartBatch = form<OfOrder & { type: ApplyType; data: string }>(
  'savePartBatch',
  loading,
)
