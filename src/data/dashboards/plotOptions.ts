import type {
  BarSeriesOption,
  EChartsOption,
  LineSeriesOption,
  YAXisComponentOption,
} from 'echarts'
import type { Chart, ChartKind, ChartSeries } from './chart'
import { fontSize, legendHeight, quiet, widestText } from './chartText'

/* The drawing options of the charts that have axes: columns, lines and both mixed. */

type PlotKind = Exclude<ChartKind, 'gauge' | 'pie'>

const gridLine = '#cccccc'
const valueFontSize = 10
const visibleTrendValues = 7

interface Plot {
  /** How a series without a type of its own is drawn. */
  type: 'line' | 'column'
  axes: YAXisComponentOption[]
  /** The dash length of the grid lines; no grid without it. */
  dash?: number
  verticalGrid?: boolean
  rotatesLabels?: boolean
  /** Defaults to a share of the chart's width. */
  columnWidth?: number
  highlight?: boolean
  /** A tap on a category shows its values, with this pointer. */
  tooltip?: 'cross' | 'line'
}

const plots: Record<PlotKind, Plot> = {
  column: { type: 'column', axes: [{ splitNumber: 1 }], rotatesLabels: true },
  line: { type: 'line', axes: [{ splitNumber: 5 }], dash: 8, verticalGrid: true },
  trend: {
    type: 'line',
    axes: [{ splitNumber: 1 }],
    dash: 8,
    rotatesLabels: true,
    tooltip: 'cross',
  },
  months: {
    type: 'line',
    axes: [
      { name: '单量', splitNumber: 5, axisTick: { show: true } },
      // Keeps the rate line in the lower part of the chart, clear of the counts.
      {
        name: '超期率(%)',
        splitNumber: 5,
        max: ({ max }) => Math.min(100, Math.ceil(max / 10) * 25 || 25),
        axisTick: { show: true },
      },
    ],
    dash: 4,
    verticalGrid: true,
    rotatesLabels: true,
    columnWidth: 20,
    // Value labels that would overlap are hidden.
    tooltip: 'line',
  },
  orders: { type: 'column', axes: [{}], dash: 4, columnWidth: 18, highlight: true },
  settlement: {
    type: 'line',
    axes: [
      // The axis runs from 0 to 100, and is extended for settlement gaps outside that range.
      {
        position: 'right',
        min: ({ min }) => (min < 0 ? Math.floor(min / 50) * 50 : 0),
        max: ({ max }) => (max > 100 ? Math.ceil(max / 50) * 50 : 100),
        axisLabel: { formatter: '{value}%' },
      },
      { position: 'left', min: undefined, minInterval: 0, axisLabel: { formatter: '{value}w' } },
    ],
    dash: 4,
    columnWidth: 18,
    highlight: true,
  },
}

export const hasTooltip = ({ kind }: Chart): boolean =>
  kind !== 'gauge' && kind !== 'pie' && Boolean(plots[kind].tooltip)

const valuesOf = (series?: ChartSeries): number[] => [series?.data ?? []].flat()

/** How the labels fit into the given width. */
function layoutOf({ kind, categories, series }: Chart, plot: Plot, width: number) {
  const scrolls = kind === 'trend' && valuesOf(series[0]).length > visibleTrendValues
  const inView = scrolls ? visibleTrendValues : categories.length || 1
  const valueWidth = widestText(series.flatMap(valuesOf), valueFontSize)
  const categoryWidth = (width - Math.max(32, valueWidth + 12) * plot.axes.length) / inView

  const labelWidth = widestText(categories)
  let labelAngle = 0
  // When rotated, a very long first label would push the plot aside.
  if (labelWidth > 90) labelAngle = 90
  else if (plot.rotatesLabels || labelWidth + 3 > categoryWidth) {
    labelAngle = categoryWidth < 20 ? 60 : 45
  }

  const columnWidth = plot.columnWidth ?? (width * 0.45) / inView
  const columns = series.filter(({ type = plot.type }) => type === 'column').length
  const columnSpacing =
    columns > 1 ? Math.min((categoryWidth * 0.9) / columns, columnWidth * 1.08) : categoryWidth
  const turnsValues = columns > 0 && valueWidth > columnSpacing
  return { scrolls, labelWidth, labelAngle, valueWidth, columnWidth, columnSpacing, turnsValues }
}

/** The height that rotated category labels add, so that long names don't squeeze the plot. */
export function categoryLabelHeight(chart: Chart, kind: PlotKind, width: number): number {
  const { labelWidth, labelAngle } = layoutOf(chart, plots[kind], width)
  return Math.max(0, labelWidth * Math.sin((labelAngle * Math.PI) / 180) - fontSize)
}

