import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'

/** Each run tests the present code, in a build of its own that no other run disturbs. */
export default async function buildApp() {
  const folder = await mkdtemp(join(tmpdir(), 'yunxiu-'))
  const start = Date.now()
  // Without the developer's .env, which may name a real server.
  await build({ envDir: false, logLevel: 'warn', build: { outDir: folder, emptyOutDir: true } })
  console.log(`── build: done after ${((Date.now() - start) / 1000).toFixed(0)} s`)
  process.env.APP_FOLDER = folder
  return () => rm(folder, { recursive: true })
}
