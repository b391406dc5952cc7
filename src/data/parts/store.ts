import type { CachePartInfo } from '../incident/step/localParts'

declare module '@/core/cache' {
  interface Cached {
    /** Which list and order the parts tab opens with. */
    cachePartInfo: CachePartInfo
  }
}
