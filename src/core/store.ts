import { reactive } from 'vue'
import { $bus } from './bus'

/** The customer's signature on one work order, handed from page to page. */
export interface OrderSignature {
  qinMinUrl: string
  qinMinId: string
  /** The customer has accepted the service statement. */
  isDetailShengMIng: boolean
}

const defaults = () => ({
  /** The work-order detail must reload when it shows again. */
  flagImgAppGenXin: false,
  /** The work-order lists must reload when they show again. */
  isWrokerGenXiin: true,
  /** The home tab, not the work-order tab, was shown last. */
  isTiaoHome: false,
  /** The detail screen in front is the read-only one. */
  isChaKanPage: false,
  /** Real-name state: 0 none, 1 verified, 2 failed, 3 in progress. */
  isShiMingFlag: 1,
  /** By `incidentId`: a second detail page may live above the first. */
  signatures: {} as Record<string, OrderSignature>,
  /** The text of the last chat frame, in a record of its own for each frame. */
  jieShouInfo: null as { data: string } | null,
  is_open_socket: false,
  /** What the video page and the document preview show. */
  videoImgUrl: '',
  /** The HTML that the next agreement page shows. */
  xieYiData: '',
  /** The address that the assistant's web view opens. */
  jiQiRenPath: '',
  knowledgeSearchDataState: '',
  knowledgeSearchDataStateTitle: '',
  /** The tab to show when a page comes back. */
  tabIndex: undefined as number | undefined,
  /** The home tab must reload the service area. */
  isProShuaXin: true,
  productLine: [] as object[],
  /** Carried between the pages of the password recovery. */
  mobileKey: '',
  unameKey: '',
  /** Back to the certificates after an exam. */
  myPageZhengShuTab: false,
  /** Files go to the back end itself instead of the object store. */
  isOldUpload: false,
})

/** What pages share while the app runs; nothing of it is kept. */
export const $store = reactive(defaults())

export function signatureOf(incidentId: string): OrderSignature {
  return ($store.signatures[incidentId] ??= {
    qinMinUrl: '',
    qinMinId: '',
    isDetailShengMIng: false,
  })
}

/** The order has left its step, and the next one wants a signature of its own. */
export function forgetSignature(incidentId: string): void {
  Object.assign(signatureOf(incidentId), { qinMinUrl: '', qinMinId: '' })
}

/** Forgets what belonged to the user who signs out. */
export function forgetUser(): void {
  $store.signatures = {}
  $store.isShiMingFlag = 1
  $store.flagImgAppGenXin = false
}

// An expired login keeps the user's data for the next sign-in, unless that is another user's.
$bus.on('userChanged', forgetUser)
