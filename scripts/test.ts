// The full check to run before a change is shared. CI runs the same script.
import { spawn } from 'node:child_process'

interface Result {
  name: string
  ok: boolean
  passed: number
}

/** Runs one step and shows what it prints: at once, or together when it has ended. */
function run(name: string, command: string, atOnce = false): Promise<Result> {
  const start = Date.now()
  let output = ''
  if (atOnce) console.log(`\n── ${name}`)
  const step = spawn(command, { shell: true, stdio: ['ignore', 'pipe', 'pipe'] })
  for (const stream of [step.stdout, step.stderr]) {
    stream.setEncoding('utf8').on('data', (text: string) => {
      output += text
      if (atOnce) process.stdout.write(text)
    })
  }
  return new Promise((resolve) => {
    step.on('close', (code) => {
      const ok = code === 0
      const seconds = ((Date.now() - start) / 1000).toFixed(0)
      if (!atOnce) console.log(`\n── ${name}\n${output.trim()}`)
      console.log(`── ${name}: ${ok ? 'done' : 'FAILED'} after ${seconds} s`)
      // Both test runners end with such a summary line.
      const passed = Number([...output.matchAll(/(\d+) passed/g)].at(-1)?.[1] ?? 0)
      resolve({ name, ok, passed })
    })
  })
}

function stopAtFailure(results: Result[]): void {
  const failed = results.filter(({ ok }) => !ok).map(({ name }) => name)
  if (!failed.length) return
  console.error(`\nFAILED: ${failed.join(', ')}`)
  process.exit(1)
}

const results = await Promise.all([
  run('browser', 'tsx scripts/setUpBrowser.ts'),
  run('format', 'prettier --check .'),
  run('lint', 'eslint --max-warnings 0 .'),
  run('types', 'vue-tsc --noEmit'),
])
stopAtFailure(results)

// The test suites run one at a time: each uses every core, and sharing them would cause timeouts.
for (const [name, command] of [
  ['rule tests', 'vitest run'],
  ['build and screen tests', 'playwright test'],
] as const) {
  results.push(await run(name, command, true))
  stopAtFailure(results)
}

const passed = results.reduce((sum, result) => sum + result.passed, 0)
console.log(`\nAll checks have passed.\n${passed} passed, 0 failed`)
