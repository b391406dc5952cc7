/** A node of the area tree: below the root lie provinces, then cities, then districts. */
export interface AreaTreeNode {
  id: string
  text: string
  /** Empty where a branch ends. */
  children: AreaTreeNode[]
}
