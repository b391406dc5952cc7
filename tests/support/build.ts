import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, type InlineConfig } from 'vite'

/** Builds the present code into a temporary folder that no other run disturbs. */
export async function buildInFolder(config: InlineConfig = {}): Promise<string> {
  const outDir = await mkdtemp(join(tmpdir(), 'yunxiu-'))
  // Without the developer's .env, which may name a real server.
  await build({ ...config, envDir: false, logLevel: 'warn', build: { outDir, emptyOutDir: true } })
  return outDir
}

export default async function buildApp() {
  const start = Date.now()
  const folder = await buildInFolder()
  console.log(`── build: done after ${((Date.now() - start) / 1000).toFixed(0)} s`)
  process.env.APP_FOLDER = folder
  return () => rm(folder, { recursive: true })
}
