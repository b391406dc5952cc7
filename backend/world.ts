import type { Area } from './api'
import { accounts, createAccounts } from './areas/account/accounts'
import { agreements } from './areas/account/agreements'
import { biometrics, createBiometrics } from './areas/account/biometrics'
import { createFiles, files } from './areas/files/files'
import { createHome, home } from './areas/home/home'
import { incidentDetail } from './areas/incident/detail'
import { incidentKnowledge } from './areas/incident/knowledge'
import { incidentLists } from './areas/incident/lists'
import { createIncidents } from './areas/incident/seed'
import { incidentSteps } from './areas/incident/steps'
import { createObjectStore, objectStore } from './areas/files/objectStore'
import { passwords } from './areas/account/passwords'
import { regions } from './areas/regions/regions'
import { createRegistration, registration } from './areas/account/registration'
import { createService, service } from './areas/service/service'
import { createSms } from './areas/account/sms'
import { createWeChat, weChat } from './areas/account/weChat'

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
  incidentDetail,
  incidentSteps,
  incidentLists,
  incidentKnowledge,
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
    home: createHome(),
    incidents: createIncidents(),
  }
}

export type World = ReturnType<typeof createWorld>
