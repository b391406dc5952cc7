import { addToStore } from '@/core/store'

const defaults = () => ({
  /** The certification began on the certificates page, so the exam returns there. */
  myPageZhengShuTab: false,
})
addToStore(defaults)

declare module '@/core/store' {
  interface Store extends ReturnType<typeof defaults> {}
}

declare module '@/core/cache' {
  interface Cached {
    /** The ids of the user's service districts, joined by ",". The home tab writes it. */
    baoMingAreaId: string
  }
}
