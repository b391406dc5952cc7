/*
 * Holds the goods, services and payees that paid orders draw on and answers the requests that fill
 * the order form. Saving an order goes back to the same tables, to check its prices and its payee,
 * so what the form offers and what is accepted cannot drift apart. Ids and codes come from a row's
 * position, which means that inserting a row renumbers those after it.
 */
import * as api from '../../../src/data/paidOrders/endpoints'
import type { CatalogueRow, Payee } from '../../../src/data/paidOrders/records'
import { handle, page, Refusal } from '../../api'
import { projects } from '../incident/process'

/**
 * `as const` keeps each row a tuple, so the name is typed as text and the price as a number. The
 * first row becomes bj1 with code BJ1001, the twelfth bj12 with BJ1012.
 */
const spareParts = (
  [
    ['激光打印机硒鼓', '黑色 3000 页', 268],
    ['定影器组件', '220V', 459.9],
    ['搓纸轮', '纸盒 1', 35.1],
    ['分页器', '通用', 20.2],
    ['固态硬盘', '512GB SATA', 329],
    ['内存条', 'DDR4 16GB', 219],
    ['台式机电源', '300W', 168],
    ['投影仪灯泡', '240W', 560],
    ['针式打印机色带', '12.7mm × 10m', 18.5],
    ['热敏打印头', '80mm', 145],
    ['千兆光模块', '单模 10km', 96],
    ['六类网线', '3m', 9.9],
  ] as const
).map(([partName, specification, salePrice], index) => ({
  id: `bj${index + 1}`,
  partName,
  partCode: `BJ${1001 + index}`,
  specification,
  salePrice,
}))

const serviceItems = (
  [
    ['上门检测', 80],
    ['整机清洁保养', 120],
    ['系统重装', 100],
    ['数据迁移', 200],
    ['设备移机', 150],
  ] as const
).map(([itemName, salePrice], index) => ({
  id: `fw${index + 1}`,
  itemName,
  itemCode: `FW${2001 + index}`,
  salePrice,
}))

/**
 * Order lines are looked up here by id alone, so ids must be unique across both kinds; the
 * prefixes bj and fw see to that.
 */
export const catalogue: CatalogueRow[] = [...spareParts, ...serviceItems]

/**
 * Values are positions as text, starting at 1. Reordering the names changes what a value already
 * sent stands for.
 */
const options = (...names: string[]) =>
  names.map((name, index) => ({ name, value: `${index + 1}` }))
export const invoiceContents = options('商品明细', '维修服务费', '办公设备配件')

const shanghai: Payee = {
  payeeOrganizationId: '1',
  payeeOrganizationName: '青梧云修（上海）有限公司',
  payeeCompanyId: 'zd1',
  payeeCompanyName: '徐汇服务站',
  stationNumber: 'ZD0101',
}
const finance: Payee = {
  payeeOrganizationId: '2',
  payeeOrganizationName: '青桐澄川科技有限公司',
  payeeCompanyId: 'zd2',
  payeeCompanyName: '静安服务站',
  stationNumber: 'ZD0102',
}

/** By project id. The other projects have no payee. */
export const payees: Partial<Record<string, Payee>> = {
  [projects.office.id]: shanghai,
  [projects.bank.id]: finance,
  [projects.network.id]: shanghai,
  [projects.stores.id]: shanghai,
}

/**
 * A row has either the part fields or the item fields, and `?.` skips the missing pair. Blank text
 * is contained in every field, so it returns all rows.
 */
const matching = (rows: CatalogueRow[], text: string) =>
  rows.filter(({ partName, partCode, itemName, itemCode }) =>
    [partName, partCode, itemName, itemCode].some((field) => field?.includes(text.trim())),
  )

export const catalogueRoutes = [
  handle(api.getBwProjects, () => ({
    data: Object.values(projects).map(({ id, name }) => ({ id, projectShortname: name })),
  })),

  handle(api.getPayee, ({ fields }) => {
    const payee = payees[fields.projectId]
    if (!payee) throw new Refusal('该项目未配置收款方')
    return { data: { value: payee.payeeOrganizationId, name: payee.payeeOrganizationName } }
  }),

  handle(api.getPayeeServiceStation, ({ fields }) => {
    // Looks up by organisation rather than by project, and answers an unknown one with null
    // instead of a refusal.
    const payee = [shanghai, finance].find((one) => one.payeeOrganizationId === fields.payee)
    if (!payee) return { data: null }
    const { payeeCompanyId: id, payeeCompanyName, stationNumber } = payee
    return { data: { id, serviceStationName: payeeCompanyName, serviceStationCode: stationNumber } }
  }),

  handle(api.getPaymentOptions, () => ({
    payment: options('扫码支付', '其他方式'),
    payment2Type: options('对公转账', '现金', '刷卡'),
    bwTnvoiceContent: invoiceContents,
  })),

  handle(api.getSpareParts, (call) => page(call, matching(spareParts, call.fields.searchText))),
  handle(api.getServiceItems, (call) => page(call, matching(serviceItems, call.fields.searchText))),
]
