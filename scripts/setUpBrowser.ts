// Installs a browser and a Chinese font, without which every text is a row of boxes.
import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { findChromium } from './chromium'

/**
 * `fc-list` prints the fonts that cover Chinese, so empty output means none. If the command itself
 * is missing, it throws, and that counts as no font.
 */
function hasChineseFont(): boolean {
  try {
    return execFileSync('fc-list', [':lang=zh']).length > 0
  } catch {
    return false
  }
}

const missing = [
  ...(findChromium() ? [] : ['chromium-headless-shell']),
  ...(hasChineseFont() ? [] : ['fonts-noto-cjk']),
]

// Installing needs root and apt-get. `getuid` doesn't exist on Windows, hence the optional call.
// Elsewhere the script goes on to the check below.
if (missing.length && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const aptGet = (...args: string[]) =>
    execFileSync('apt-get', ['-qq', ...args], { env, stdio: ['ignore', 'ignore', 'inherit'] })
  aptGet('update')
  aptGet('install', '--yes', '--no-install-recommends', ...missing)
  console.log(`installed ${missing.join(' and ')}`)
}

/**
 * Searches again, since the installation may just have added one. Only a missing browser ends the
 * script with an error, not a missing font.
 */
const chromium = findChromium()
if (!chromium) {
  console.error(
    'The screen tests need Chromium. Install it (on Debian: apt-get install chromium fonts-noto-cjk)\n' +
      'or name one that is there: CHROMIUM=/path/to/chromium npm test',
  )
  process.exit(1)
}
console.log(chromium)
