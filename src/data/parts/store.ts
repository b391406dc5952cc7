export {}

declare module '@/core/cache' {
  interface Cached {
    /** Which list and order the parts tab opens with. */
    cachePartInfo: object
  }
}
