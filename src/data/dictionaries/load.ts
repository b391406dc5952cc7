import type { CallOptions } from '@/core/request/http'
import { callApi } from '@/core/request'
import { listOf } from '@/core/values'
import { getDictListByType, listDict } from './endpoints'
import type { DictEntry } from './records'

const loaderOf =
  (endpoint: typeof listDict) =>
  async (dictType: string, options?: CallOptions): Promise<DictEntry[] | undefined> => {
    const answer = await callApi(endpoint, { dictType }, options)
    return answer && listOf(answer.data)
  }

/**
 * The entries of a dictionary, or `undefined` after a failure has been shown. Fits `useLoad` and
 * the `options` of a picker.
 */
export const loadDictionary = loaderOf(listDict)

/** The same through `getDictListByType`. */
export const loadReasons = loaderOf(getDictListByType)
