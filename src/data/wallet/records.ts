import type { ServerCode } from '@/core/values'

/** The real-name verification of a service provider's engineer. */
export interface SpUser {
  /** 0 not certified, 1 certified, 2 failed, 3 in progress. */
  isCertification: ServerCode
  /** 1: a new service provider. */
  isNewSp: ServerCode
}
