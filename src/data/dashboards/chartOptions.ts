import type {
  BarSeriesOption,
  EChartsOption,
  LineSeriesOption,
  YAXisComponentOption,
} from 'echarts'
import { palette, type Chart, type ChartKind, type ChartSeries } from './chart'

/* The drawing options of each kind of chart, for a given width in pixels. */

export type ChartOptions = EChartsOption

const fontFamily = "-apple-system, 'PingFang SC', 'Noto Sans CJK SC', 'Microsoft YaHei', sans-serif"
const fontSize = 11
const quiet = '#7a7e83'
const gridLine = '#cccccc'
const legendLineHeight = 20
const visibleTrendValues = 7

const bands: [upperEnd: number, color: string][] = [
  [0.2, '#1890ff'],
  [0.8, '#2fc25b'],
  [1, '#f04864'],
]

/** An estimate: Latin letters and digits are narrower than Chinese characters. */
const textWidth = (text: string) =>
  [...text].reduce((sum, letter) => sum + (letter > '\u00ff' ? 1 : 0.58) * fontSize, 0)

/** A column chart with a single series has no legend. */
const legendNames = ({ kind, series }: Chart): string[] =>
  kind === 'gauge' || (kind === 'column' && series.length < 2)
    ? []
    : series.filter((one) => !one.disableLegend).map(({ name }) => name)

function legendHeight(chart: Chart, width: number): number {
  let lines = 0
  let free = 0
  for (const name of legendNames(chart)) {
    const needed = textWidth(name) + 25
    if (needed > free) [lines, free] = [lines + 1, width]
    free -= needed
  }
  return lines * legendLineHeight
}

export function chartHeight(chart: Chart, width: number): number {
  if (chart.kind === 'gauge') return Math.min(width * 0.95, 220)
  const hasLongLabels = chart.categories.some((label) => textWidth(label) > 50)
  const plot = Math.min(Math.max((width * 2) / 3, chart.kind === 'months' ? 280 : 200), 280)
  return Math.round(plot + (hasLongLabels ? 30 : 0) + legendHeight(chart, width))
}

export function chartOptions(chart: Chart, width: number): ChartOptions {
  const names = legendNames(chart)
  const { kind } = chart
  return {
    color: palette,
    textStyle: { fontFamily },
    animationDuration: 500,
    legend: {
      show: names.length > 0,
      data: names,
      bottom: 0,
      padding: [3, 0],
      itemWidth: 10,
      itemHeight: 10,
      itemGap: 8,
      textStyle: { fontSize, color: quiet },
    },
    ...(kind === 'gauge'
      ? gaugeOptions(chart, width)
      : kind === 'pie'
        ? pieOptions(chart, width)
        : plotOptions(chart, plots[kind], width)),
  }
}

function gaugeOptions(chart: Chart, width: number): ChartOptions {
  const value = Number(chart.series[0]?.data ?? 0) * 100
  const radius = chartHeight(chart, width) * 0.5
  // A small gauge has room for a thinner arc and every second number only.
  const isSmall = radius < 90
  const arc = isSmall ? 10 : 15
  const mark = (length: number) => ({ length, distance: -arc, lineStyle: { color: '#ffffff' } })
  return {
    series: [
      {
        type: 'gauge',
        center: ['50%', radius + 1],
        radius,
        startAngle: 225,
        endAngle: -45,
        splitNumber: 10,
        axisLine: { lineStyle: { width: arc, color: bands } },
        splitLine: { ...mark(arc), lineStyle: { color: '#ffffff', width: 1.5 } },
        axisTick: { ...mark(arc * 0.4), splitNumber: 5 },
        axisLabel: {
          distance: arc + 3,
          fontSize: isSmall ? 10 : fontSize,
          color: quiet,
          formatter: (step) => (isSmall && step % 20 ? '' : String(step)),
        },
        pointer: {
          width: arc * 0.8,
          length: isSmall ? '48%' : '60%',
          itemStyle: { color: 'auto' },
        },
        detail: {
          formatter: `${Math.round(Number(value.toFixed(6)))}%`,
          color: '#2fc25b',
          fontSize: isSmall ? 17 : 25,
          offsetCenter: [0, isSmall ? '84%' : '70%'],
        },
        data: [{ value }],
      },
    ],
  }
}

