import type { Area } from './api'
import { accounts, createAccounts } from './areas/accounts'
import { createFiles, files } from './areas/files'
import { home } from './areas/home'
import { createObjectStore, objectStore } from './areas/objectStore'
import { createService, service } from './areas/service'

/** Every business area. A new one is added here: its endpoints, and its records below. */
export const areas: Area[] = [service, accounts, objectStore, files, home]

/** All records, made afresh for each server. */
export function createWorld() {
  return {
    service: createService(),
    accounts: createAccounts(),
    objectStore: createObjectStore(),
    files: createFiles(),
  }
}

export type World = ReturnType<typeof createWorld>
