import type { SysFile } from '../files/records'

declare module '@/core/cache' {
  interface Cached {
    /** The photos of a downstream fee that was approved at once, for the upstream form. */
    jiaoFuShangYouImgData: SysFile[]
  }
}
