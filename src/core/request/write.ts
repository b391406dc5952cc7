import type { Received } from '../values'
import type { Arguments } from './encoding'
import type { Endpoint } from './endpoint'
import type { ApiResponse, CallOptions } from './http'
import { send } from './index'
import { outcomeOf, type Outcome, type Reading } from './outcome'

export { outcomeOf, type Outcome, type Reading }

/** Sends a request that changes something, and shows nothing. Screens pass it to `useSave`. */
export async function write<Fields extends object, Answer extends object>(
  endpoint: Endpoint<Fields, Answer>,
  ...[fields, options]: Arguments<NoInfer<Fields>, Reading & CallOptions>
): Promise<Outcome<ApiResponse<Received<Answer>>>> {
  const { codes, direct, texts, ...call } = options ?? {}
  const result = await send<object, Answer>(endpoint, fields, call)
  return outcomeOf(result, { codes, direct, texts })
}

/**
 * The `isDone` of a write that adds a row to a list, from that list before and after the write.
 * A list that has grown by some other row proves nothing: the server may have reworded ours.
 */
export function provesAdded<Row>(
  before: readonly Row[] | undefined,
  after: readonly Row[] | undefined,
  isWritten: (row: Row) => boolean,
): boolean | undefined {
  if (!before || !after) return undefined
  if (after.filter(isWritten).length > before.filter(isWritten).length) return true
  return after.length === before.length ? false : undefined
}
