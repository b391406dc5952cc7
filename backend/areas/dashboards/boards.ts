/*
 * Answers the requests of the dashboards with figures from the world's orders, grouped by project,
 * station, city or status. The counting itself lies in the helpers from counts; the routes choose
 * the orders, call a helper and rename its results to the fields of the answer. The trend and
 * statistics charts are the exception: they don't read the orders but take invented figures from
 * historyOf. Nothing here changes the world, so the routes can be called in any order.
 */
import dayjs from 'dayjs'
import * as api from '@/data/dashboards/endpoints'
import { handle, page } from '../../api'
import { timeText } from '../../time'
import { isOpen } from '../coordination/rules'
import { tabOf } from '../incident/lists'
import { stateOf, type Incident } from '../incident/records'
import { placeOf } from '../incident/stations'
import {
  allProjects,
  backlogOf,
  byStation,
  countsOf,
  deliveryTypeOf,
  figure,
  ordersOfProject,
  percentOf,
  productLines,
  tally,
  unclosedOf,
} from './counts'

/**
 * The position of a name is the number that statusOf returns, so the order of this list must stay
 * in step with that function.
 */
const statusNames = ['待分派', '待接单', '处理中', '已关单', '已撤单', '待抢单']

/**
 * Splits the pool by refusal: a refused order is 0, to be assigned by hand, and one without a
 * refusal is 5. Cancelled orders are 4, and the rest take the number of their tab, or 0 if they
 * have none.
 */
function statusOf(incident: Incident): number {
  if (incident.state === 'pool') return incident.refusal ? 0 : 5
  return incident.state === 'cancelled' ? 4 : (tabOf(incident) ?? 0)
}

/**
 * Cuts to the first ten in the order that tally gives; sorting isn't done here.
 */
const topCities = (orders: Incident[]) =>
  Object.fromEntries(tally(orders, (one) => placeOf(one).city?.text).slice(0, 10))

/** The number of points, and the days that each stands for. */
const periods: Record<string, [points: number, days: number]> = {
  week: [7, 1],
  onem: [30, 1],
  threem: [13, 7],
  halfy: [26, 7],
}

/** Invented counts for the periods that end today; `size` is the usual count of one period. */
const historyOf = (key: string, labels: string[], size: number) =>
  labels.map((date) => {
    // The bounds lie around the usual size: 10 gives 8 and 13, since 12.5 is rounded up. Key and
    // date go along, so each project and each label asks for a figure of its own.
    const count = figure(Math.round(size * 0.8), Math.round(size * 1.25), key, date)
    // Closed orders are a percentage of the count, not a separate figure, so the two stay in
    // proportion: 10 orders at 80 percent give 8. The added word sets this request apart from the
    // one for the rate.
    const gCount = Math.round((count * figure(68, 98, key, date, 'closed')) / 100)
    return { date, count, gCount, cRate: figure(3, 14, key, date, 'rate') }
  })

/**
 * Runs from the oldest label to the present, since the last index subtracts nothing. 13 points in
 * steps of 7 days begin 84 days ago, and 12 monthly points begin 11 months ago.
 */
const labelsOf = (points: number, step: number, unit: 'day' | 'month') =>
  Array.from({ length: points }, (_, index) =>
    dayjs()
      .subtract((points - 1 - index) * step, unit)
      .format(unit === 'day' ? 'MM-DD' : 'YY-MM'),
  )

/**
 * Empty search texts narrow nothing, because each name includes ''. A product line without a
 * matching project is dropped from its list, while an unknown line in the project request falls
 * back to all projects.
 */
export const hubRoutes = [
  handle(api.getIncStatistics, ({ world }) => ({ incStatistics: countsOf(world.incidents.list) })),

  handle(api.productLineList, ({ fields }) => ({
    data: productLines
      .map(({ id, name, projects }) => ({
        id,
        name,
        total: projects.filter((project) => project.name.includes(fields.projectName)).length,
      }))
      .filter(({ total }) => total),
  })),

  handle(api.projectIncList, ({ world, fields }) => ({
    data: (productLines.find(({ id }) => id === fields.productLine)?.projects ?? allProjects)
      .filter(({ id }) => !fields.projectId || id === fields.projectId)
      .filter(({ name }) => name.includes(fields.projectName))
      .map(({ id, name }) => {
        // Counted once for each project and then spread over the fields below. A zero becomes null
        // only for the orders that wait to be grabbed; the other counts stay 0.
        const counts = countsOf(ordersOfProject(world, id))
        return {
          projectId: id,
          projectName: name,
          daijiedian: counts.waitReceiveIncCount,
          daifenpei: counts.waitAssignmentIncCount,
          daiqiangdan: counts.waitGrabIncCount || null,
          chulizhong: counts.inProcessIncCount,
          yiwancheng: counts.completedIncCount,
          chaoqi: counts.overdueIncCount,
          chaoQiRate: percentOf(counts.nonComplianceRate),
          totalIncCount: counts.incTotal,
          totalComplianceRate: percentOf(counts.totalComplianceRate),
        }
      }),
  })),

  handle(api.getAllIncidentList, (call) => {
    // The newest orders come first, and sorting happens before paging; otherwise each page would
    // be sorted only within itself. The world's own list keeps its order, because filter and
    // toSorted build new arrays.
    const found = call.world.incidents.list
      .filter(({ code }) => code.includes(call.fields.incidentCode))
      .toSorted((a, b) => b.created.getTime() - a.created.getTime())
    // The total covers all matches, while only the rows of the requested page are turned into
    // answer fields.
    const { total, rows } = page(call, found)
    return {
      total,
      rows: rows.map((incident) => ({
        id: incident.id,
        incidentCode: incident.code,
        incidentStatus: statusOf(incident),
        incidentStatusName: statusNames[statusOf(incident)] ?? null,
        projectName: incident.project.name,
        incTypeName: incident.project.type === 'engineering' ? '工程' : '维保',
        incCreateDate: timeText(incident.created),
      })),
    }
  }),
]

