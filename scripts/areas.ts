import { existsSync, readdirSync } from 'node:fs'

const foldersIn = (path: string): string[] =>
  readdirSync(path, { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(({ name }) => name)

/** The names that `npm run check` takes. */
export const knownAreas = [...new Set(['src/data', 'tests'].flatMap(foldersIn))]
  .filter((name) => name !== 'support')
  .sort()

/** Screen tests that also cover areas other than the one whose folder they lie in. */
export const sharedScreenTests: Record<string, string[]> = {
  'tests/onSite/': ['incident'],
  'tests/onSite/maps.spec.ts': ['map'],
  'tests/incident/signature.spec.ts': ['signature'],
  'tests/profile/addresses.spec.ts': ['regions'],
  'tests/roads/certificate.spec.ts': ['exams', 'learning'],
  'tests/roads/newEngineer.spec.ts': ['account', 'home', 'wallet'],
  'tests/roads/order.spec.ts': ['incident', 'coordination', 'fees', 'parts', 'wallet'],
}

export const screenTestsOf = (area: string): string[] => [
  ...[`tests/${area}/`].filter((folder) => existsSync(folder)),
  ...Object.keys(sharedScreenTests).filter((path) => sharedScreenTests[path]?.includes(area)),
]
