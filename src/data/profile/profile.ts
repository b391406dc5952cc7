import { callApi } from '@/core/request'
import { listOf } from '@/core/values'
import { userInfo } from './endpoints'
import type { ProfileUser, RangeNode } from './records'

/** The signed-in user's profile; `undefined` after a failure, which has been shown. */
export const loadProfile = async (): Promise<ProfileUser | undefined> =>
  (await callApi(userInfo))?.user || undefined

/** The provinces of a receiving range. */
export const provincesOf = (treeList: RangeNode[] | ''): RangeNode[] =>
  listOf(listOf(treeList)[0]?.children)
