import type { Area } from './api'
import { accounts, createAccounts } from './areas/accounts'
import { agreements } from './areas/agreements'
import { biometrics, createBiometrics } from './areas/biometrics'
import { createFiles, files } from './areas/files'
import { home } from './areas/home'
import { createObjectStore, objectStore } from './areas/objectStore'
import { passwords } from './areas/passwords'
import { regions } from './areas/regions'
import { createRegistration, registration } from './areas/registration'
import { createService, service } from './areas/service'
import { createSms } from './areas/sms'
import { createWeChat, weChat } from './areas/weChat'

/** Every business area. A new one is added here: its endpoints, and its records below. */
export const areas: Area[] = [
  service,
  accounts,
  passwords,
  biometrics,
  weChat,
  agreements,
  registration,
  regions,
  objectStore,
  files,
  home,
]

/** All records, made afresh for each server. */
export function createWorld() {
  return {
    service: createService(),
    accounts: createAccounts(),
    biometrics: createBiometrics(),
    weChat: createWeChat(),
    sms: createSms(),
    registration: createRegistration(),
    objectStore: createObjectStore(),
    files: createFiles(),
  }
}

export type World = ReturnType<typeof createWorld>
