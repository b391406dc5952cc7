import {
  form,
  loading,
  sign,
  userId,
  type Data,
  type PageFields,
  type Rows,
} from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { OrderId } from '../order/incidentDetail'
import type { DeliveryChoice, DeliveryInfo, DeliveryRecord } from './deliveryInfo'

/** Despite its name it only reads: the order's delivery record, empty until one is saved. */
export const incDeliveryAdd = form<OrderId, Data<DeliveryInfo>>('incDeliveryAdd')

/** `data` is the id of the saved record. */
export const incDeliverySave = form<DeliveryRecord, Data<ServerCode>>('incDeliverySave', loading)

type Query = PageFields & { search: string; resourceType?: 1; serviceStationNo?: string }
type Choices = Rows<DeliveryChoice>

export const listServiceStation = form<Query, Choices>('listServiceStation', sign, userId)
export const listEngineer = form<Query, Choices>('listEngineer', sign, userId)
export const listSpUser = form<Query, Choices>('listSpUser', sign, userId)
