/*
 * Joins the parts of the account area into one `Area`: their routes in a single list, and their
 * state in the shared world.
 */
import type { Area } from '../../api'
import { accountRoutes, createAccounts } from './accounts'
import { agreementRoutes } from './agreements'
import { biometricRoutes, createBiometrics } from './biometrics'
import { passwordRoutes } from './passwords'
import { createRegistration, registrationRoutes } from './registration'
import { createSms } from './sms'
import { createWeChat, weChatRoutes } from './weChat'

declare module '../../world' {
  // Merges these fields into `World` for the type checker alone. At run time they are missing
  // until `seed` has run, so nothing may read them earlier.
  interface World {
    accounts: ReturnType<typeof createAccounts>
    biometrics: ReturnType<typeof createBiometrics>
    weChat: ReturnType<typeof createWeChat>
    sms: ReturnType<typeof createSms>
    registration: ReturnType<typeof createRegistration>
  }
}

export const accountArea: Area = {
  seed(world) {
    // New state for each world, so that two backends share no accounts or sessions.
    world.accounts = createAccounts()
    world.biometrics = createBiometrics()
    world.weChat = createWeChat()
    world.sms = createSms()
    world.registration = createRegistration()
  },
  routes: [
    ...accountRoutes,
    ...passwordRoutes,
    ...biometricRoutes,
    ...weChatRoutes,
    ...agreementRoutes,
    ...registrationRoutes,
  ],
}
