// Builds the web app for the phone and puts it into the projects for Android and iOS.
import { existsSync } from 'node:fs'
import { build, loadEnv } from 'vite'
import { fillProjects } from './phoneProjects'

const env = { ...process.env, ...loadEnv('phone', '.', ['VITE_', 'PHONE_']) }

if (!env.VITE_API_URL?.startsWith('https://')) {
  console.error(
    'On a phone the app has no address of its own: name your back end, in .env or like this:\n' +
      'VITE_API_URL=https://api.example.com/ npm run phone',
  )
  process.exit(1)
}
if (env.VITE_PUSH === '1' && !existsSync('android/app/google-services.json')) {
  console.warn(
    'VITE_PUSH is 1, but on Android that needs the file android/app/google-services.json',
  )
}

await build({ mode: 'phone', logLevel: 'warn', build: { outDir: 'dist/phone' } })
fillProjects('.', env)
console.log('Done. Build the packages with Android Studio in android/ and with Xcode in ios/App/.')
