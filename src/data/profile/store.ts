import { addToStore } from '@/core/store'
import type { ServiceBrand, SkillChoice } from './records'

const defaults = () => ({
  /** Real-name state: 0 none, 1 verified, 2 failed, 3 in progress. */
  isShiMingFlag: 1,
  /** The home tab must reload the service area. */
  isProShuaXin: true,
  /** The engineer's skills, as the page of the chosen skills has last shown them. */
  productLine: [] as ServiceBrand[],
})
addToStore(defaults)

declare module '@/core/store' {
  interface Store extends ReturnType<typeof defaults> {}
}

declare module '@/core/bus' {
  interface BusEvents {
    /** The list of delivery addresses has changed. */
    shuaXinAddress: []
    /** The skill chooser hands its choice back to the page that opened it. */
    productLine: [choices: SkillChoice[]]
  }
}

declare module '@/core/cache' {
  interface Cached {
    /** What the skill chooser starts with when it is to hand its choice back. */
    productLine: SkillChoice[]
  }
}
