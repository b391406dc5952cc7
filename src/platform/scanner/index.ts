import { toast } from '../overlays'
import { whileAway } from '../pages/stack'
import { deviceSide } from '../system'

export interface ScannerDevice {
  /** The text of a bar code or QR code; nothing when the user gives up. */
  scan: () => Promise<string | undefined>
}

const device = deviceSide<ScannerDevice>({
  phone: async () => (await import('./phone')).phoneScanner,
  web: async () => (await import('./web')).webScanner,
})

/** Reads a code with the camera. Nothing: the user has given up, or has been told what failed. */
export async function scanCode(): Promise<string | undefined> {
  try {
    return await whileAway(async () => (await device()).scan())
  } catch {
    toast('无法打开相机')
    return undefined
  }
}
