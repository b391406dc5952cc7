/** One choice of a dictionary that the server maintains. */
export interface DictEntry {
  name: string
  /** May arrive as a number: compare it with `is`. */
  value: string
}
