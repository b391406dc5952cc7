import type { Chart } from './chart'

/* The style of chart labels, and the space that they need. */

export const fontSize = 11
export const quiet = '#6b6f75'
const legendLineHeight = 20

/** An estimate: Latin letters and digits are narrower than Chinese characters. */
const textWidth = (text: string, size = fontSize) =>
  [...text].reduce((sum, letter) => sum + (letter > '\u00ff' ? 1 : 0.58) * size, 0)

export const widestText = (texts: (string | number)[], size?: number): number =>
  Math.max(0, ...texts.map((text) => textWidth(String(text), size)))

/** A column chart with a single series has no legend. */
export const legendNames = ({ kind, series }: Chart): string[] =>
  kind === 'gauge' || (kind === 'column' && series.length < 2)
    ? []
    : series.filter((one) => !one.disableLegend).map(({ name }) => name)

export function legendHeight(chart: Chart, width: number): number {
  let lines = 0
  let free = 0
  for (const name of legendNames(chart)) {
    const needed = textWidth(name) + 25
    if (needed > free) [lines, free] = [lines + 1, width]
    free -= needed
  }
  return lines * legendLineHeight
}
