import type { CallOptions } from '@/core/http'
import { callApi } from '@/core/request'
import { listOf } from '@/core/values'
import { listDict } from './endpoints'
import type { DictEntry } from './records'

/**
 * The entries of a dictionary, or `undefined` after a failure has been shown. Fits `useLoad` and
 * the `options` of a picker.
 */
export async function loadDictionary(
  dictType: string,
  options?: CallOptions,
): Promise<DictEntry[] | undefined> {
  const answer = await callApi(listDict, { dictType }, options)
  return answer && listOf(answer.data)
}
