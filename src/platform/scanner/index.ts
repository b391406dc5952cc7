import { viewCode } from '../code/viewCode'
import { toast } from '../overlays'
import { whileAway } from '../pages/stack'
import { deviceSide } from '../system'

export interface ScannerDevice {
  /** The text of a bar code or QR code; `undefined` when the user cancels. */
  scan: () => Promise<string | undefined>
}

const device = deviceSide<ScannerDevice>({
  phone: async () => (await import('./phone')).phoneScanner,
  web: async () => (await import('./web')).webScanner,
})

/**
 * Scans a code with the camera. Gives `undefined` if the user cancels, or after showing an error.
 */
export async function scanCode(): Promise<string | undefined> {
  try {
    const scanner = await viewCode(device)
    return scanner && (await whileAway(scanner.scan))
  } catch {
    toast('无法打开相机')
    return undefined
  }
}
