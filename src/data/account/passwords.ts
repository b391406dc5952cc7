import type { FieldsOf } from '@/core/request/endpoint'
import { callApi, sendDirect } from '@/core/request'
import { is } from '@/core/values'
import * as api from './endpoints'
import { rememberedPassword } from './rememberedPassword'

export const resetPassword = async (fields: FieldsOf<typeof api.retrievePassword>) =>
  forgetOldPassword(await callApi(api.retrievePassword, fields))

export const changePassword = async (oldPwd: string, newPwd: string) =>
  forgetOldPassword(await callApi(api.modifyPassword, { oldPwd, newPwd }))

/** After an accepted change, so that the sign-in page doesn't fill in the old password. */
async function forgetOldPassword<Answer>(answer: Answer | undefined): Promise<Answer | undefined> {
  if (answer) await rememberedPassword.forget()
  return answer
}

/** The authorisation `code` identifies the employee; a typed `username` must be the same one. */
export async function setMailPassword(code: string, username: string, password: string) {
  const answer = await sendDirect(api.restEmailPwd, { code, username, password }, { token: '' })
  if (!answer || answer.statusCode !== 200) return 'failed'
  return is(answer.data.code, 0) ? 'done' : 'refused'
}
