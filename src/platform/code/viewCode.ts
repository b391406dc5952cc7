import { withLoading } from '../overlays'
import { front } from '../pages/stack'

let isLoading = false

/**
 * Loads the code of a view that covers the whole app. Only the first of several impatient taps gets
 * it, and nobody does who has left the page in the meantime.
 */
export async function viewCode<Code>(load: () => Promise<Code>): Promise<Code | undefined> {
  if (isLoading) return undefined
  isLoading = true
  const page = front.value
  try {
    const code = await withLoading('加载中...', load)
    return front.value === page ? code : undefined
  } finally {
    isLoading = false
  }
}
