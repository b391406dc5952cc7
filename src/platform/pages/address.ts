/** A query as an opener writes it; a record travels as its JSON text. */
export type Query = Record<string, string | number | boolean | object | undefined>

export interface Address {
  path: string
  query: Partial<Record<string, string>>
}

/** Reads "/pages/a/b?id=1"; each value is decoded once. */
export function parseAddress(text: string): Address {
  const [path = '', search = ''] = split(text, '?')
  const query: Address['query'] = {}
  for (const pair of search.split('&')) {
    const [key = '', value = ''] = split(pair, '=')
    if (key) query[decode(key)] = decode(value)
  }
  return { path: path.replace(/^\/+/, ''), query }
}

/** Writes the address of a page, every value encoded exactly once. */
export function formatAddress(path: string, query: Query = {}): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined)
    .map(([key, value]) => {
      const text = typeof value === 'object' ? JSON.stringify(value) : String(value)
      return `${encodeURIComponent(key)}=${encodeURIComponent(text)}`
    })
  return pairs.length ? `${path}${path.includes('?') ? '&' : '?'}${pairs.join('&')}` : path
}

/**
 * The record in a page's query. Links from outside sometimes encode it twice, so a text that is
 * no JSON is decoded once more; never more often, since the texts inside may contain "%".
 */
export function readRecord<T extends object>(value: string | undefined): T | undefined {
  if (!value) return undefined
  return parseRecord<T>(value) ?? parseRecord<T>(decode(value))
}

function parseRecord<T>(text: string): T | undefined {
  try {
    const record: unknown = JSON.parse(text)
    return typeof record === 'object' && record !== null ? (record as T) : undefined
  } catch {
    return undefined
  }
}

function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

function split(text: string, mark: string): string[] {
  const at = text.indexOf(mark)
  return at < 0 ? [text] : [text.slice(0, at), text.slice(at + 1)]
}
