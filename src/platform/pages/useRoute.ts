import { readRecord } from './address'
import type { DeclaredPath, PlainQuery, RecordKey, RecordOf } from './routes'
import { front } from './stack'
import { injectPage } from './usePage'

/** Ends the setup of a page. The page frame catches it and shows a notice. */
export class UnreadableRouteRecord extends Error {}

/**
 * The route record of the current page. If it can't be read, or one of the `required` fields is
 * empty, the setup stops here and the frame shows a notice. Call it before anything else in setup.
 */
export function useRouteRecord<Path extends DeclaredPath, Key extends RecordKey<Path>>(
  path: Path,
  key: Key,
  required: (keyof RecordOf<Path, Key>)[] = [],
): RecordOf<Path, Key> {
  const record = useOptionalRouteRecord(path, key)
  if (!record || required.some((field) => (record[field] ?? '') === '')) {
    throw new UnreadableRouteRecord(`${path}: ${key}`)
  }
  return record
}

/** A route record that the page can do without. */
export function useOptionalRouteRecord<Path extends DeclaredPath, Key extends RecordKey<Path>>(
  path: Path,
  key: Key,
): RecordOf<Path, Key> | undefined {
  return readRecord(currentQuery(path)[key])
}

/**
 * The query keys of the current page that are not records. If one of the `required` keys is empty,
 * the setup stops as in `useRouteRecord`.
 */
export function useRouteQuery<
  Path extends DeclaredPath,
  Key extends keyof PlainQuery<Path> = never,
>(path: Path, required: Key[] = []): PlainQuery<Path> & Record<Key, string> {
  const query = currentQuery(path)
  const missing = required.find((key) => !query[key as string])
  if (missing) throw new UnreadableRouteRecord(`${path}: ${String(missing)}`)
  return query as PlainQuery<Path> & Record<Key, string>
}

/** The route record of the page in front, if that page is `path`. Works outside setup too. */
export function frontRecord<Path extends DeclaredPath, Key extends RecordKey<Path>>(
  path: Path,
  key: Key,
): RecordOf<Path, Key> | undefined {
  return front.value?.path === path ? readRecord(front.value.query[key]) : undefined
}

function currentQuery(path: string) {
  const page = injectPage()
  if (page.path !== path) throw new Error(`The page ${page.path} reads the query of ${path}`)
  return page.query
}
