import { runWrite } from '../latest'
import type { Arguments } from './encoding'
import type { Endpoint } from './endpoint'
import type { CallOptions } from './http'
import { write, type Reading } from './write'

/**
 * A write that the user doesn't wait for, or that may run while its page is covered. It outdates the
 * reads that it overlaps, as one by `useSave` does, and shows nothing.
 */
export const writeInBackground = <Fields extends object, Answer extends object>(
  endpoint: Endpoint<Fields, Answer>,
  ...rest: Arguments<NoInfer<Fields>, Reading & CallOptions>
) =>
  runWrite(
    () => write(endpoint, ...rest),
    ({ state }) => state !== 'refused',
  )