/**
 * Projects without open orders stay in the monitored list with a total of 0. In the city count for
 * open orders, area '2' lifts the limit and takes ended ones in as well.
 */
export const projectRoutes = [
  handle(api.monitoredProjects, ({ world }) => ({
    data: allProjects.map(({ id, name }) => ({
      projectId: id,
      projectName: name,
      total: ordersOfProject(world, id).filter(isOpen).length,
    })),
  })),

  handle(api.serviceTypes, ({ world, fields }) => {
    // Repeated types do no harm here: the answer is filtered from the fixed list of types, so each
    // appears once and in that list's order.
    const used = ordersOfProject(world, fields.projectId).map(deliveryTypeOf)
    return { list: api.deliveryTypes.filter(({ value }) => used.includes(value)) }
  }),

  handle(api.slaOverdueRate, ({ world, fields }) => {
    // The value '2' asks for the rate over every project, and the project id is then ignored.
    const isAll = fields.projectSla === '2'
    const orders = isAll ? world.incidents.list : ordersOfProject(world, fields.projectId)
    return { data: percentOf(countsOf(orders).nonComplianceRate) }
  }),

  handle(api.unclosedByStatus, ({ world, fields }) => ({
    data: Object.fromEntries(tally(unclosedOf(world, fields), stateOf)),
  })),

  handle(api.unclosedByCity, ({ world, fields }) => ({
    data: topCities(
      ordersOfProject(world, fields.projectId).filter((one) => fields.area === '2' || isOpen(one)),
    ),
  })),

  handle(api.ordersByCity, ({ world, fields }) => ({
    data: topCities(ordersOfProject(world, fields.projectId)),
  })),

  handle(api.orderTrend, ({ fields }) => {
    // An unknown period is treated as a week: seven points of one day.
    const [points, days] = periods[fields.time] ?? [7, 1]
    // The overall trend has its own key and four times the usual size of a single project, so its
    // figures aren't the sum of the projects' charts.
    const [key, size] = fields.trend === 'al' ? ['all', 40] : [fields.projectId, 10]
    // The size grows with the days that a point stands for: for a project over threem it is 10 * 7
    // = 70, which makes the bounds of a point 56 and 88.
    const rows = historyOf(key, labelsOf(points, days, 'day'), size * days)
    // Each series begins with its name, and the values after it line up by position with the dates
    // in the first row.
    return {
      data: [
        ['日期', ...rows.map(({ date }) => date)],
        ['开单量', ...rows.map(({ count }) => count)],
        ['关单量', ...rows.map(({ gCount }) => gCount)],
      ],
    }
  }),

  handle(api.orderStatistics, ({ fields }) => ({
    data:
      fields.statisticsType === 'week'
        ? historyOf(fields.projectId, labelsOf(7, 1, 'day'), 10)
        : historyOf(fields.projectId, labelsOf(12, 1, 'month'), 300),
  })),

  handle(api.overdueByStation, ({ world }) => ({
    data: byStation(world.incidents.list)
      .map(({ station, orders }) => ({ name: station.name, ...backlogOf(orders) }))
      .sort((a, b) => b.overdue - a.overdue),
  })),

  handle(api.unclosedByStation, ({ world, fields }) => ({
    data: byStation(ordersOfProject(world, fields.projectId).filter(isOpen))
      .map(({ station, orders }) => ({ veltra_code: station.code, ...backlogOf(orders) }))
      .sort((a, b) => b.total - a.total),
  })),
]

/** Every user sees all stations, as in the order lists that these counts open. */
export const areaRoutes = [
  handle(api.purviewStatistics, ({ world }) => ({ incStatistics: countsOf(world.incidents.list) })),

  handle(api.purviewStations, ({ world }) => ({
    data: byStation(world.incidents.list).map(({ station, orders }) => ({
      stationId: station.id,
      stationNo: station.code,
      stationName: station.name,
      ...countsOf(orders),
    })),
  })),

  handle(api.purviewProjects, ({ world }) => ({
    data: allProjects.map(({ id, name }) => ({
      projectId: id,
      projectName: name,
      ...countsOf(ordersOfProject(world, id)),
    })),
  })),

  handle(api.unclosedByNode, ({ world, fields }) => ({
    data: tally(unclosedOf(world, fields), stateOf).map(([nodeName, total]) => ({
      nodeName,
      total,
    })),
  })),
]
