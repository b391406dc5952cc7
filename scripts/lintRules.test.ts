/*
 * Lints short snippets with the project's own ESLint configuration and compares what is reported,
 * which shows that the project's rules are switched on and what they let through.
 */
import { ESLint } from 'eslint'
import { expect, test } from 'vitest'

/**
 * The snippet is linted as if it were src/main.ts, so the settings for that path apply.
 */
const lint = async (code: string) =>
  (await new ESLint().lintText(code, { filePath: 'src/main.ts' })).flatMap(
    ({ messages }) => messages,
  )

test('lint refuses newer APIs, unless they are polyfilled or optional', async () => {
  const code = `
    structuredClone([1].toSorted().at(-1))
    document.body.checkVisibility()
    AbortSignal.any([AbortSignal.timeout(1)])
    void navigator.clearAppBadge?.()`
  // `at` and `AbortSignal.timeout` are absent as polyfilled, `clearAppBadge` because of its
  // optional call.
  expect((await lint(code)).map(({ message }) => /lacks (\S+)\./.exec(message)?.[1])).toEqual([
    'structuredClone',
    'Array.toSorted',
    'Element.checkVisibility',
    'AbortSignal.any',
  ])
}, 180_000)

test('lint refuses a lazy import that bypasses the loader', async () => {
  const code = `import { loadCode } from './platform/code'
    await loadCode(() => import('gcoord'))
    import.meta.glob('./data/*/store.ts', { eager: true })
    await import('gcoord')
    import.meta.glob('./data/*/store.ts')`
  // Lines count from the start of the snippet, so 4 is the bare `import()` and 5 the glob that
  // isn't eager.
  expect((await lint(code)).map(({ line, ruleId }) => [line, ruleId])).toEqual([
    [4, 'project/lazy-code'],
    [5, 'project/lazy-code'],
  ])
}, 180_000)
