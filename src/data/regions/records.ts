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
