import { get, sign, userId, type NoFields } from '@/core/endpoint'
import type { SpUser } from './records'

export const getSpUserInfo = get<NoFields, { spUser: SpUser }>('QW_API_getSpUserInfo', sign, userId)
