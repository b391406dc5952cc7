import { $cache } from '@/core/cache'
import { settings } from '@/core/settings'
import { push } from '@/platform/push'

let clientId = ''

/**
 * The push client id, by which the server also identifies the phone. Empty in a browser, and until
 * the user allows notifications.
 */
export async function readClientId(): Promise<string> {
  if (clientId || !settings.hasPush) return clientId
  try {
    const client = (await (await push()).clientInfo()) as { clientid?: string } | undefined
    clientId = client?.clientid ?? ''
  } catch (error) {
    console.error(error)
  }
  $cache.put('clientId', clientId)
  return clientId
}
