import { is, listOf, type ServerCode } from '@/core/values'
import { pointOf, type MapLine, type MapMarker } from '@/data/map/records'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    'pages/module/workorder/sDetailParams/looklocations': { param: TrackMapRouteParam }
  }
}

export interface TrackMapRouteParam {
  /** In drawing order. Ids 1 and 2 are fixed points; a callout reads "2024-05-01T10:20:30". */
  pressData?: MapMarker[] | ''
  /** What the view is fitted to: 1 the track, 2 the link line; otherwise the last entry. */
  isGoLucheng?: ServerCode
}

export const routeStyle = { color: '#FEAA34', dottedLine: true, arrowLine: true }

const isTrackPoint = ({ id }: MapMarker) => !is(id, 1) && !is(id, 2)
const labelOf = ({ callout }: MapMarker) => (callout && callout.content) || ''

/** What the track map draws. `date` is set when all track points lie on one day. */
export function trackMapOf({ pressData, isGoLucheng }: TrackMapRouteParam) {
  const entries = listOf(pressData)
  const track = entries.filter(isTrackPoint)
  const link = entries.filter(({ id }, index) => is(id, 2) || (index === 1 && !is(id, 1)))
  const last = entries.slice(-1)

  const days = new Set(track.map((point) => labelOf(point).split('T')[0]))
  const [date = ''] = days.size === 1 ? days : []
  const markers = entries.map((entry) => {
    const label = labelOf(entry)
    const onOneDay = isTrackPoint(entry) ? label.slice(label.indexOf('T') + 1) : label
    return { ...entry, callout: { content: date ? onOneDay : label.replaceAll('T', '  ') } }
  })

  const lines: MapLine[] = [{ ...routeStyle, width: 7, points: track }]
  if (pointOf(last[0])) lines.push({ color: '#000000', dottedLine: true, width: 5, points: link })

  const trackFit = [...(is(isGoLucheng, 1) ? track : []), ...(track.length ? last : [])]
  const fit = is(isGoLucheng, 2) && link.length ? link : trackFit
  return { date, markers, lines, fit, center: entries[0] }
}
