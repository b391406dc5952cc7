// Separate from `dates.ts`, because the start-up code needs these and shouldn't load dayjs.

/** Year, month from 0, day, hour, minute and second. */
function partsOf(text: string) {
  const parts =
    /^(\d{4})[-/](\d{1,2})[-/](\d{1,2})(?:[ T](\d{1,2}):(\d{1,2})(?::(\d{1,2}))?)?/.exec(
      text.trim(),
    )
  if (!parts) return undefined
  const [year = 0, month = 1, day = 1, hour = 0, minute = 0, second = 0] = parts
    .slice(1)
    .map((part) => Number(part ?? 0))
  return [year, month - 1, day, hour, minute, second] as const
}

/**
 * Reads a date text as local time from its parts. iOS refuses "YYYY-MM-DD HH:mm:ss", and every
 * browser takes a bare "YYYY-MM-DD" for UTC.
 */
export function readDate(text: string): Date | undefined {
  const parts = partsOf(text)
  return parts && new Date(...parts)
}

/** China Standard Time, the server's zone, is UTC+8 all year. */
export const CHINA_OFFSET_MS = 8 * 3_600_000

/** Reads a date text as China Standard Time, in milliseconds: to compare with the server's clock. */
export function readChinaTime(text = ''): number | undefined {
  const parts = partsOf(String(text))
  return parts && Date.UTC(...parts) - CHINA_OFFSET_MS
}

/** Converts a server timestamp (milliseconds, seconds or a date text) to milliseconds. */
export function readMoment(value: unknown): number | undefined {
  const number = Number(value)
  if (value !== '' && value !== null && Number.isFinite(number)) {
    return number < 100_000_000_000 ? number * 1000 : number
  }
  if (typeof value !== 'string') return undefined
  if (/Z$|[+-]\d\d:?\d\d$/.test(value)) {
    const moment = Date.parse(value)
    if (!Number.isNaN(moment)) return moment
  }
  return readDate(value)?.getTime()
}
