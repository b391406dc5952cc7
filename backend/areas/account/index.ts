import { legacy, type Area } from '../../api'
import { accounts, createAccounts } from './accounts'
import { agreements } from './agreements'
import { biometrics, createBiometrics } from './biometrics'
import { passwords } from './passwords'
import { createRegistration, registration } from './registration'
import { createSms } from './sms'
import { createWeChat, weChat } from './weChat'

declare module '../../world' {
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
    world.accounts = createAccounts()
    world.biometrics = createBiometrics()
    world.weChat = createWeChat()
    world.sms = createSms()
    world.registration = createRegistration()
  },
  routes: [
    ...legacy(accounts),
    ...legacy(passwords),
    ...legacy(biometrics),
    ...legacy(weChat),
    ...legacy(agreements),
    ...legacy(registration),
  ],
}
