import { CapacitorHttp } from '@capacitor/core'
import type { Sender } from '.'

/** Sends through the native HTTP client, so the back end needn't allow the web view's origin. */
export const sendFromPhone: Sender = async ({ method, url, headers, body }, limit) => {
  const answer = await CapacitorHttp.request({
    method,
    url,
    headers,
    data: body,
    connectTimeout: limit,
    readTimeout: limit,
  })
  return { statusCode: answer.status, header: answer.headers, data: answer.data }
}
