import type { ServerCode } from '@/core/values'

/** One choice of a dictionary that the server maintains. */
export interface DictEntry {
  name: string
  value: ServerCode
}
