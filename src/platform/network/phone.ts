import { CapacitorHttp } from '@capacitor/core'
import type { Sender } from '.'

/** Sent by the phone and not by the page, whose origin the back end need not know. */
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
