// The browser stubs of the rule tests: a neutral user agent, a window and an empty storage.
import { beforeEach, vi } from 'vitest'
import '../src/data/stores'

vi.stubGlobal('navigator', { userAgent: '' })
vi.stubGlobal('innerHeight', 800)
vi.stubGlobal('addEventListener', () => undefined)

beforeEach(() => {
  const kept = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, text: string) => kept.set(key, text),
    removeItem: (key: string) => kept.delete(key),
  })
})
