import { createServer } from 'vite'
import { startBackend } from '../backend/server'

/** Vite serves the app's sources; all other paths are proxied to the back end. */
const backendPaths = '^/(?!$|\\?|index\\.html|src/|@|node_modules/)'

const { address } = await startBackend({ print: console.log })
const vite = await createServer({
  server: {
    port: Number(process.env.PORT ?? 8080),
    host: process.env.HOST,
    proxy: { [backendPaths]: { target: address, ws: true } },
  },
})
await vite.listen()
vite.printUrls()
