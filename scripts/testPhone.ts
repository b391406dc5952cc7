// The browser stubs of the rule tests: a neutral user agent and an empty storage.
import { beforeEach, vi } from 'vitest'
import '../src/data/stores'

vi.stubGlobal('navigator', { userAgent: '' })

beforeEach(() => {
  const kept = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => kept.set(key, text),
    removeItem: (key: string) => kept.delete(key),
  })
})
