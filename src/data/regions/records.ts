/** A node of the area tree: below the root lie provinces, then cities, then districts. */
export interface AreaTreeNode {
  id: string
  text: string
  /** Empty where a branch ends. */
  children: AreaTreeNode[]
}

/** A district of a city, as the registration form lists it. */
export interface District {
  id: string
  regionName: string
}

/** A province, city or district. A region is a list of them, from the province down. */
export type Place = Pick<AreaTreeNode, 'id' | 'text'>

export type RegionIds = Record<'provinceId' | 'cityId' | 'countyId', string>
export type RegionNames = Record<'provinceName' | 'cityName' | 'countyName', string>