export function plotOptions(chart: Chart, kind: PlotKind, width: number): EChartsOption {
  const { categories, series, max } = chart
  const plot = plots[kind]
  const layout = layoutOf(chart, plot, width)
  const { scrolls } = layout
  const lineStyle = { color: gridLine, type: plot.dash ? [plot.dash, plot.dash] : undefined }
  const legend = legendHeight(chart, width)
  return {
    grid: {
      top: Math.max(plot.axes[0]?.name ? 30 : 22, layout.turnsValues ? layout.valueWidth + 6 : 0),
      left: 5,
      right: 5,
      bottom: legend + (scrolls ? 16 : 4),
      outerBoundsMode: 'same',
      outerBoundsContain: 'all',
    },
    xAxis: {
      type: 'category',
      data: categories,
      axisLine: { lineStyle: { color: gridLine } },
      axisLabel: {
        fontSize,
        color: quiet,
        interval: 0,
        rotate: layout.labelAngle,
      },
      splitLine: { show: plot.verticalGrid === true, lineStyle },
      ...(plot.highlight && {
        axisPointer: {
          show: true,
          type: 'shadow',
          label: { show: false },
          shadowStyle: { color: '#000000', opacity: 0.08 },
        },
      }),
    },
    yAxis: plot.axes.map((axis, position) => ({
      type: 'value',
      min: 0,
      minInterval: 1,
      ...(chart.kind === 'column' && { max, interval: max }),
      nameTextStyle: { fontSize: 12, color: quiet },
      splitLine: { show: position === 0, lineStyle: plot.dash ? lineStyle : { color: '#ebedf0' } },
      ...axis,
      axisLabel: { fontSize, color: quiet, ...axis.axisLabel },
    })) as YAXisComponentOption[],
    series: series.map((one) =>
      (one.type ?? plot.type) === 'column'
        ? columnSeries(one, layout)
        : lineSeries(
            one,
            series.filter(({ index }) => index === one.index),
          ),
    ),
    ...(plot.tooltip && { tooltip: tooltip(plot.tooltip) }),
    ...(scrolls && { dataZoom: scrolling(legend + 4) }),
  }
}

const valueLabel = {
  show: true,
  position: 'top',
  distance: 3,
  fontSize: valueFontSize,
  color: '#555555',
  textBorderColor: '#ffffff',
  textBorderWidth: 2,
} as const

const seriesBase = ({ name, color, index = 0 }: ChartSeries) => ({ name, color, yAxisIndex: index })

function columnSeries(series: ChartSeries, layout: ReturnType<typeof layoutOf>): BarSeriesOption {
  return {
    ...seriesBase(series),
    type: 'bar',
    data: valuesOf(series),
    label: {
      ...valueLabel,
      ...(layout.turnsValues && { rotate: 90, align: 'left', verticalAlign: 'middle' }),
    },
    labelLayout: { hideOverlap: layout.columnSpacing < valueFontSize - 2 },
    barMaxWidth: layout.columnWidth,
    barGap: '8%',
    barCategoryGap: '12%',
  }
}

/** Lines on one axis often run close together, so the lower point is labelled from below. */
function lineSeries(series: ChartSeries, onSameAxis: ChartSeries[]): LineSeriesOption {
  const lines = onSameAxis.map(valuesOf)
  // Near the bottom, a label below its point would run into the category labels.
  const lowest = Math.max(...lines.flat()) * 0.15
  const isBelow = (value: number, position: number) =>
    value > lowest && lines.some((line) => (line[position] ?? 0) > value)
  return {
    ...seriesBase(series),
    type: 'line',
    data: valuesOf(series).map((value, position) =>
      isBelow(value, position) ? { value, label: { position: 'bottom' } } : value,
    ),
    label: valueLabel,
    labelLayout: { hideOverlap: true },
    smooth: series.style === 'curve',
    symbol: 'circle',
    symbolSize: 6,
    showAllSymbol: true,
  }
}

interface TouchedValue {
  name: string
  seriesName?: string
  value: unknown
}

export const tooltipText = (values: TouchedValue | TouchedValue[]): string =>
  [values]
    .flat()
    .map(({ name, seriesName, value }) => `${name} ${seriesName}:${String(value)}`)
    .join('\n')

const tooltip = (pointer: Plot['tooltip']): EChartsOption['tooltip'] => ({
  trigger: 'axis',
  // The chart component shows it when a touch ends.
  triggerOn: 'none',
  // Drawn into the chart, so that texts from the server never become HTML.
  renderMode: 'richText',
  confine: true,
  formatter: tooltipText,
  backgroundColor: 'rgba(0, 0, 0, 0.7)',
  borderWidth: 0,
  textStyle: { color: '#ffffff', fontSize: 12 },
  axisPointer: {
    type: pointer,
    crossStyle: { color: '#1890ff', type: [8, 8] },
    lineStyle: { color: '#1890ff', type: [8, 8] },
    label: { backgroundColor: 'rgba(223, 232, 255, 0.95)', color: '#666666', precision: 0 },
  },
})

function scrolling(barBottom: number): EChartsOption['dataZoom'] {
  const view = { startValue: 0, endValue: visibleTrendValues - 1, zoomLock: true }
  return [
    { ...view, type: 'inside', zoomOnMouseWheel: false, preventDefaultMouseMove: false },
    {
      ...view,
      type: 'slider',
      bottom: barBottom,
      height: 5,
      handleSize: 0,
      brushSelect: false,
      showDetail: false,
      showDataShadow: false,
      borderColor: 'transparent',
      backgroundColor: '#ebedf0',
      fillerColor: '#b0b4ba',
    },
  ]
}
