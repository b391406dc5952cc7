// The quick check while working: `npm run check -- fees rejections`.
// Format and lint of the files that differ from the upstream branch, all types, and the tests of
// the named areas. Further arguments that begin with "-" go to Playwright.
import { execSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'

const given = process.argv.slice(2)
const areas = given.filter((argument) => !argument.startsWith('-'))
const flags = given.filter((argument) => argument.startsWith('-'))

const git = (command: string) => execSync(`git ${command}`, { encoding: 'utf8' }).trim().split('\n')
const hasUpstream = spawnSync('git', ['rev-parse', '@{upstream}']).status === 0
const [base] = hasUpstream ? git('merge-base HEAD @{upstream}') : ['HEAD']
const changed = [
  ...git(`diff --name-only ${base}`),
  ...git('ls-files --others --exclude-standard'),
].filter((file) => existsSync(file))
const code = changed.filter((file) => /\.(ts|vue|m?js)$/.test(file))
const ruleTests = [
  ...areas.map((area) => `/${area}/`),
  ...code.filter((file) => file.endsWith('.test.ts')),
  ...(changed.some((file) => /\.(vue|css)$/.test(file)) ? ['scripts/oldBrowsers.test.ts'] : []),
]
const screenTests = areas.map((area) => `tests/${area}/`).filter((folder) => existsSync(folder))

const steps: [name: string, command: string[], targets?: string[]][] = [
  ['format', ['prettier', '--write', '--ignore-unknown', '--log-level=warn'], changed],
  ['lint', ['eslint', '--fix', '--max-warnings=0', '--no-warn-ignored'], code],
  // After lint, whose automatic fixes can change types.
  ['types', ['vue-tsc', '--incremental', '--tsBuildInfoFile', 'check.tsbuildinfo']],
  ['rule tests', ['vitest', 'run', '--maxWorkers=2', '--passWithNoTests'], ruleTests],
  ['screen tests', ['playwright', 'test', '--reporter=dot', '--workers=2', ...flags], screenTests],
]

const failed: string[] = []
for (const [name, [command = '', ...options], targets] of steps) {
  if (targets?.length === 0) continue
  console.log(`── ${name}`)
  const { status } = spawnSync(command, [...options, ...(targets ?? [])], {
    stdio: 'inherit',
    env: { ...process.env, NO_COLOR: '1' },
  })
  if (status !== 0) failed.push(name)
}
console.log(failed.length ? `FAILED: ${failed.join(', ')}` : 'All checks have passed.')
process.exitCode = failed.length ? 1 : 0
