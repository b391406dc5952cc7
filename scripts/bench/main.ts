// Measures the production build as on a cheap phone: `npm run bench`, or some of its parts with
// `npm run bench -- start orders memory`. `--against FOLDER` also compares the time to open an
// order with that of an earlier build.
import { chromium } from '@playwright/test'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { parseArgs } from 'node:util'
import { build } from 'vite'
import { findChromium } from '../chromium'
import { measureMemory } from './memory'
import { measureOrders } from './orders'
import { startSite, trustCertificate } from './site'
import { measureStart } from './start'

const { values, positionals } = parseArgs({
  options: { against: { type: 'string' } },
  allowPositionals: true,
})
const wanted = (part: string) => !positionals.length || positionals.includes(part)

const folder = await mkdtemp(join(tmpdir(), 'yunxiu-bench-'))
async function buildSite(name: string, options: { root?: string; configFile?: false } = {}) {
  const outDir = join(folder, name)
  // Without the developer's .env, which may name a real server.
  await build({ ...options, envDir: false, logLevel: 'error', build: { outDir } })
  return startSite(outDir)
}

const browser = await chromium.launch({
  executablePath: findChromium(),
  args: [trustCertificate],
})
try {
  const app = await buildSite('app')
  console.log('Phone size, CPU 4 × slowed; starts at 1.6 Mbit/s and 150 ms, cold cache; medians')
  if (wanted('start')) {
    const floor = await buildSite('floor', { root: 'scripts/bench/floor', configFile: false })
    await measureStart(browser, app, floor)
  }
  if (wanted('orders')) {
    await measureOrders(browser, app, values.against ? await startSite(values.against) : undefined)
  }
  if (wanted('memory')) await measureMemory(browser, app)
} finally {
  await browser.close()
  await rm(folder, { recursive: true })
}
// The servers would keep the process alive.
process.exit()
