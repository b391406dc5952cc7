/*
 * Serves the visits that are due in one part of a day, by city with weather and then by station
 * within a city. Both routes start from `dueIn`, so they count the same orders, and the weather is
 * derived from city and date, so it stays the same between requests.
 */
import { dateText } from '@/core/values/dates'
import * as api from '@/data/dashboards/endpoints'
import { handle, type AsText, type Call } from '../../api'
import { isOpen } from '../coordination/rules'
import { placeOf, stationOf } from '../incident/stations'
import { figure, groupsOf, tally } from './counts'

const skies = [
  { wea: '晴', weaImg: 'qing' },
  { wea: '阴', weaImg: 'yin' },
  { wea: '小雨', weaImg: 'yu' },
] as const

/**
 * A day has four slots of six hours, numbered from 1. A visit at 14:00 is in slot floor(14 / 6) +
 * 1 = 3. Orders without a visit time are never due.
 */
const dueIn = ({ world, fields }: Call<AsText<api.VisitSlotFields>>) =>
  world.incidents.list
    .filter(isOpen)
    .filter(({ visitTime }) => visitTime && dateText(visitTime) === fields.date)
    .filter(
      ({ visitTime }) =>
        visitTime && Math.floor(visitTime.getHours() / 6) + 1 === Number(fields.type),
    )

function weatherOf(cityName: string, date: string) {
  // One figure sets both the sky and the temperatures. A low of 10 picks `skies[1]`, since 10 % 3
  // = 1, and gives 10℃ and 17℃.
  const lowest = figure(6, 16, cityName, date)
  const sky = skies[lowest % skies.length] ?? skies[0]
  return { cityName, ...sky, tem2: `${lowest}℃`, tem1: `${lowest + 7}℃` }
}

export const visitRoutes = [
  handle(api.visitsByCity, (call) => ({
    cityIncStatisticsList: groupsOf(dueIn(call), (one) => placeOf(one).city?.text).map(
      ([cityName, orders]) => ({
        cityName,
        areaId: (orders[0] && placeOf(orders[0]).city?.id) ?? null,
        incCount: orders.length,
        weatherInfo: weatherOf(cityName, call.fields.date),
      }),
    ),
  })),

  handle(api.visitsByStation, (call) => ({
    cityIncStationStatisticsList: tally(
      dueIn(call).filter((one) => (placeOf(one).city?.id ?? '') === call.fields.areaId),
      (one) => stationOf(one).code,
    ).map(([stationNo, incCount]) => ({ stationNo, incCount })),
  })),
]
