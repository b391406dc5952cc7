import { ESLint } from 'eslint'
import { expect, test } from 'vitest'

test('lint refuses newer APIs, unless they are polyfilled or optional', async () => {
  const code = `
    structuredClone([1].toSorted().at(-1))
    document.body.checkVisibility()
    AbortSignal.any([AbortSignal.timeout(1)])
    void navigator.clearAppBadge?.()`
  const [result] = await new ESLint().lintText(code, { filePath: 'src/main.ts' })
  expect(result?.messages.map(({ message }) => /lacks (\S+)\./.exec(message)?.[1])).toEqual([
    'structuredClone',
    'Array.toSorted',
    'Element.checkVisibility',
    'AbortSignal.any',
  ])
}, 180_000)
