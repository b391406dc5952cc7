import { ref } from 'vue'
import { scanCode } from '@/platform/scanner'

/** Reads a code to search for. No screen offers it yet. */
export function useCodeScan() {
  const scanned = ref('')

  /** Cancelling keeps the previously scanned code. */
  async function searchConditionScan(): Promise<void> {
    scanned.value = (await scanCode()) ?? scanned.value
  }
  return { scanned, searchConditionScan }
}
