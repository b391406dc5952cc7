/*
 * Takes applications from new engineers, who have no account yet, so all routes are open. An
 * applicant asks for an SMS code and then submits it with a city; the application joins a list in
 * the world's state, and no account is created.
 */
import * as api from '../../../src/data/account/endpoints'
import { handleOpen, Refusal } from '../../api'
import { findCity } from '../regions/regions'
import { sendCode, takeCode } from './sms'

/**
 * Given to both `sendCode` and `takeCode`; a code sent for another purpose is not accepted here.
 */
const purpose = '注册'

export const createRegistration = () => ({
  /** 1: new engineers register with the partner platform and not here. */
  isHuichengjie: 0,
  contact: '010-55500100',
  stations: [{ invitationCode: 'QW0101', serviceStationFullName: '青梧云修北京朝阳服务站' }],
  /** The applications that wait for a review. */
  applications: [] as { name: string; mobile: string; city: string }[],
})

export const registrationRoutes = [
  handleOpen(api.getHuichengjieMobile, ({ world }) => ({ msg: world.registration.contact })),

  handleOpen(api.getStationInfo, ({ world, fields }) => {
    const { stations } = world.registration
    const data = stations.find(({ invitationCode }) => invitationCode === fields.code)
    if (!data) throw new Refusal('邀请码错误')
    return { data }
  }),

  handleOpen(api.sendRegistrationCode, (call) => {
    const { mobile } = call.fields
    const { accounts, registration } = call.world
    // Accounts and waiting applications both have a `mobile`, so one test covers the two lists and
    // a number cannot apply again while it waits.
    if ([...accounts.list, ...registration.applications].some((one) => one.mobile === mobile)) {
      throw new Refusal('该手机号已注册')
    }
    sendCode(call, purpose, mobile)
  }),

  handleOpen(api.submitRegistration, (call) => {
    const { actualCity, username, mobile, verifyCode } = call.fields
    const city = findCity(actualCity)
    // Must stay before `takeCode`, which uses the code up: a wrong city would otherwise cost the
    // applicant a new SMS.
    if (!city) throw new Refusal('请选择城市')
    // Looks the code up by the submitted number, so a code sent to another phone does not count.
    takeCode(call, purpose, mobile, verifyCode)
    call.world.registration.applications.push({ name: username, mobile, city: city.id })
  }),
]
