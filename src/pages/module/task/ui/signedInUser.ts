import { $cache, type UserInfo } from '@/core/cache'

export const signedInUser = (): UserInfo => $cache.get('userinfo') || { itCode: '', userNameCn: '' }
