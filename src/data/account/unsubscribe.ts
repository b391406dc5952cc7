import { removeInfo } from '@/core/session/account'
import { callApi } from '@/core/request'
import * as api from './endpoints'

/** Cancels the account permanently; the user stays signed in when the server refuses. */
export async function unsubscribe(): Promise<void> {
  if (await callApi(api.unsubscribe)) removeInfo()
}
