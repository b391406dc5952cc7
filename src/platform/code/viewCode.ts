import { waitFor } from '../overlays'

let isLoading = false

/**
 * Loads the code of a view that covers the whole app. Only the first of several impatient taps gets
 * it, and nobody does who has left the page in the meantime.
 */
export async function viewCode<Code>(load: () => Promise<Code>): Promise<Code | undefined> {
  if (isLoading) return undefined
  isLoading = true
  try {
    return await waitFor(load)
  } finally {
    isLoading = false
  }
}
