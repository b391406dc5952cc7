import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import subsetFont from 'subset-font'
import type { Plugin } from 'vite'

const { resolve } = createRequire(import.meta.url)
const wholeStylesheet = 'vant/lib/index.css'
const components = join(dirname(resolve('vant/package.json')), 'es')

const read = (...path: string[]) => readFileSync(join(...path), 'utf8')
const matches = (text: string, pattern: RegExp) =>
  [...text.matchAll(pattern)].map(([, found = '']) => found)
/** The names in the list of an import or export; of `a as b`, the first. */
const namesIn = (list: string) => matches(list, /(?:^|,)\s*(\w+)/g)

/** The CSS files of the Vant components that the code imports, calls or names by a class. */
export function stylesUsedBy(code: string): string[] {
  const imported = new Set(matches(code, /\{([^{}]*)\}\s*from 'vant'/g).flatMap(namesIn))
  const classes = new Set(matches(code, /(?<!-)\bvan-([a-z]+(?:-[a-z]+)*)/g))

  function isUsed(name: string): boolean {
    if (!existsSync(join(components, name, 'style/index.mjs'))) return false
    const exported = matches(read(components, name, 'index.mjs'), /export \{([^}]*)\}/g)
    return classes.has(name) || exported.flatMap(namesIn).some((one) => imported.has(one))
  }
  // Each list names the styles that a component builds on before its own.
  const files = readdirSync(components)
    .filter(isUsed)
    .flatMap((name) =>
      matches(read(components, name, 'style/index.mjs'), /"(.+\.css)"/g).map((file) =>
        join(components, name, 'style', file),
      ),
    )
  return [...new Set(files)]
}

/**
 * Drops the icons that the code names nowhere. A name is a text of its own or part of a class, and
 * may lack a final "-o", which some code adds.
 */
export function withoutUnusedIcons(css: string, code: string): string {
  const names = new Set(matches(code, /(?:["'`]|van-icon-)([a-z][a-z\d-]*)(?=["'`\s])/g))
  const isNamed = (icon: string) => names.has(icon) || names.has(icon.replace(/-o$/, ''))
  return css.replace(/\.van-icon-([a-z\d-]+):before\{content:[^}]*\}/g, (rule, icon: string) =>
    isNamed(icon) ? rule : '',
  )
}

/** Drops the glyphs of all other icons from the font in the stylesheet. */
async function withoutUnusedGlyphs(css: string): Promise<string> {
  const [font = ''] = matches(css, /data:font\/woff2;[^,]*,([^")]+)/g)
  const codes = matches(css, /\.van-icon-[a-z\d-]+:before\{content:"\\(\w+)"/g)
  const text = String.fromCodePoint(...codes.map((code) => parseInt(code, 16)))
  const subset = await subsetFont(Buffer.from(font, 'base64'), text)
  return css.replace(font, subset.toString('base64'))
}

/**
 * Cuts Vant's stylesheet down to the components and icons in use. It stays one sheet that loads before the
 * theme, so the cascade is the same whichever page is opened first.
 */
export function vantStyles(): Plugin {
  let sources = ''
  return {
    name: 'vant-styles',
    apply: 'build',
    configResolved: ({ root }) => void (sources = join(root, 'src')),
    load: {
      filter: { id: `**/${wholeStylesheet}` },
      handler() {
        const codeIn = (folder: string, type: RegExp) =>
          readdirSync(folder, { recursive: true, encoding: 'utf8' })
            .filter((file) => type.test(file))
            .map((file) => read(folder, file))
            .join('\n')
        const code = codeIn(sources, /\.(vue|ts)$/)
        const styles = stylesUsedBy(code)
        // Vant's own components show icons too.
        const vant = styles.map((file) => codeIn(dirname(file), /^\w+\.mjs$/))
        const css = styles.map((file) => read(file)).join('\n')
        return withoutUnusedGlyphs(withoutUnusedIcons(css, code + vant.join()))
      },
    },
  }
}

/** Moves Vant's inlined icon font into a file of its own, which doesn't block the first paint. */
export function iconFontFile(): Plugin {
  const inlined = /url\("?data:font\/woff2;[^,]*,([^")]+)"?\)[^;}]*/
  return {
    name: 'icon-font-file',
    apply: ({ build }) => build?.cssCodeSplit !== false,
    generateBundle(_options, bundle) {
      for (const file of Object.values(bundle)) {
        if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
        file.source = String(file.source).replace(inlined, (_match, base64: string) => {
          const source = Buffer.from(base64, 'base64')
          const font = this.emitFile({ type: 'asset', name: 'icons.woff2', source })
          return `url(./${this.getFileName(font).split('/').at(-1)})format("woff2")`
        })
      }
    },
  }
}
