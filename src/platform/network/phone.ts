import { CapacitorHttp } from '@capacitor/core'
import type { HttpAnswer, Sender } from '.'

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
  const header: HttpAnswer['header'] = {}
  for (const [name, text] of Object.entries(answer.headers)) header[name.toLowerCase()] = text
  return { statusCode: answer.status, header, data: answer.data }
}
