import { addToStore } from '@/core/store'

const defaults = () => ({
  /** What the video page and the document preview show. */
  videoImgUrl: '',
  /** Files go to the back end itself instead of the object store. */
  isOldUpload: false,
})
addToStore(defaults)

declare module '@/core/store' {
  interface Store extends ReturnType<typeof defaults> {}
}
