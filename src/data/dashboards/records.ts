import type { OrEmpty, ServerCode } from '@/core/values'

/** The unclosed orders of a scope, by state. */
export interface OpenCounts {
  waitReceiveIncCount: ServerCode
  waitAssignmentIncCount: ServerCode
  waitGrabIncCount: ServerCode
  inProcessIncCount: ServerCode
  /** A fraction from 0 to 1. */
  nonComplianceRate: ServerCode
}

export interface IncStatistics extends OpenCounts {
  incTotal: ServerCode
  /** A fraction from 0 to 1. */
  totalComplianceRate: ServerCode
  nonCloseTotal: ServerCode
}

export interface ProductLineTotal {
  id: string
  name: string
  total: ServerCode
}

/** One project with its counts. Both rates are in percent. */
export interface ProjectIncRow {
  projectId: string
  projectName: string
  daijiedian: ServerCode
  daifenpei: ServerCode
  daiqiangdan: ServerCode
  chulizhong: ServerCode
  yiwancheng: ServerCode
  /** Unclosed and overdue. */
  chaoqi: ServerCode
  chaoQiRate: ServerCode
  totalIncCount: ServerCode
  totalComplianceRate: ServerCode
}

/** A result of the hub's search over all work orders. */
export interface FoundIncidentRow {
  id: string
  incidentCode: string
  incidentStatus: ServerCode
  incidentStatusName: string
  projectName: string
  incTypeName: string
  incCreateDate: string
}

export interface PurviewCounts extends OpenCounts {
  overdueIncCount: ServerCode
  completedIncCount: ServerCode
}

export interface StationPurviewRow extends PurviewCounts {
  stationId: string
  stationNo: string
  stationName: string
}

export interface ProjectPurviewRow extends PurviewCounts {
  projectId: string
  projectName: string
}

/** Numbers of orders by the name of a status or a city, in the order to show. */
export type CountsByName = Record<string, ServerCode>

/** A station's unclosed orders, and the overdue ones among them. */
export interface StationBacklog {
  total: ServerCode
  overdue: ServerCode
}

/** The orders opened (`count`) and closed (`gCount`) in a day or a month. */
export interface PeriodCounts {
  date: string
  count: ServerCode
  gCount: ServerCode
  /** The overdue rate in percent. */
  cRate: ServerCode
}

export interface CityRanking {
  /** The rank, from 1. */
  orderNo: ServerCode
  areaId: string
  areaName: string
  productCount: ServerCode
  amount: ServerCode
}

export const saleLabels = {
  customerName: '客户名称：',
  saleDate: '销售日期：',
  productName: '产品名称：',
  equCount: '设备数量：',
  activeCount: '主动服务数量：',
  passiveCount: '被动服务数量：',
  deliveryStationNo: '交付网点：',
  salespersonName: '销售人：',
  alreadyServedCount: '已服务次数：',
  amountReached: '达成金额：',
}
export type SaleRecord = Record<keyof typeof saleLabels, ServerCode>

export interface CityVisitRow {
  cityName: string
  areaId: string
  incCount: ServerCode
  /** `tem2` is the lowest temperature, `tem1` the highest. */
  weatherInfo: OrEmpty<Record<'cityName' | 'wea' | 'tem1' | 'tem2' | 'weaImg', string>>
}

export interface StationVisitRow {
  stationNo: string
  incCount: ServerCode
}
