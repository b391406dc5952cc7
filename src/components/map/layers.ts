/*
 * Turns map records into Leaflet layers: markers with their labels, the user's own position, and
 * lines with optional arrows. Icons are DOM elements wrapped in div icons. The functions only
 * build and return layers; adding them to a map is left to the caller.
 */
import * as L from 'leaflet'
import { pointsOf, type MapLine, type MapMarker, type MapPoint } from '@/data/map/records'

export const latLngOf = ({ latitude, longitude }: MapPoint) => L.latLng(latitude, longitude)

function element(className: string, text = ''): HTMLElement {
  // Leaflet reads a string as HTML, and labels come from outside.
  return Object.assign(document.createElement('div'), { className, textContent: text })
}

const iconAround = (html: HTMLElement, size: number) =>
  L.divIcon({ html, className: '', iconSize: [size, size] })

export function markerLayer(marker: MapMarker, point: MapPoint): L.Marker {
  const { iconPath = '', callout, label, title } = marker
  const hasPicture = /^https?:\/\//.test(iconPath)
  // A missing, zero or non-numeric size falls back to 32 by 40; without a picture, the marker's
  // own size is ignored.
  const width = (hasPicture && Number(marker.width)) || 32
  const height = (hasPicture && Number(marker.height)) || 40

  const html = element('map-marker')
  html.append(
    hasPicture ? Object.assign(new Image(), { src: iconPath, alt: '' }) : element('map-pin'),
  )
  if (callout && callout.content) html.append(element('map-callout', callout.content))
  if (label && label.content) html.append(element('map-callout map-callout--below', label.content))

  // The anchor is the middle of the bottom edge, [16, 40] at the default size, so that spot stays
  // on the point at every zoom.
  const icon = L.divIcon({
    html,
    className: '',
    iconSize: [width, height],
    iconAnchor: [width / 2, height],
  })
  return L.marker(latLngOf(point), { icon, title, riseOnHover: true })
}

export const ownPositionLayer = (point: MapPoint) =>
  L.marker(latLngOf(point), {
    icon: iconAround(element('map-own'), 20),
    title: '我的位置',
    interactive: false,
  })

export function lineLayers({ points, color, width, dottedLine, arrowLine }: MapLine): L.Layer[] {
  const path = pointsOf(points).map(latLngOf)
  if (path.length < 2) return []
  const line = L.polyline(path, {
    color,
    weight: width,
    dashArray: dottedLine ? [width, width * 2 + 1] : undefined,
    className: 'map-line',
    interactive: false,
  })
  if (!arrowLine) return [line]
  // The first point has no predecessor and a repeated point no direction, so neither gets an
  // arrow. A line width of 4 gives arrows of size 20.
  const arrows = path.flatMap((to, index) => {
    const from = path[index - 1]
    return from && !from.equals(to) ? arrowBetween(from, to, color, 12 + width * 2) : []
  })
  return [line, ...arrows]
}

function arrowBetween(from: L.LatLng, to: L.LatLng, color: string, size: number): L.Marker {
  // The projection preserves angles, so one rotation is right at every zoom.
  const crs = L.CRS.EPSG3857
  const [start, end] = [crs.project(from), crs.project(to)]
  const arrow = element('map-arrow')
  arrow.style.background = color
  // Projected y grows northwards but screen y downwards, hence start minus end: due east gives 0,
  // due north -π/2, a quarter turn anticlockwise.
  arrow.style.transform = `rotate(${Math.atan2(start.y - end.y, end.x - start.x)}rad)`
  // Halved in the projection, where the segment is straight; the mean of the latitudes could lie
  // beside the line.
  return L.marker(crs.unproject(start.add(end).divideBy(2)), {
    icon: iconAround(arrow, size),
    interactive: false,
    keyboard: false,
    zIndexOffset: -1000,
  })
}
