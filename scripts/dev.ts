import { createServer } from 'vite'
import { startBackend } from '../backend/server'

/** Vite answers for the app's sources, the back end for all the rest. */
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
