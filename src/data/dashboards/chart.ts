export interface ChartSeries {
  name: string
  /** One value per category. A pie slice has one number, a gauge one fraction from 0 to 1. */
  data: number[] | number
  /** For mixed charts; a line when left out. */
  type?: 'line' | 'column'
  color?: string
  /** The position of its value axis in the chart's list of axes. */
  index?: number
  style?: 'curve'
  disableLegend?: boolean
}

export interface ChartData {
  categories: string[]
  series: ChartSeries[]
}

/**
 * `trend` scrolls; it and `months` have a tooltip. `months` and `settlement` are mixed charts with two value
 * axes. `settlement` and `orders`, a column chart, highlight the touched category.
 */
export type ChartKind =
  'gauge' | 'pie' | 'column' | 'line' | 'trend' | 'months' | 'orders' | 'settlement'

export interface Chart extends ChartData {
  kind: ChartKind
  /** The top of a column chart's value axis; automatic when left out. */
  max?: number
}

/** The default colours of series and row markers. The first is the theme's green. */
export const palette = [
  '#369d71',
  '#0474c0',
  '#e8a30c',
  '#8e44ad',
  '#2bb5c9',
  '#e5707a',
  '#8bbf3f',
  '#5b6fd6',
  '#b8860b',
  '#7a7e83',
]

export const colorAt = (position: number) => palette[position % palette.length]

const nameOf = (name?: string) => String(name ?? '')

/** Names come from the server, which may leave them out or send numbers. */
export const withAllNames = (chart: Chart): Chart => ({
  ...chart,
  categories: chart.categories.map(nameOf),
  series: chart.series.map((series) => ({ ...series, name: nameOf(series.name) })),
})
