/** A position in gcj02, as routes and the server give it: numbers or their texts, "" when unknown. */
export interface MapPosition {
  latitude?: number | string
  longitude?: number | string
}

/** A known position in gcj02. */
export interface MapPoint {
  latitude: number
  longitude: number
}

export interface MapMarker extends MapPosition {
  id: number | string
  /** A label above the marker. */
  callout?: { content?: string } | ''
  /** A label below the marker. */
  label?: { content?: string } | ''
  /** A web address. With any other path, or none, the marker is a pin. */
  iconPath?: string
  width?: number | string
  height?: number | string
  /** The screen-reader text of a marker without a label. */
  title?: string
}

export interface MapLine {
  points: readonly MapPosition[]
  color: string
  width: number
  dottedLine?: boolean
  /** Arrows show the direction from the first point to the last. */
  arrowLine?: boolean
}

/** The position as numbers, or `undefined` when a coordinate is empty, 0 or out of range. */
export function pointOf(position: MapPosition | undefined): MapPoint | undefined {
  const latitude = Number(position?.latitude)
  const longitude = Number(position?.longitude)
  const known = latitude && longitude && Math.abs(latitude) <= 90 && Math.abs(longitude) <= 180
  return known ? { latitude, longitude } : undefined
}

/** Filters out the unknown positions. */
export const pointsOf = (positions: readonly MapPosition[]): MapPoint[] =>
  positions.flatMap((position) => pointOf(position) ?? [])
