const size = 256

/** A number from 0 to 1 that depends only on its arguments. */
function noise(...keys: number[]): number {
  const wave = Math.sin(keys.reduce((sum, key) => sum * 1.618 + key * 12.9898, 1)) * 43758.5453
  return wave - Math.floor(wave)
}

/** Where streets cut a row or column of tiles. Neighbours share them, so the streets join up. */
const streets = (zoom: number, index: number) => [
  0,
  ...[64, 128, 192].map((at) => Math.round(at + (noise(zoom, index, at) - 0.5) * 40)),
  size,
]

/** An SVG tile of made-up city blocks, parks and streets. It shows no real place. */
export function drawTile(zoom: number, x: number, y: number): string {
  const [columns, rows] = [streets(zoom, x), streets(zoom, -y)]
  const spans = (cuts: number[]) =>
    cuts.slice(1).map((end, index) => {
      // The main roads run along the tile's edges and are wider.
      const start = (cuts[index] ?? 0) + (index ? 1.5 : 4)
      return { start, length: end - (end === size ? 4 : 1.5) - start }
    })
  const blocks = spans(columns).flatMap((column) =>
    spans(rows).map((row) => {
      const kind = noise(x, y, column.start, row.start)
      const fill = kind < 0.08 ? '#d6ead8' : kind < 0.11 ? '#d7e7f3' : '#eef0ec'
      return `<rect x="${column.start}" y="${row.start}" width="${column.length}" height="${row.length}" rx="3" fill="${fill}"/>`
    }),
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><rect width="100%" height="100%" fill="#fff"/>${blocks.join('')}</svg>`
}
