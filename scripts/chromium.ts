import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

// The headless shell comes first: it needs a third less processor time than the full browser.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
]

/** The browser for the screen tests: the one that CHROMIUM names, or one on the PATH. */
export function findChromium(): string | undefined {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = process.env.PATH?.split(delimiter) ?? []
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(existsSync)
}
