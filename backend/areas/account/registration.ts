import { Refusal, type LegacyArea } from '../../api'
import { findCity } from '../regions/regions'
import { sendCode, takeCode } from './sms'

const purpose = '注册'

export const createRegistration = () => ({
  /** 1: new engineers register with the partner platform and not here. */
  isHuichengjie: 0,
  contact: '010-55500100',
  stations: [{ invitationCode: 'QW0101', serviceStationFullName: '青梧云修北京朝阳服务站' }],
  /** What waits for a review. */
  applications: [] as { name: string; mobile: string; city: string }[],
})

export const registration: LegacyArea = {
  isHuichengjie: {
    open: true,
    answer: ({ world }) => ({ data: world.registration.isHuichengjie }),
  },

  getHuichengjieMobile: {
    open: true,
    answer: ({ world }) => ({ msg: world.registration.contact }),
  },

  QW_API_getStationInfo: {
    open: true,
    answer({ world, text }) {
      const { stations } = world.registration
      const data = stations.find(({ invitationCode }) => invitationCode === text('code'))
      if (!data) throw new Refusal('邀请码错误')
      return { data }
    },
  },

  QW_API_getVerificationCode: {
    open: true,
    path: ':mobile',
    answer(call) {
      const mobile = call.text('mobile')
      const { accounts, registration } = call.world
      if ([...accounts.list, ...registration.applications].some((one) => one.mobile === mobile)) {
        throw new Refusal('该手机号已注册')
      }
      sendCode(call, purpose, mobile)
    },
  },

  QW_API_submitRegistration: {
    open: true,
    answer(call) {
      const { world, text } = call
      const city = findCity(text('actualCity'))
      if (!city) throw new Refusal('请选择城市')
      takeCode(call, purpose, text('mobile'), text('verifyCode'))
      const application = { name: text('username'), mobile: text('mobile'), city: city.id }
      world.registration.applications.push(application)
    },
  },
}
