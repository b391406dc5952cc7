// The oldest browsers that the app runs in, and the checks that refuse CSS and APIs which they lack.
import { createRequire } from 'node:module'

/** The same limits are set in vite.config.ts, in the feature test of index.html and in ios/. */
const oldest = { chrome_android: 88, webview_android: 88, safari_ios: 15.4 }

/** Added by src/platform/polyfills.ts. */
const polyfilled = [
  'Object.hasOwn',
  'Array.at',
  'String.at',
  'Array.findLast',
  'Array.findLastIndex',
  'AbortSignal.timeout',
  'HTMLElement.inert',
]

const { api, css, javascript } = createRequire(import.meta.url)('@mdn/browser-compat-data')

/** Whether one of the oldest browsers lacks a feature, given its entry in MDN's data. */
function isTooNew(feature, { prefixed = false } = {}) {
  const support = feature?.__compat?.support
  if (!support) return false
  const hasIt = ([browser, version]) =>
    [support[browser]]
      .flat()
      .some(
        (range) =>
          !range.flags &&
          (prefixed || !range.prefix) &&
          !range.alternative_name &&
          parseFloat(String(range.version_added).replace('≤', '')) <= version &&
          !(parseFloat(range.version_removed) <= version),
      )
  return !Object.entries(oldest).every(hasIt)
}

// ---- CSS ---------------------------------------------------------------------------------

/** Features that only improve the look or the speed, so a browser may ignore them. */
const refinement =
  /^(:*-webkit-|text-wrap|scrollbar-|overscroll-|overflow-anchor|content-visibility|contain-intrinsic-|accent-color|cursor|resize|user-select)|: start$/

/** The newer features that a formatted stylesheet uses outside of `@supports`. */
export function tooNewCss(sheet) {
  const text = sheet.replace(/\/\*[^]*?\*\/|^@supports[^]*?^\}/gm, '')
  const all = (pattern, within = text) => [...within.matchAll(pattern)]
  const used = [
    ...all(/@([\w-]+)/g).map(([found, name]) => [found, css['at-rules'][name]]),
    ...all(/::?([a-z-]+)/g).map(([found, name]) => [found, css.selectors[name]]),
    ...all(/([a-z-]+)\(/g).map(([, name]) => [
      `${name}()`,
      css.types[name] ?? css.types.color[name],
    ]),
    ...all(/([\w-]+): ([^;{}]+);/g).flatMap(([, name, value]) => [
      [name, css.properties[name]],
      ...value.split(/\s+/).map((word) => [`${name}: ${word}`, css.properties[name]?.[word]]),
    ]),
  ]
  return [
    // The build adds vendor prefixes.
    ...used
      .filter(([name, feature]) => isTooNew(feature, { prefixed: true }) && !refinement.test(name))
      .map(([name]) => name),
    // In a flex container Chromium before 93 takes this for `start`; `flex-end` works everywhere.
    ...all(/(align|justify|place)-\w+:[^;]* end\b/g).map(([found]) => found),
    ...all(/\d([dsl]v(?:[whib]|min|max)|cq\w+|r?lh)\b/g).map(([, unit]) => unit),
  ]
}

// ---- The lint rule for JavaScript and DOM APIs -------------------------------------------

const builtins = { ...javascript.builtins, ...javascript.builtins.Intl }
const globalOf = (name) => api[name] ?? builtins[name] ?? api.Window[name]

/** The APIs that the oldest browsers lack, by class. Globals count as members of `window`. */
export const newerApis = () =>
  Object.entries({ ...api, ...builtins, window: { ...api, ...builtins, ...api.Window } }).flatMap(
    ([owner, members]) =>
      Object.entries(members)
        .filter(([, feature]) => isTooNew(feature))
        .map(([name]) => [owner, name.replace(/_static$/, '')]),
  )

/** TypeScript's names of a type that MDN lists under another name. */
const mdnName = (name) =>
  name
    .replace(/^Readonly|Constructor$/g, '')
    .replace(/^\w*Iterator(Object)?$/, 'Iterator')
    .replace(/^\w+\d+(Clamped)?Array$/, 'TypedArray')

/** The names of a type, of the members of a union and of all that they extend. */
function namesOf(type) {
  const parts = type.types ?? (type.target ?? type).getBaseTypes() ?? []
  return [...(type.symbol ? [mdnName(type.symbol.name)] : []), ...parts.flatMap(namesOf)]
}

export default {
  meta: { type: 'problem', schema: [] },
  create(context) {
    const services = context.sourceCode.parserServices
    const checker = services.program.getTypeChecker()

    const { variables, through } = context.sourceCode.scopeManager.globalScope
    const globalUses = new Set(
      [...variables.flatMap(({ defs, references }) => (defs.length ? [] : references)), ...through]
        .filter(({ isValueReference }) => isValueReference !== false)
        .map(({ identifier }) => identifier),
    )

    function check(node, name, feature) {
      if (!isTooNew(feature) || polyfilled.includes(name)) return
      const message = `Chromium 88 or Safari 15.4 lacks ${name}. Do without it, polyfill it, or guard its use and disable this rule there.`
      context.report({ node, message })
    }

    /** For a value of unknown type, as in a template, only method calls are checked. */
    function ownersOf({ object, parent }) {
      const typed = services.esTreeNodeToTSNodeMap.has(object) && services.getTypeAtLocation(object)
      if (typed && !['any', 'error'].includes(typed.intrinsicName)) {
        return namesOf(checker.getApparentType(typed.getNonNullableType()))
      }
      return parent.callee?.object === object ? ['Array', 'String'] : []
    }

    function MemberExpression(node) {
      // `a.b?.()` and `a.b?.c` allow for a missing `b`.
      const isGuarded = node.parent.optional && !node.parent.arguments?.includes(node)
      if (node.computed || isGuarded) return
      const { name } = node.property
      const statics = globalUses.has(node.object) ? [node.object.name] : []
      for (const owner of new Set([...statics, ...ownersOf(node)])) {
        const members = owner === 'Window' ? { ...api, ...api.Window } : globalOf(owner)
        const feature = members?.[`${name}_static`] ?? members?.[name]
        if (feature) return check(node.property, `${owner}.${name}`, feature)
      }
    }

    function Program() {
      for (const use of globalUses) {
        if (use.parent.operator !== 'typeof') check(use, use.name, globalOf(use.name))
      }
    }

    const visitor = { MemberExpression, Program }
    return services.defineTemplateBodyVisitor?.({ MemberExpression }, visitor) ?? visitor
  },
}
