import { cigApi } from '@/core/api'
import { $http, answerOf, postForm, SIGN } from '@/core/http'
import { is } from '@/core/values'
import { rememberedPassword } from './rememberedPassword'

/** The server takes these fields as segments of the path. */
const path = (...segments: string[]) => segments.map(encodeURIComponent).join('/')

/** Sends a code by SMS to a signed-out user who names himself and his number. */
export const sendRecoveryCode = (username: string, mobile: string) =>
  answerOf($http.get(`${cigApi.QW_API_LOGIN_GETCODE}${path(username, mobile)}/${SIGN}`))

export async function resetPassword(
  username: string,
  mobile: string,
  code: string,
  password: string,
) {
  const fields = path(username, mobile, code, password)
  return changed(
    await answerOf($http.get(`${cigApi.QW_API_LOGIN_RETRIEVE_PASSWORD}${fields}/${SIGN}`)),
  )
}

export const changePassword = async (oldPwd: string, newPwd: string) =>
  changed(await answerOf($http.post(cigApi.QW_API_MODIFY_PASSWORD, { oldPwd, newPwd })))

/** The sign-in page would fill in the old one. */
async function changed<Answer>(answer: Answer | undefined): Promise<Answer | undefined> {
  if (answer) await rememberedPassword.forget()
  return answer
}

/** `code` stands for the employee; a name that he types must be his own. */
export async function setMailPassword(code: string, username: string, password: string) {
  const answer = await postForm(cigApi.restEmailPwd, { code, username, password }, { token: '' })
  if (!answer || answer.statusCode !== 200) return 'failed'
  return is(answer.data.code, 0) ? 'done' : 'refused'
}
