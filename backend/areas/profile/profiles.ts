/*
 * Keeps a profile for each username and answers the calls that show and change it. The name,
 * mobile number and WeChat link live on the account, the rest in the profile, so `userInfo` merges
 * the two and `modify` writes to both. Profiles are created with default values when first asked
 * for.
 */
import * as api from '../../../src/data/profile/endpoints'
import { handle, Refusal } from '../../api'
import type { World } from '../../world'
import { ossUrlOf } from '../files/files'
import { regionPath } from '../regions/regions'

/** What a user's profile holds beside the name and mobile number of the account. */
export interface Profile {
  email: string
  /** A file id, or "". */
  photo: string
  /**
   * An `id` from `jobStatusList`.
   */
  jobStatus: string
  /**
   * A `value` from `tripWayList`, as text: "2" is 电动车.
   */
  tripWay: string
  /** The lowest chosen level of the home region: a district or a city. */
  regionId: string
  address: string
  /** The city in which the user receives orders. */
  actualCityId: string
}

const jobStatusList = [
  { id: '1', name: '可接单', value: 1 },
  { id: '2', name: '休假', value: 2 },
  { id: '3', name: '培训中', value: 3 },
  { id: '4', name: '忙碌', value: 4 },
]
/**
 * The value follows from the position, so reordering the names changes what stored profiles mean.
 */
const tripWayList = ['公共交通', '电动车', '自驾', '步行'].map((name, index) => ({
  name,
  value: index + 1,
}))

export function createProfiles({ files }: World) {
  const profiles = new Map<string, Profile>()

  /** Every account has a profile, also one that other areas add later. */
  function of(username: string): Profile {
    // The stored object itself is returned, so callers change a profile by writing to it.
    const profile = profiles.get(username) ?? {
      email: `${username}@example.com`,
      photo: '',
      jobStatus: '1',
      tripWay: '1',
      regionId: '310100',
      address: '',
      actualCityId: '310100',
    }
    profiles.set(username, profile)
    return profile
  }

  Object.assign(of('engineer'), {
    photo: files.addPicture('陈志远', 'portrait').id,
    tripWay: '2',
    regionId: '310104',
    address: '上海市徐汇区漕溪北路 398 号 6 栋 502 室',
  })
  return { of }
}

export const profileRoutes = [
  handle(api.userInfo, (call) => {
    const { world, user } = call
    const { email, photo, jobStatus, tripWay, regionId, address } = world.profiles.of(user.username)
    // The defaults fill the levels that the path lacks: 310100 ends at the city, so `town` is
    // null.
    const [province = null, city = null, town = null] = regionPath(regionId).map(({ text }) => text)
    const weChatUser = world.weChat.people.find(({ openid }) => openid === user.openid)
    return {
      user: {
        id: user.username,
        itCode: user.username,
        userNameCn: user.name,
        mobile: user.mobile,
        email,
        photo: photo || null,
        photoUrl: photo ? ossUrlOf(world.files.find(photo), call) : null,
        jobStatusText: jobStatusList.find(({ id }) => id === jobStatus)?.name ?? null,
        jobStatusList,
        tripWay,
        tripWayList,
        province,
        city,
        town,
        address,
      },
      weChatInfo: weChatUser && { nickname: weChatUser.nickname },
    }
  }),

  handle(api.modify, ({ world, user, fields }) => {
    const profile = world.profiles.of(user.username)
    const { userNameCn, mobile, photo, city, town } = fields
    // The user's own number passes, because the account is left out by identity. The check comes
    // before the writes, so a taken number leaves account and profile as they were.
    if (mobile && world.accounts.list.some((other) => other !== user && other.mobile === mobile)) {
      throw new Refusal('该手机号已被其他账号使用')
    }
    if (userNameCn) user.name = userNameCn
    if (mobile) user.mobile = mobile
    if (photo) profile.photo = world.files.find(photo).id
    // A town counts only together with a city. A city sent alone replaces the former district.
    if (city) profile.regionId = town || city
    for (const field of ['email', 'jobStatus', 'tripWay', 'address'] as const) {
      // Tested by presence, not by value, so an empty text clears the field, whereas an empty name
      // or mobile number above is ignored.
      if (field in fields) profile[field] = fields[field]
    }
  }),

  handle(api.unlinkWeChat, ({ user }) => {
    if (!user.openid) throw new Refusal('当前账号未绑定微信')
    user.openid = undefined
  }),
]
