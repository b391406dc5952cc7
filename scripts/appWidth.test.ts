/*
 * Searches the text of the `.vue` files under `src` for a digit followed by `vw`, so `50vw` fails.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'

it('components size themselves by --app-width, since vw is too wide in a desktop window', () => {
  const found = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.vue'))
    .filter((file) => /\dvw\b/.test(readFileSync(`src/${file}`, 'utf8')))
  expect(found).toEqual([])
})
