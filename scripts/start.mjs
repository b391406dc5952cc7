/*
 * Installs the packages, builds the app and then starts the back end. Vite and tsx are imported
 * dynamically, because static imports would be resolved before the setup has run.
 */
import './setup.mjs'

const { build } = await import('vite')
await build({ logLevel: 'warn' })

const { tsImport } = await import('tsx/esm/api')
await tsImport('../backend/main.ts', import.meta.url)
