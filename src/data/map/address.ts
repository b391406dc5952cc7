import { settings } from '@/core/settings'
import { request } from '@/platform/network'
import type { MapPoint } from './records'

export interface ChosenPlace extends MapPoint {
  address: string
}

/**
 * The address at a point: "" where there is none, `undefined` when the service has failed.
 * The service is not our back end, so the request carries neither token nor sign key.
 */
export async function addressAt({ latitude, longitude }: MapPoint): Promise<string | undefined> {
  const url = settings.addressUrl
    .replace('{latitude}', latitude.toFixed(6))
    .replace('{longitude}', longitude.toFixed(6))
  const answer = await request({ method: 'GET', url }).catch(() => undefined)
  if (answer?.statusCode !== 200) return undefined
  const address = settings.addressField
    .split('.')
    .reduce<unknown>(
      (record, name) => (record as Record<string, unknown> | null)?.[name],
      answer.data,
    )
  if (address === undefined) return undefined
  return typeof address === 'string' ? address : ''
}
