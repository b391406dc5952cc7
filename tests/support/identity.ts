/*
 * Signs an account in straight on the test backend, then asks for its profile with the fresh token
 * and key, as a page would, and joins both into one object.
 */
import type { Backend } from '../../backend/server'
import { apiPaths } from '../../src/core/request/apiPaths'

/** What a sign-in leaves in the cache. */
export async function identityOf({ address, world, requests }: Backend, username: string) {
  const account = world.accounts.find(username)
  if (!account) throw new Error(`No account ${username}`)
  const { data: token, params } = world.accounts.signIn(account)
  const { appkey } = world.service.issueSignKey()
  const response = await fetch(`${address}/${apiPaths.getLoginInfoApi}${username}/${appkey}`, {
    headers: { authorization: token },
  })
  const info = (await response.json()) as { user: object; isSpUser: string }
  // The request above also lands in the backend's log. Taking it out again keeps it from counting
  // in assertions on what the page sent.
  requests.splice(
    requests.findLastIndex(({ key }) => key === 'getLoginInfoApi'),
    1,
  )
  return {
    token,
    username,
    state_openid: appkey,
    userinfo: info.user,
    isSpUser: info.isSpUser,
    roleid: params.userRoles,
    projectRoleid: params.projectRoleIds,
    stationId: params.stationNo,
    SOCKETTOKEN: params.SOCKETTOKEN,
  }
}