function pieOptions(chart: Chart, width: number): ChartOptions {
  return {
    series: [
      {
        type: 'pie',
        bottom: legendHeight(chart, width),
        radius: '62%',
        label: { fontSize, color: quiet, formatter: '{d}%', overflow: 'none' },
        labelLine: { length: 15, length2: 6 },
        itemStyle: { borderColor: '#ffffff', borderWidth: 1 },
        data: chart.series.map(({ name, data }) => ({ name, value: Number(data) })),
      },
    ],
  }
}

interface Plot {
  /** How a series without a type of its own is drawn. */
  type: 'line' | 'column'
  axes: YAXisComponentOption[]
  /** The dash length of the grid lines; no grid without it. */
  dash?: number
  verticalGrid?: boolean
  rotatesLabels?: boolean
  /** Left out, a share of the chart's width. */
  columnWidth?: number
  highlight?: boolean
}

const plots: Record<Exclude<ChartKind, 'gauge' | 'pie'>, Plot> = {
  column: { type: 'column', axes: [{ splitNumber: 1 }], rotatesLabels: true },
  line: { type: 'line', axes: [{ splitNumber: 5 }], dash: 8, verticalGrid: true },
  trend: { type: 'line', axes: [{ splitNumber: 1 }], dash: 8, rotatesLabels: true },
  months: {
    type: 'line',
    axes: [
      { name: '单量', splitNumber: 5, axisTick: { show: true } },
      // The rate stays in the lower part, clear of the counts.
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
  },
  orders: { type: 'column', axes: [{}], dash: 4, columnWidth: 18, highlight: true },
  settlement: {
    type: 'line',
    axes: [
      { position: 'right', min: 0, max: 100, axisLabel: { formatter: '{value}%' } },
      { position: 'left', min: undefined, minInterval: 0, axisLabel: { formatter: '{value}w' } },
    ],
    dash: 4,
    columnWidth: 18,
    highlight: true,
  },
}

function plotOptions(chart: Chart, plot: Plot, width: number): ChartOptions {
  const { categories, series, max } = chart
  const scrolls = chart.kind === 'trend' && valuesOf(series[0]).length > visibleTrendValues
  const inView = scrolls ? visibleTrendValues : categories.length || 1
  const room = (width - 32 * plot.axes.length) / inView
  const isCrowded = categories.some((label) => textWidth(label) + 4 > room)
  const lineStyle = { color: gridLine, type: plot.dash ? [plot.dash, plot.dash] : undefined }
  const legend = legendHeight(chart, width)
  return {
    grid: {
      top: plot.axes[0]?.name ? 30 : 22,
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
        rotate: isCrowded || plot.rotatesLabels ? (room < 20 ? 60 : 45) : 0,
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
    series: series.map((one, position) =>
      seriesOptions(one, plot, position, plot.columnWidth ?? (width * 0.45) / inView),
    ),
    ...(chart.kind === 'trend' && { tooltip: trendTooltip }),
    ...(scrolls && { dataZoom: scrolling(legend + 4) }),
  }
}

const valuesOf = (series?: ChartSeries): number[] => [series?.data ?? []].flat()

function seriesOptions(
  series: ChartSeries,
  plot: Plot,
  position: number,
  columnWidth: number,
): BarSeriesOption | LineSeriesOption {
  const common = {
    name: series.name,
    data: valuesOf(series),
    color: series.color,
    yAxisIndex: series.index ?? 0,
    labelLayout: { hideOverlap: true },
  }
  const label = {
    show: true,
    position: 'top',
    distance: 3,
    fontSize: 10,
    color: quiet,
    textBorderColor: '#ffffff',
    textBorderWidth: 2,
  } as const
  if ((series.type ?? plot.type) === 'column') {
    return {
      ...common,
      type: 'bar',
      label,
      barMaxWidth: columnWidth,
      barGap: '8%',
      barCategoryGap: '12%',
    }
  }
  // Opened and closed orders run close together, so the second line is labelled from below.
  const isBelow = position === 1 && plot.axes[0]?.position === undefined
  return {
    ...common,
    type: 'line',
    label: { ...label, position: isBelow ? 'bottom' : 'top' },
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

const trendTooltip: ChartOptions['tooltip'] = {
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
    type: 'cross',
    crossStyle: { color: '#1890ff', type: [8, 8] },
    lineStyle: { color: '#1890ff', type: [8, 8] },
    label: { backgroundColor: 'rgba(223, 232, 255, 0.95)', color: '#666666', precision: 0 },
  },
}

function scrolling(barBottom: number): ChartOptions['dataZoom'] {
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
