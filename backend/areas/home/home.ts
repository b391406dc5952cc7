/*
 * Answers the home tab's requests for the service area, the banner, the agreements and the chat
 * switch. The served districts live in world.home.districts by user name: modifyServerArea
 * replaces a user's list, and getServerArea marks the region tree from it. The banner picture is
 * read once at load but enters the world's file store only when first asked for.
 */
import { readFileSync } from 'node:fs'
import * as api from '../../../src/data/home/endpoints'
import { handle, Refusal, type Call } from '../../api'
import { provinces } from '../regions/regions'

const picture = readFileSync(new URL('../../public/home/banner.png', import.meta.url))

/** What the home tab shows beside the work orders. */
export function createHome() {
  return {
    /** The districts that a user serves; those of a new user are the ones around the station. */
    districts: new Map<string, string[]>(),
  }
}

/**
 * The fallback applies only to a user without an entry; a stored empty list would stay empty.
 */
export const districtsOf = ({ world, user }: Call) =>
  world.home.districts.get(user.username) ?? ['310104', '310115']

const shanghai = provinces.filter(({ id }) => id === '310000')

export const home = [
  handle(api.getServerArea, (call) => {
    const served = districtsOf(call)
    const isServed = ({ id }: { id: string }) => served.includes(id)
    // A served 310104 checks that district and the city holding it. The province is checked as
    // soon as the served list has an entry.
    const children = shanghai.map((province) => ({
      ...province,
      checked: served.length > 0,
      children: province.children.map((city) => ({
        ...city,
        checked: city.children.some(isServed),
        children: city.children.map((district) => ({
          ...district,
          children: [],
          parentId: city.id,
          checked: isServed(district),
        })),
      })),
    }))
    return {
      data: {
        children,
        userEmail: null,
        list: [],
        isNewSpUser: 0,
        isApproved: 1,
        isSpInformationComplete: 1,
      },
    }
  }),

  handle(api.modifyServerArea, ({ world, user, fields }) => {
    // Empty parts are dropped, so "310104,,310115," gives two ids and "," alone is refused below.
    const ids = fields.areaIds.split(',').filter(Boolean)
    if (!ids.length) throw new Refusal('请选择服务区域')
    world.home.districts.set(user.username, ids)
  }),

  handle(api.getSpAdvertisingList, ({ world }) => {
    const { files } = world
    // Looking the file up by name first keeps repeated requests from storing the picture again.
    const banner =
      files.list.find(({ name }) => name === 'banner') ?? files.add('banner', '.png', picture)
    return {
      data: [
        {
          photo: banner.id,
          title: '冬季设备保养提醒',
          content:
            '<h3>上门时顺手做这 5 项检查</h3><ol><li>清洁进纸轮和散热口</li><li>检查电源插头是否松动</li>' +
            '<li>确认固件版本</li><li>打印一张测试页</li><li>提醒客户备份数据</li></ol>',
        },
      ],
    }
  }),

  // Every agreement has been accepted.
  handle(api.supplementProtocol, () => ({ isSupplement: [], recordList: [] })),

  handle(api.getChatGptSwitch, () => ({ assistantId: null })),
]
