export {}

declare module '@/core/cache' {
  interface Cached {
    /** Both tell the course page that an item of this course has been read to its end. */
    courseId: string
    documentFinish: boolean
  }
}

declare module '@/core/bus' {
  interface BusEvents {
    'ly-show-watermark': []
    'ly-hide-watermark': []
  }
}
