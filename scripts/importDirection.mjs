// The lint rule that keeps imports pointing one way.
import { posix, relative, sep } from 'node:path'

/** A layer may import from itself and from the layers to its right. */
const layers = ['pages', 'components', 'composables', 'data', 'core', 'platform', 'assets']

/**
 * The ending is optional because a linted file's path has one and an import path usually has none.
 */
const isDeclarations = (path) => /^src\/data\/.*[eE]ndpoints(\.ts)?$/.test(path)

/** The error message for a forbidden import, or nothing. Both paths are relative to the root. */
function violation(from, to, typesOnly) {
  const [fromTop, fromLayer] = from.split('/')
  const [toTop, toLayer] = to.split('/')

  if (fromTop === 'backend' && toTop === 'src') {
    // A bare return means that the import is allowed.
    if (toLayer === 'core' || (toLayer === 'data' && (typesOnly || isDeclarations(to)))) return
    return 'backend/ imports only types and endpoint declarations from src/data, and plain data from src/core'
  }
  // For a file directly in src/, such as src/main.ts, the second part is the file name, which is
  // no layer, so it may import anything.
  if (fromTop !== 'src' || !layers.includes(fromLayer)) return
  if (toTop !== 'src') return 'the app imports nothing from outside src/'
  if (isDeclarations(from) && !typesOnly && to !== 'src/core/request/endpoint') {
    return 'the local back end loads endpoint declarations too, so they import nothing else but types'
  }
  // From core (4) to data (3) is refused, from data to core passes. A target that is no layer has
  // index -1 and is refused too.
  if (layers.indexOf(toLayer) < layers.indexOf(fromLayer)) {
    return `imports point one way: ${layers.join(' → ')}`
  }
  if (toLayer === 'pages') {
    // src/pages/a/ui/Row has the owner src/pages/a, so src/pages/a/b/index.vue may import it and
    // src/pages/c/index.vue may not.
    const [owner, inner] = to.split('/ui/')
    if (!inner || !from.startsWith(`${owner}/`)) {
      return 'a page imports only from the ui/ folder beside it and those of the folders above it'
    }
  }
}

export default {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const from = relative(context.cwd, context.filename).replaceAll(sep, '/')

    function check({ source, importKind, exportKind }) {
      // `export { a }` has no source and a computed `import()` has no string value; both are
      // passed over, as are package names.
      const path = source?.value
      if (typeof path !== 'string' || !/^(\.|@\/)/.test(path)) return
      const to = path.startsWith('@/')
        ? path.replace('@', 'src')
        : posix.join(posix.dirname(from), path)
      const message = violation(from, to, importKind === 'type' || exportKind === 'type')
      if (message) context.report({ node: source, message })
    }
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportAllDeclaration: check,
      ExportNamedDeclaration: check,
    }
  },
}
