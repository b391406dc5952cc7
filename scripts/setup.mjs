// Installs missing or outdated packages. It runs before they exist, so it imports none of them.
import { execFileSync } from 'node:child_process'
import { readFileSync } from 'node:fs'

/**
 * A lock file that is missing or unreadable counts as empty, so in a fresh checkout the packages
 * appear as not installed.
 */
function packagesIn(lockFile) {
  try {
    return JSON.parse(readFileSync(new URL(lockFile, import.meta.url), 'utf8')).packages
  } catch {
    return {}
  }
}

const installed = packagesIn('../node_modules/.package-lock.json')
/**
 * The empty path is the project itself. Optional packages are passed over, since npm may leave
 * them out on some platforms.
 */
const isMissing = ([path, { version, optional }]) =>
  path !== '' && !optional && installed[path]?.version !== version

if (Object.entries(packagesIn('../package-lock.json')).some(isMissing)) {
  console.log('Installing the packages …')
  // npm sets this to its own script, which the current Node.js then runs directly.
  const npm = process.env.npm_execpath
  if (!npm) throw new Error('Start this through npm: npm start, npm run dev or npm test')
  execFileSync(process.execPath, [npm, 'ci', '--include=dev', '--loglevel=error'], {
    cwd: new URL('..', import.meta.url),
    stdio: 'inherit',
  })
}
