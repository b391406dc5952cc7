/*
 * Holds the reading matter of the home tab: banners, notices, help entries and proposals. The
 * notices are constants shared by all worlds, while createReading builds the rest for one world
 * because its pictures must be registered in that world's file store. The routes list short rows
 * first and send the full text on a separate request. Opening a notice also records it as read for
 * that user, which the next list shows.
 */
import { readFileSync } from 'node:fs'
import * as api from '@/data/home/endpoints'
import type { AdvertisementItem, HelpItem, ProposalItem } from '@/data/home/records'
import { handle, page, Refusal, type AsText, type Call } from '../../api'
import { timeText, timeTextIn } from '../../time'
import type { World } from '../../world'
import { downloadPath } from '../exams/papers'

const bannerPicture = readFileSync(new URL('../../public/home/banner.png', import.meta.url))

/**
 * Ids and dates come from the position in this literal: the first notice is GG1 with day offset
 * -1, the third GG3 with -9. Inserting an entry higher up therefore shifts the ids below it and
 * changes which notices start as read.
 */
const notices = Object.entries({
  节假日值班安排:
    '节假日期间各服务站安排一名工程师值班。\n紧急工单由区域协调电话通知，请保持手机畅通。',
  关于规范现场照片的通知: '现场照片须包含设备全貌、序列号和故障部位，模糊或缺项的照片将被驳回。',
  旧件退返时限调整为五天: '自下月起，更换下来的旧件须在关单后五天内寄出，并在应用内填写物流单号。',
  系统维护通知: '本周六 23:00 至次日 01:00 进行系统维护，期间无法接单和提交表单。',
  银行网点服务着装要求: '进入银行网点须穿着工装、佩戴工牌，并配合保安登记。',
  打印机认证考试开始报名: '本期认证考试已开放报名，请先完成必修课程。',
  高速通行费报销说明: '高速通行费凭发票据实报销，请在关单前提交特殊费用申请。',
  上月服务之星名单: '陈志远、赵磊、马俊杰获评上月服务之星，感谢各位的付出。',
  保密设备处理流程更新: '保密设备的存储介质不得带离现场，更换后当面交还客户。',
  备件库盘点期间暂停发货: '备件库月末盘点一天，当天的申请顺延至次日发货。',
  雨雪天气出行提醒: '雨雪天气请预留路上时间，无法按时到达的请提前联系客户改约。',
  新版应用上线: '新版应用支持在首页查看预警和催单，请及时更新。',
}).map(([theme, content], index) => ({
  id: `GG${index + 1}`,
  theme,
  content,
  updateDate: timeTextIn(-(1 + 4 * index), '09:30'),
}))

/** The banners, notices, help entries and proposals. */
export function createReading({ files }: World) {
  // Pictures are referenced by their download address, as a rich-text editor stores them.
  const picture = (name: string) =>
    `<img src="/${downloadPath}${files.addPicture(name).id}" alt="${name}" width="900">`

  const banners: AdvertisementItem[] = [
    {
      photo: files.add('banner', '.png', bannerPicture).id,
      title: '冬季设备保养提醒',
      content:
        '<h3>上门时顺手做这 5 项检查</h3><ol><li>清洁进纸轮和散热口</li><li>检查电源插头是否松动</li>' +
        '<li>确认固件版本，升级包为 firmware.img</li><li>打印一张测试页</li><li>提醒客户备份数据</li></ol>' +
        picture('机柜除尘示例'),
    },
  ]

  // Help ids also follow the order of the entries, BZ1 to BZ4. Building the texts calls picture,
  // which adds a file to the store, so this must run once per world and not once per request.
  const help: HelpItem[] = Object.entries({
    如何接单和预约: '<p>在首页“待接单”中打开工单，点击<b>接单</b>，联系客户后填写预约时间。</p>',
    如何拍摄合格的现场照片:
      '<p>照片须包含设备全貌和铭牌，铭牌上的 Serial No: 一栏应清晰可辨。<o:p></o:p></p>' +
      picture('现场照片示例'),
    如何申请和退返备件:
      '<ol><li>在工单中申请备件</li><li>收货后标记换件</li><li>在“备件”页退返旧件</li></ol>',
    服务费何时可以提现:
      '<p>完成实名认证并绑定银行卡后，可在“我的钱包”中对已结算的工单申请提现。</p>',
  }).map(([title, text], index) => ({ id: `BZ${index + 1}`, title, text }))

  const proposals: ProposalItem[] = [
    {
      content: '希望备件到货时能收到提醒。',
      createUser: '陈志远',
      createDate: timeTextIn(-3, '09:30'),
    },
    {
      content: '建议在工单列表中显示与客户的距离。',
      createUser: '马俊杰',
      createDate: timeTextIn(-12, '09:30'),
    },
  ]

  /** The ids of the notices that each user has opened. */
  const readNotices = new Map([['engineer', notices.slice(3).map(({ id }) => id)]])

  // The routes later change proposals and readNotices in place, so both are created here for each
  // world and not at module level.
  return { banners, help, proposals, readNotices }
}

function listPage<Row>(call: Call<AsText<api.OffsetFields>>, all: Row[]) {
  // The request's offset is used as a page number, not as a count of rows to skip: offset 2 with
  // limit 10 asks page for page 2 of size 10.
  const { offset: pageNo, limit: pageSize } = call.fields
  const { rows, total } = page({ ...call, fields: { pageNo, pageSize } }, all)
  return { list: rows, total }
}

/**
 * A user without an entry has read nothing. The seeded engineer starts with GG4 to GG12 as read,
 * which leaves GG1 to GG3 unread.
 */
const readBy = ({ world, user }: Call) => world.home.readNotices.get(user.username) ?? []

export const readingRoutes = [
  handle(api.getSpAdvertisingList, ({ world }) => ({ data: world.home.banners })),
  handle(api.getChatGptSwitch, () => ({ assistantId: null })),

  handle(api.selectAnnouncement, (call) =>
    listPage(
      call,
      notices.map(({ id, theme, updateDate }) => ({
        id,
        theme,
        updateDate,
        isRead: readBy(call).includes(id) ? 1 : 0,
      })),
    ),
  ),
  handle(api.selectOneAnnouncement, (call) => {
    const notice = notices.find(({ id }) => id === call.fields.id)
    if (!notice) throw new Refusal('公告不存在')
    // A new array is stored because readBy may have returned its temporary empty one. Reopening a
    // notice adds its id again, which does not alter the list, as that only tests for presence.
    call.world.home.readNotices.set(call.user.username, [...readBy(call), notice.id])
    return { list: notice }
  }),

  handle(api.selectHelp, ({ world }) => ({
    list: world.home.help.map(({ id, title }) => ({ id, title })),
  })),
  handle(api.selectOneHelp, ({ world, fields }) => ({
    one: world.home.help.find(({ id }) => id === fields.id) ?? null,
  })),

  handle(api.selectComment, (call) => listPage(call, call.world.home.proposals)),
  handle(api.saveComment, ({ world, user, fields: { content } }) => {
    if (!content) throw new Refusal('内容不能为空')
    // Adding at the front keeps the newest proposal first, the order in which selectComment pages
    // them.
    world.home.proposals.unshift({
      content,
      createUser: user.name,
      createDate: timeText(new Date()),
    })
  }),
]
