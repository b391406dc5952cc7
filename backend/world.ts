import type { Area } from './api'
import { accounts, createAccounts } from './areas/accounts'
import { agreements } from './areas/agreements'
import { biometrics, createBiometrics } from './areas/biometrics'
import { createFiles, files } from './areas/files'
import { createHome, home } from './areas/home'
import { incidentDetail } from './areas/incidentDetail'
import { incidentKnowledge } from './areas/incidentKnowledge'
import { incidentLists } from './areas/incidentLists'
import { createIncidents } from './areas/incidentSeed'
import { incidentSteps } from './areas/incidentSteps'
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
