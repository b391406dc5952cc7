import { expect, it } from 'vitest'
import { apiPaths } from '@/core/request/apiPaths'
import type { Encoding, Endpoint } from '@/core/request/endpoint'
import { areas } from './areas'

const modules = import.meta.glob<object>(
  ['../src/data/**/*ndpoints.ts', '../src/core/*Endpoint.ts'],
  {
    eager: true,
  },
)

/** The declarations among a module's exports, also those inside tables. */
function endpointsIn(value: unknown): Endpoint[] {
  if (typeof value !== 'object' || value === null) return []
  if ('key' in value && 'encoding' in value) return [value as Endpoint]
  return Object.values(value).flatMap(endpointsIn)
}

/** Identifies a route by encoding and path, ignoring the query and the names of path fields. */
const signatureOf = (encoding: Encoding, url: string) =>
  `${encoding} ${`/${url}`.replace(/\?.*/, '').replace(/\/+/g, '/').replace(/:\w+/g, ':')}`

/** No control leads to these requests, so the local back end leaves them out. */
const unreached = ['GET_GRAB_INCLIST', 'getIncCost', 'validateGrabState']

it('serves every declared endpoint that the app can call', () => {
  const declared = endpointsIn(modules)
  const served = areas.flatMap(({ routes }) =>
    routes.map((one) => signatureOf(one.encoding, one.url)),
  )
  const missing = declared.filter(
    ({ key, encoding, path = '' }) => !served.includes(signatureOf(encoding, apiPaths[key] + path)),
  )
  expect(missing.map(({ key }) => key).sort()).toEqual(unreached)
})
