import type { AreaTreeNode } from '../../../src/data/regions/records'
import type { LegacyArea } from '../../api'
import { regionCodes } from './regionCodes'

/** Reads an entry such as "01 东城区" that lies below the code `above`. */
function place(above: string, entry: string, children: AreaTreeNode[] = []): AreaTreeNode {
  const [code = '', text = ''] = entry.split(' ')
  return { id: (above + code).padEnd(6, '0'), text, children }
}

export const provinces = Object.entries(regionCodes).map(([province, cities]) => {
  const provinceCode = province.slice(0, 2)
  const cityNodes = Object.entries(cities).map(([city, districts]) => {
    const cityCode = provinceCode + city.slice(0, 2)
    const districtNodes = districts.match(/\d\d \S+/g)?.map((entry) => place(cityCode, entry))
    return place(provinceCode, city, districtNodes)
  })
  return place('', province, cityNodes)
})

const china = (children: AreaTreeNode[]): AreaTreeNode => ({ id: '0', text: '中国', children })

export const findCity = (id: string) =>
  provinces.flatMap(({ children }) => children).find((city) => city.id === id)

export const regions: LegacyArea = {
  getAreaTree: () => ({ data: china(provinces) }),

  getAreaTreeForSp: {
    open: true,
    answer: () => {
      const withoutDistricts = provinces.map((province) => ({
        ...province,
        children: province.children.map((city) => ({ ...city, children: [] })),
      }))
      return { data: china(withoutDistricts) }
    },
  },

  QW_API_getSpCityRegionDictAll: {
    open: true,
    answer: ({ text }) => ({
      data: findCity(text('tSpCityDict'))?.children.map(({ id, text: regionName }) => ({
        id,
        regionName,
      })),
    }),
  },
}
