/*
 * Serves invented sales figures by city, customer and province. The sales are built once, when the
 * module loads, and the routes only aggregate that fixed data, so their answers agree with each
 * other. Sale dates count back from the load time and do not move while the process runs.
 */
import dayjs from 'dayjs'
import { dateText } from '@/core/values/dates'
import * as api from '@/data/dashboards/endpoints'
import { handle } from '../../api'
import { figure } from './counts'

/**
 * Sales take customers and products in turn by their index, so reordering or extending either list
 * changes the generated sales.
 */
const customers = ['远航保险', '江南银行', '仁和医院', '云帆便利']
const products = ['年度巡检包', '延保服务', '驻场运维']

/** In the order of the ranking. */
const cities = [
  { areaId: '310100', areaName: '上海市', province: '上海', station: 'ZD0101', sales: 6 },
  { areaId: '110100', areaName: '北京市', province: '北京', station: 'ZD0301', sales: 5 },
  { areaId: '440300', areaName: '深圳市', province: '广东', station: 'ZD0402', sales: 3 },
  { areaId: '330100', areaName: '杭州市', province: '浙江', station: 'ZD0201', sales: 2 },
  { areaId: '510100', areaName: '成都市', province: '四川', station: 'ZD0501', sales: 1 },
].map(({ sales, ...city }) => ({
  ...city,
  sales: Array.from({ length: sales }, (_, index) => ({
    customerName: customers[index % customers.length] ?? '',
    saleDate: dateText(dayjs().subtract(9 + index * 17, 'day')),
    productName: products[index % products.length] ?? '',
    equCount: figure(8, 60, city.areaId, index),
    activeCount: 4,
    passiveCount: 12,
    deliveryStationNo: city.station,
    salespersonName: index % 2 ? '沈佳' : '周立群',
    alreadyServedCount: figure(0, 9, city.areaId, index),
    amountReached: figure(60, 70, city.areaId, index) * 100,
  })),
}))

/**
 * The five cities hold 6 + 5 + 3 + 2 + 1 = 17 sales, the base for the customer proportions. The
 * first customer has 7 of them, a share of about 0.41.
 */
const allSales = cities.flatMap(({ sales }) => sales)
/**
 * Follows the order of `customers` and leaves out those without a sale, as happens in cities with
 * fewer than four sales.
 */
const byCustomer = (sales: typeof allSales) =>
  customers
    .map((name) => ({ name, count: sales.filter((sale) => sale.customerName === name).length }))
    .filter(({ count }) => count)

/**
 * The ranking numbers the cities by position and does not sort. It still matches the amounts,
 * since a sale is worth 6000 to 7000: six sales make at least 36000, five at most 35000. Changing
 * the sales counts or that range can break this.
 */
export const salesRoutes = [
  handle(api.salesCityRanking, () => ({
    cityRankings: cities.map(({ areaId, areaName, sales }, index) => ({
      orderNo: index + 1,
      areaId,
      areaName,
      productCount: sales.length,
      amount: sales.reduce((sum, sale) => sum + sale.amountReached, 0),
    })),
  })),

  handle(api.salesByCustomer, () => ({
    cusStatistics: byCustomer(allSales).map(({ name, count }) => ({
      customerName: name,
      cusProductProportion: count / allSales.length,
    })),
  })),

  handle(api.salesByProvince, () => ({
    areaStatistics: cities.map(({ province, sales }) => ({
      areaName: province,
      areaProductCount: sales.length,
    })),
  })),

  handle(api.salesOfCity, ({ fields }) => {
    // An unknown city gets empty lists, not an error.
    const sales = cities.find(({ areaId }) => areaId === fields.areaId)?.sales ?? []
    return {
      cusStatistics: byCustomer(sales).map(({ name, count }) => ({
        customerName: name,
        customerValue: String(count),
      })),
      productList: sales,
    }
  }),
]
