import { addToStore } from '@/core/store'
import type { ServiceBrand, SkillChoice } from './records'

const defaults = () => ({
  /** Real-name state: 0 none, 1 verified, 2 failed, 3 in progress. */
  isShiMingFlag: 1,
  /** The home tab must reload the service area. */
  isProShuaXin: true,
  /** The engineer's skills, as last loaded by the home tab or the skills list. */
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
    /** The initial choice of the skill chooser in hand-back mode. */
    productLine: SkillChoice[]
  }
}
