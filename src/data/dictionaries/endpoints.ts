import { get, type Data } from '@/core/endpoint'
import type { DictEntry } from './records'

/** The API keys `commonInterface` and `listDict` have the same path: this serves both. */
export const listDict = get<{ dictType: string }, Data<DictEntry[]>>('commonInterface', {
  path: '/:sign',
})
