// The quick check while working: `npm run check -- fees rejections`.
// For the files that differ from the upstream branch: format, lint, and the rule tests that import
// them. Then all types, and all tests of the named areas. Of the other screen tests, only those that
// were changed themselves run. No test runs after a failure of lint or types, whose message would be
// lost above its output. Arguments that begin with "-" go to Playwright: `--grep=refund`.
import { execSync, spawnSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { knownAreas, screenTestsOf } from './areas'

const given = process.argv.slice(2)
const areas = given.filter((argument) => !argument.startsWith('-'))
const flags = given.filter((argument) => argument.startsWith('-'))

const unknown = areas.filter((area) => !knownAreas.includes(area))
if (unknown.length) {
  console.error(`Unknown area: ${unknown.join(', ')}\nThe areas are: ${knownAreas.join(', ')}`)
  process.exit(1)
}

const git = (command: string) => execSync(`git ${command}`, { encoding: 'utf8' }).trim().split('\n')
const hasUpstream = spawnSync('git', ['rev-parse', '@{upstream}']).status === 0
const [base] = hasUpstream ? git('merge-base HEAD @{upstream}') : ['HEAD']
const changed = [
  ...git(`diff --name-only ${base}`),
  ...git('ls-files --others --exclude-standard'),
].filter((file) => existsSync(file))
const code = changed.filter((file) => /\.(ts|vue|m?js)$/.test(file))
const ruleTests = git('ls-files "*.test.ts"').filter((file) =>
  areas.some((area) => file.includes(`/${area}/`)),
)
const screenTests = [
  ...areas.flatMap(screenTestsOf),
  ...code.filter((file) => file.endsWith('.spec.ts')),
]

const steps: [name: string, command: string[], targets?: string[]][] = [
  ['format', ['prettier', '--write', '--ignore-unknown', '--log-level=warn'], changed],
  ['lint', ['eslint', '--fix', '--max-warnings=0', '--no-warn-ignored'], code],
  // After lint, whose automatic fixes can change types.
  ['types', ['vue-tsc', '--incremental', '--tsBuildInfoFile', 'check.tsbuildinfo']],
  [
    'rule tests',
    ['vitest', 'related', '--run', '--maxWorkers=2', '--passWithNoTests'],
    [...code, ...ruleTests],
  ],
  [
    'screen tests',
    ['playwright', 'test', '--project=all', '--reporter=dot', '--workers=2', ...flags],
    screenTests,
  ],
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
  if (name === 'types' && failed.length) break
}
console.log(failed.length ? `FAILED: ${failed.join(', ')}` : 'All checks have passed.')
process.exitCode = failed.length ? 1 : 0
