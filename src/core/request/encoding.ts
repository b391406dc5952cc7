import { pathFieldPattern, type Endpoint } from './endpoint'

/* How fields are written into a request. Pure, so the back end's test client uses it too. */

/** The fields may be left out where none is required. */
export type Arguments<Fields, Options> = object extends Fields
  ? [fields?: Fields, options?: Options]
  : [fields: Fields, options?: Options]

/** Adds sign key and user name, and moves the path's fields into `tail`, the end of the path. */
export function placeFields(
  { path = '', repeatPathFields, sign, user }: Endpoint,
  fields: object,
  caller: { username: string; sign: string },
): { tail: string; data: object } {
  const data: Record<string, unknown> = {
    ...(user && { [user]: caller.username }),
    ...fields,
    ...(sign && { sign: caller.sign }),
  }
  const tail = path.replace(pathFieldPattern, (_match, name: string) => {
    if (name === 'sign') return encodeURIComponent(caller.sign)
    const value = encodeURIComponent(String(data[name] ?? ''))
    if (!repeatPathFields) delete data[name]
    return value
  })
  return { tail, data: Array.isArray(fields) ? fields : data }
}

/** Appends fields to an address that may already have a query. */
export function withQuery(address: string, data: object): string {
  const query = formText(data)
  return query ? `${address}${address.includes('?') ? '&' : '?'}${query}` : address
}

/** Form encoding. A list of plain values is joined by ","; records go as JSON text. */
export function formText(data: object): string {
  const isRecord = (value: unknown) => typeof value === 'object' && value !== null
  const form = new URLSearchParams()
  for (const [name, value] of Object.entries(data) as [string, unknown][]) {
    if (value === undefined) continue
    const asJson = Array.isArray(value) ? value.some(isRecord) : isRecord(value)
    form.append(name, asJson ? JSON.stringify(value) : String(value ?? ''))
  }
  return form.toString()
}
