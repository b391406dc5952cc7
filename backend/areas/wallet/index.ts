import { getSpUserInfo } from '../../../src/data/wallet/endpoints'
import { handle, type Area } from '../../api'

export const walletArea: Area = {
  routes: [
    handle(getSpUserInfo, ({ user }) => ({
      spUser: user.isSpUser ? { isCertification: 1, isNewSp: 0 } : null,
    })),
  ],
}
