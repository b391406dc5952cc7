import { parseAddress, type Query } from './address'

/** The registered pages, by path. `src/pages.ts` adds them. */
export interface RouteTable {}

/**
 * The query of each page, by path. The area that owns a page declares it in its `routes.ts`:
 *
 *     declare module '@/platform/pages/routes' {
 *       interface RouteQueries {
 *         'pages/module/workorder/detail': { id: IncidentRouteParam }
 *       }
 *     }
 *
 * A value that is an object is a route record and travels as JSON. Other values arrive as text.
 */
export interface RouteQueries {}

export type PagePath = keyof RouteTable

/** The query may be omitted when none of its keys is required. */
type DeclaredArgument<Declared> =
  Partial<Declared> extends Declared ? [query?: Declared] : [query: Declared]

/** A page that is not in `RouteQueries` takes no query. */
type QueryArgument<Path extends PagePath> = Path extends keyof RouteQueries
  ? DeclaredArgument<RouteQueries[Path]>
  : []

/** The pages that open without a query. Menus that hold only a path use this type. */
export type BarePath = {
  [Path in PagePath]: [] extends QueryArgument<Path> ? Path : never
}[PagePath]

declare const checked: unique symbol

/** A page with its query. Only `link()`, which checks that the two match, and `externalLink()` build one. */
export interface PageLink {
  path: PagePath
  query?: Query
  /** The address came from outside the app. */
  external?: true
  readonly [checked]: true
}

const uncheckedLink = (path: string, query?: object) => ({ path, query }) as PageLink

export function link<Path extends PagePath>(path: Path, ...[query]: QueryArgument<Path>): PageLink {
  return uncheckedLink(path, query)
}

/**
 * A link to an address from outside the app. It opens nothing if no page has that path, and only a
 * notice in place of an internal page.
 */
export function externalLink(address: string, query?: Query): PageLink {
  const parsed = parseAddress(address)
  return { ...uncheckedLink(parsed.path, { ...parsed.query, ...query }), external: true }
}

/** A navigation function: it takes a link, or a path and its query. */
export interface Navigate<Result> {
  (link: PageLink): Result
  <Path extends PagePath>(path: Path, ...query: QueryArgument<Path>): Result
}

/** Gives a function that takes a link both call forms of `Navigate`. */
export function navigation<Result>(go: (link: PageLink) => Result): Navigate<Result> {
  return (target: PageLink | PagePath, query?: object) =>
    go(typeof target === 'string' ? uncheckedLink(target, query) : target)
}

/** The pages whose query is declared. */
export type DeclaredPath = keyof RouteQueries & PagePath

/** The keys of a page's query that hold a route record. */
export type RecordKey<Path extends DeclaredPath> = string &
  {
    [Key in keyof RouteQueries[Path]]-?: NonNullable<RouteQueries[Path][Key]> extends object
      ? Key
      : never
  }[keyof RouteQueries[Path]]

export type RecordOf<Path extends DeclaredPath, Key extends RecordKey<Path>> = object &
  RouteQueries[Path][Key & keyof RouteQueries[Path]]

/** The other keys as they arrive: as text, and possibly missing from a link made elsewhere. */
export type PlainQuery<Path extends DeclaredPath> = {
  [Key in Exclude<keyof RouteQueries[Path], RecordKey<Path>>]?: string
}
