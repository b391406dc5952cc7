import { addToStore } from '@/core/store'

const defaults = () => ({
  /** Real-name state: 0 none, 1 verified, 2 failed, 3 in progress. */
  isShiMingFlag: 1,
  /** The home tab must reload the service area. */
  isProShuaXin: true,
  productLine: [] as object[],
})
addToStore(defaults, { perUser: ['isShiMingFlag'] })

declare module '@/core/store' {
  interface Store extends ReturnType<typeof defaults> {}
}

declare module '@/core/bus' {
  interface BusEvents {
    /** The list of delivery addresses has changed. */
    shuaXinAddress: []
  }
}
