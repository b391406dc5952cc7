import { getLunarDate, getSolarTerms } from 'chinese-days'
import dayjs from 'dayjs'

/** The names of a day in the Chinese calendar. The last three are "" on ordinary days. */
export interface LunarDay {
  dayName: string
  monthName: string
  solarFestival: string
  lunarFestival: string
  solarTerm: string
}

// Keyed by month and day. The package's own list names a minor festival for almost every week.
const solarFestivals: Partial<Record<string, string>> = {
  '1-1': '元旦',
  '5-1': '劳动节',
  '10-1': '国庆节',
}
const lunarFestivals: Partial<Record<string, string>> = {
  '1-1': '春节',
  '1-15': '元宵节',
  '5-5': '端午节',
  '7-7': '七夕',
  '8-15': '中秋节',
  '9-9': '重阳节',
  '12-8': '腊八节',
}
const holidays = ['元旦', '春节', '清明节', '劳动节', '端午节', '中秋节', '国庆节']

export function lunarOf(date: string): LunarDay {
  const day = dayjs(date)
  // The text, not a Date: the package reads a Date in China's time zone.
  const { lunarMon, lunarDay, lunarMonCN, lunarDayCN, isLeap } = getLunarDate(date)
  // The package dates its terms at midnight UTC, so a range of one local day can miss them.
  const terms = getSolarTerms(day.subtract(1, 'day').toDate(), day.add(1, 'day').toDate())
  const term = terms.find((one) => one.date === date)?.name ?? ''
  return {
    dayName: lunarDayCN,
    monthName: isLeap ? `闰${lunarMonCN}` : lunarMonCN,
    solarFestival: solarFestivals[day.format('M-D')] ?? '',
    lunarFestival: isLeap ? '' : (lunarFestivals[`${lunarMon}-${lunarDay}`] ?? ''),
    solarTerm: term === '清明' ? '清明节' : term,
  }
}

/** The one name that a calendar cell shows for a day. */
export function dayLunar(lunar: LunarDay): string {
  const plain = lunar.dayName === '初一' ? lunar.monthName + lunar.dayName : lunar.dayName
  return lunar.solarFestival || lunar.lunarFestival || lunar.solarTerm || plain
}

export const isHoliday = (lunar: LunarDay): boolean => holidays.includes(dayLunar(lunar))
