/*
 * Turns a chart's data into the ECharts options that draw it, and works out the height it needs.
 * Both results depend on the width, so they fit together only when they get the same one. Gauges
 * and pies are built here, while charts with axes go through `plotOptions`.
 */
import type { EChartsOption } from 'echarts'
import { palette, type Chart } from './chart'
import { fontSize, legendHeight, legendNames, quiet } from './chartText'
import { categoryLabelHeight, plotOptions } from './plotOptions'

/* The drawing options of each kind of chart, for a given width in pixels. */

type ChartOptions = EChartsOption

const fontFamily = "-apple-system, 'PingFang SC', 'Noto Sans CJK SC', 'Microsoft YaHei', sans-serif"

/**
 * Each number is the fraction of the arc where its colour stops, so the list has to ascend and end
 * at 1. A gauge at 0.876 points into the last band.
 */
const bands: [upperEnd: number, color: string][] = [
  [0.2, '#1890ff'],
  [0.8, '#2fc25b'],
  [1, '#f04864'],
]

export function chartHeight(chart: Chart, width: number): number {
  if (chart.kind === 'gauge') return Math.min(width * 0.95, 220)
  // Two thirds of the width, within limits: a width of 360 gives 240, which `months` raises to
  // 260, and from 420 on it stays at 280.
  const plot = Math.min(Math.max((width * 2) / 3, chart.kind === 'months' ? 260 : 200), 280)
  const labels = chart.kind === 'pie' ? 0 : categoryLabelHeight(chart, chart.kind, width)
  return Math.round(plot + labels + legendHeight(chart, width))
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
        : plotOptions(chart, kind, width)),
  }
}

function gaugeOptions(chart: Chart, width: number): ChartOptions {
  // A missing series counts as 0. The product can fall just short of a half, as 0.145 * 100 does,
  // so the text below goes through six decimals first and shows 15%.
  const value = Number(chart.series[0]?.data ?? 0) * 100
  const radius = chartHeight(chart, width) * 0.5
  // A small gauge has room for a thinner arc and every second number only.
  const isSmall = radius < 90
  const arc = isSmall ? 10 : 15
  // The negative distance moves the marks back onto the arc, which the white lines then divide.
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
          // The steps are 0, 10, 20 and so on to 100; a small gauge blanks 10, 30, 50, 70 and 90.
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

/**
 * The series are the slices here, so each one's `data` has to be a single number. The bottom
 * margin keeps the pie clear of the legend.
 */
function pieOptions(chart: Chart, width: number): ChartOptions {
  return {
    series: [
      {
        type: 'pie',
        bottom: legendHeight(chart, width),
        radius: '62%',
        emptyCircleStyle: { color: '#ebedf0' },
        label: { fontSize, color: quiet, formatter: '{d}%', overflow: 'none' },
        labelLine: { length: 15, length2: 6 },
        itemStyle: { borderColor: '#ffffff', borderWidth: 1 },
        data: chart.series.map(({ name, data }) => ({ name, value: Number(data) })),
      },
    ],
  }
}
