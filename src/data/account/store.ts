import { addToStore } from '@/core/store'
import type { MarkedAgreement } from '../home/records'

const defaults = () => ({
  /** What the next agreement page shows: its HTML, or an agreement that is to be accepted. */
  xieYiData: '' as string | MarkedAgreement,
  /** Carried between the pages of the password recovery. */
  mobileKey: '',
  unameKey: '',
})
addToStore(defaults)

declare module '@/core/store' {
  interface Store extends ReturnType<typeof defaults> {}
}

declare module '@/core/cache' {
  interface Cached {
    roleid: string
    projectRoleid: string
    stationId: string
    isSpUser: number | string
    phoneModel: string
    clientId: string
    /** The push service's id of this installation. */
    clientInfo: object
    weiOpenid: string
  }
}
