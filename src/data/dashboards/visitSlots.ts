/*
 * Divides a day into four six-hour slots numbered from 1, and builds the addresses of weather
 * icons.
 */
import { cigApi } from '@/core/request/api'

export const weatherIconOf = (weaImg: string): string =>
  `${cigApi.QW_STATIC_URL}ad/weather/${encodeURIComponent(weaImg)}.png`

const slots = [
  { title: '0:00-6:00', initialInterval: '00:00:00-06:00:00' },
  { title: '6:00-12:00', initialInterval: '06:00:00-12:00:00' },
  { title: '12:00-18:00', initialInterval: '12:00:00-18:00:00' },
  { title: '18:00-24:00', initialInterval: '18:00:00 - 24:00:00' },
]

export const slotChoices = slots.map(({ title }, index) => ({ name: title, value: index + 1 }))

/** The slot that contains the given time. Its interval text differs in format from a tapped slot's. */
export function slotAt(time: Date): { type: number; timeInterval: string } {
  // Hours 0 to 23 give 0 to 3: at 13:30 the hour is 13, so the index is 2 and the type 3.
  const index = Math.floor(time.getHours() / 6)
  return { type: index + 1, timeInterval: slots[index]?.initialInterval ?? '' }
}

/**
 * Type 2 gives "6:00-12:00"; a type outside 1 to 4 gives an empty interval.
 */
export const tappedSlot = (type: number) => ({ type, timeInterval: slots[type - 1]?.title ?? '' })
