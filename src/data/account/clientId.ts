import { $cache } from '@/core/cache'
import { settings } from '@/core/settings'
import { push } from '@/platform/push'

let clientId = ''

/**
 * What the push service knows this phone by; the server names the phone by it too. Empty in a
 * browser, and as long as the user allows no messages.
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
