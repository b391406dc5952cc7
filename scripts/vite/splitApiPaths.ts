import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { normalizePath, type Plugin } from 'vite'
import { apiPaths } from '../../src/core/request/apiPaths.ts'

const sources = normalizePath(fileURLToPath(new URL('../../src/', import.meta.url)))
const table = `${sources}core/request/apiPaths.ts`
const api = `${sources}core/request/api.ts`

/** The entries of the API table whose keys the code names: in quotes, or as a property. */
function pathsNamedIn(code: string): string | undefined {
  const names = new Set(code.match(/(?<=['"`.])\w+/g))
  const entries = Object.entries(apiPaths).filter(([key]) => names.has(key))
  return entries.length ? JSON.stringify(Object.fromEntries(entries)) : undefined
}

/**
 * Keeps the API table out of the start-up code: each module brings the paths whose keys it names.
 * A key must therefore be written out, not put together at run time.
 */
export function splitApiPaths(): Plugin {
  return {
    name: 'split-api-paths',
    apply: 'build',
    enforce: 'post',
    transform(code, id) {
      if (!id.startsWith(sources) || !/\.(ts|vue)$/.test(id) || id === api) return undefined
      if (id === table) {
        const own = pathsNamedIn(readFileSync(api, 'utf8')) ?? '{}'
        return { code: `export const apiPaths = ${own}`, map: { mappings: '' } }
      }
      const paths = pathsNamedIn(code)
      if (!paths) return undefined
      const adding = `import { addApiPaths } from ${JSON.stringify(api)}; addApiPaths(${paths});`
      return { code: adding + code, map: null }
    },
  }
}
