/*
 * Scans with the Capacitor plugin's own camera screen. Closing that screen makes the plugin
 * reject, which becomes `undefined` here, while other errors go on to the caller, which shows a
 * message.
 */
import {
  CapacitorBarcodeScanner,
  CapacitorBarcodeScannerTypeHint,
} from '@capacitor/barcode-scanner'
import type { ScannerDevice } from '.'

/** What the plugin rejects with when the user closes it. */
const CANCELLED = 'OS-PLUG-BARC-0006'

export const phoneScanner: ScannerDevice = {
  scan: async () => {
    try {
      const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
        hint: CapacitorBarcodeScannerTypeHint.ALL,
        scanInstructions: '将条码或二维码放入框内',
      })
      return ScanResult
    } catch (error) {
      if ((error as { code?: string }).code === CANCELLED) return undefined
      throw error
    }
  },
}
