/** What the device has refused, because its storage is full or blocked. It ends with the app. */
const refused = new Map<string, string>()

/** The device's key-value storage. */
export function readStored(key: string): string | null {
  try {
    return refused.get(key) ?? localStorage.getItem(key)
  } catch {
    return null
  }
}

export function writeStored(key: string, text: string): void {
  try {
    localStorage.setItem(key, text)
    refused.delete(key)
  } catch {
    // Also removes the older value, which would otherwise be back at the next start.
    removeStored(key)
    refused.set(key, text)
  }
}

export function removeStored(key: string): void {
  refused.delete(key)
  try {
    localStorage.removeItem(key)
  } catch {
    // Blocked storage holds nothing.
  }
}
