// Node.js sees only the default export of this package.
import chineseDays from 'chinese-days'
import dayjs from 'dayjs'
import { minuteText, readDate } from '@/core/values/dates'
import * as api from '@/data/reports/endpoints'
import { handleOpen, type Call } from '../../api'
import { followUpsOf } from '../coordination/records'
import { regionOf } from '../coordination/regions'
import { indicatorRule } from '../coordination/rules'
import { allProjects, countsOf, figure, groupsOf, overdueOf, tally } from '../dashboards/counts'
import { nameOf } from '../incident/people'
import type { Incident } from '../incident/records'
import { placeOf, stationOf } from '../incident/stations'

/** In the order of the indicators' indexes. */
const indicatorNames = [
  '协调未及时接单',
  '协调未及时联系',
  '工程师未及时接单',
  '工程师未及时上门',
  '工程师未及时到达',
  '工程师未及时完成',
  '次日上门未及时确认',
]

/** Without a valid date, the report is for yesterday. */
export const reportDay = (date = '') => dayjs(readDate(date) ?? dayjs().subtract(1, 'day'))

/**
 * Both reports show this heading. It goes through reportDay, so a missing or invalid date gives
 * yesterday in both calendars.
 */
function dateVoOf(date: string) {
  const day = reportDay(date)
  const { lunarMonCN, lunarDayCN } = chineseDays.getLunarDate(day.toDate())
  return {
    otherInfo: { beiJingTime: day.format('YYYY年M月D日'), lunar: `农历${lunarMonCN}${lunarDayCN}` },
  }
}

/**
 * Flattens an order with its region and people into one row. Parts that may be absent, such as the
 * region, the province or a follow-up, become null.
 */
function abnormalOrderOf(call: Call, incident: Incident) {
  const region = regionOf(call.world, incident)
  // Only the last follow-up is shown; its time and content are null together when there is none.
  const followUp = followUpsOf(call.world, incident).at(-1)
  return {
    regionName: region?.name ?? null,
    projectName: incident.project.name,
    incidentCode: incident.code,
    province: placeOf(incident).province?.text ?? null,
    supervisorDate: followUp ? minuteText(followUp.time) : null,
    context: followUp?.content ?? null,
    service: stationOf(incident).name,
    handledBy: nameOf(call, incident.handler),
    responsibleUserName: nameOf(call, incident.coordinator),
    governorName: region?.holder ? nameOf(call, region.holder.username) : null,
  }
}

/**
 * Both handlers work from the orders as they stand at the time of the request. The requested date
 * affects the heading and the opened and closed figures, but doesn't select orders.
 */
export const dailyRoutes = [
  handleOpen(api.getDayIncPartInfosToWeChat, ({ world, fields }) => {
    const orders = world.incidents.list
    // Counts the current state of all orders, whatever date was asked for.
    const counts = countsOf(orders)
    // One value per project, keyed by the project's id and the date as it was sent, with the
    // largest first.
    const opened = allProjects
      .map(({ id, name }) => ({ name, value: figure(2, 16, id, fields.date) }))
      .sort((a, b) => b.value - a.value)
    // The opened total is summed from the same list that is returned as incDataList, so the two
    // agree. The overdue list counts orders by station, while the spare part figures are fixed.
    return {
      dateVO: dateVoOf(fields.date),
      incidentVo: {
        otherInfo: {
          addIncValue: opened.reduce((sum, { value }) => sum + value, 0),
          addIncProjectCount: opened.length,
          closeIncName: '昨日关闭工单',
          closeIncValue: figure(28, 46, fields.date),
          closeIncProjectName: '4',
          altogetherHandle: counts.nonCloseTotal,
          daifenpaiHandle: counts.waitAssignmentIncCount,
          daijiedanHandle: counts.waitReceiveIncCount,
          daiqiangdanHandle: counts.waitGrabIncCount,
          chulizhongHandle: counts.inProcessIncCount,
          chaoshiHandle: counts.overdueIncCount,
        },
        incDataList: opened,
      },
      overdueVo: {
        incDataList: tally(overdueOf(orders), (one) => stationOf(one).name).map(
          ([name, value]) => ({ name, value }),
        ),
      },
      partVo: {
        otherInfo: {
          applyPartsValue: 14,
          altogetherApplyValue: 23,
          qingtongSatisfyValue: 15,
          changshangSatisfyValue: 5,
          oweGoodsValue: 3,
          notShippedValue: 17,
          exceedCount3Name: '超3天未发货',
          exceedCount3Value: 6,
          exceedCount7Name: '超7天未发货',
          exceedCount7Value: 2,
        },
        incDataList: Object.entries({ 定影组件: 6, 出钞皮带: 5, 热敏打印头: 4, 触摸屏: 2 }).map(
          ([name, count]) => ({ name, value: `欠货${count}件` }),
        ),
      },
    }
  }),

  handleOpen(api.getQuangGuoYiChangWeChat, (call) => ({
    dateVO: dateVoOf(call.fields.date),
    list: indicatorNames.map((idxName, index) => {
      // The position in indicatorNames selects the rule, so moving a name would put it above
      // another rule's orders. Each rule filters the whole list anew, and an order that meets two
      // rules is counted under both.
      const found = call.world.incidents.list.filter(indicatorRule(String(index), ''))
      // The value is counted before grouping. Groups go by the area of the region's holder, and
      // the key is undefined for an order whose region or holder is missing.
      return {
        idxName,
        idxValue: found.length,
        groupList: groupsOf(found, (one) => regionOf(call.world, one)?.holder?.area).map(
          ([groupName, orders]) => ({
            groupName,
            list: orders.map((one) => abnormalOrderOf(call, one)),
          }),
        ),
      }
    }),
  })),
]
