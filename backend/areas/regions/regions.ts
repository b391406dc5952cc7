/*
 * Turns the compact region codes into one tree of provinces, cities and districts when the module
 * loads, and answers lookups and calls from it. Other areas share the same nodes, so they must not
 * be changed in place.
 */
import * as api from '../../../src/data/regions/endpoints'
import type { AreaTreeNode } from '../../../src/data/regions/records'
import { handle, handleOpen } from '../../api'
import { regionCodes } from './regionCodes'

/** Reads an entry such as "01 东城区" that lies below the code `above`. */
function place(above: string, entry: string, children: AreaTreeNode[] = []): AreaTreeNode {
  const [code = '', text = ''] = entry.split(' ')
  // Codes are filled up to six digits: "31" gives 310000, "31" with "01" gives 310100, and "3101"
  // with "04" gives 310104.
  return { id: (above + code).padEnd(6, '0'), text, children }
}

export const provinces = Object.entries(regionCodes).map(([province, cities]) => {
  const provinceCode = province.slice(0, 2)
  const cityNodes = Object.entries(cities).map(([city, districts]) => {
    const cityCode = provinceCode + city.slice(0, 2)
    // Districts stand in one text, each as two digits, a space and a name without spaces. A text
    // with no match leaves the city with an empty child list.
    const districtNodes = districts.match(/\d\d \S+/g)?.map((entry) => place(cityCode, entry))
    return place(provinceCode, city, districtNodes)
  })
  return place('', province, cityNodes)
})

const china = (children: AreaTreeNode[]): AreaTreeNode => ({ id: '0', text: '中国', children })

export const findCity = (id: string) =>
  provinces.flatMap(({ children }) => children).find((city) => city.id === id)

/** The province, city and district of a code, as far down as the code goes. */
export function regionPath(id: string, nodes = provinces): AreaTreeNode[] {
  for (const node of nodes) {
    if (node.id === id) return [node]
    const below = regionPath(id, node.children)
    if (below.length) return [node, ...below]
  }
  // An unknown id gives an empty path, so callers must expect missing levels.
  return []
}

export const regionRoutes = [
  handle(api.getAreaTree, () => ({ data: china(provinces) })),

  handleOpen(api.getAreaTreeForSp, () => {
    // Copies the nodes, so the shared tree keeps its districts.
    const withoutDistricts = provinces.map((province) => ({
      ...province,
      children: province.children.map((city) => ({ ...city, children: [] })),
    }))
    return { data: china(withoutDistricts) }
  }),

  handleOpen(api.getSpCityRegionDictAll, ({ fields }) => {
    const districts = findCity(fields.tSpCityDict)?.children
    return { data: districts?.map(({ id, text }) => ({ id, regionName: text })) ?? null }
  }),
]
