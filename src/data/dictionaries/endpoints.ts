import { get, type Data } from '@/core/request/endpoint'
import type { DictEntry } from './records'

/** The API keys `commonInterface` and `listDict` have the same path: this serves both. */
export const listDict = get<{ dictType: string }, Data<DictEntry[]>>('commonInterface', {
  path: '/:sign',
})

/** The dictionaries of reasons come from here. */
export const getDictListByType = get<{ dictType: string }, Data<DictEntry[]>>(
  'QW_API_INC_POST_getDictListByType',
  { path: '/:dictType/:sign', repeatPathFields: true },
)
