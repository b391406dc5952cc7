import { ref } from 'vue'
import { scanCode } from '@/platform/scanner'

/** Reads a code to search for. No screen offers it yet. */
export function useCodeScan() {
  const scanned = ref('')

  /** Who gives up keeps the code that he scanned before. */
  async function searchConditionScan(): Promise<void> {
    scanned.value = (await scanCode()) ?? scanned.value
  }
  return { scanned, searchConditionScan }
}
