import { execFileSync } from 'node:child_process'
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

// Capacitor's CLI needs a newer Node.js than the rest of the project.
export const newerNode =
  Number(process.versions.node.split('.')[0]) < 22 ? ['--package=node@24'] : []

/** Puts the built web app, the plugins and the installation's own id into android/ and ios/. */
export function fillProjects(folder: string, env: NodeJS.ProcessEnv): void {
  const command = ['--yes', ...newerNode, '--', 'cap', 'sync']
  execFileSync('npx', command, { cwd: folder, env, encoding: 'utf8' })
  // Android's project reads the id from this file by itself; Xcode can't.
  const written = readFileSync(join(folder, 'ios/App/App/capacitor.config.json'), 'utf8')
  const { appId } = JSON.parse(written) as { appId: string }
  writeFileSync(join(folder, 'ios/installation.xcconfig'), `PRODUCT_BUNDLE_IDENTIFIER = ${appId}\n`)
}
