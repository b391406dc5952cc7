import { encode } from 'uqr'

const word = (value: number) => [value >> 8, value & 0xff]
const segment = (marker: number, bytes: number[]) => [
  0xff,
  marker,
  ...word(bytes.length + 2),
  ...bytes,
]

/**
 * The Huffman code and the value bits for each difference between two blocks' levels. The codes
 * 00, 01 and 10 stand for values of 0, 4 and 5 bits.
 */
const differenceBits: Record<number, string> = {
  0: '00',
  8: '011000',
  [-8]: '010111',
  16: '1010000',
  [-16]: '1001111',
}
const END_OF_BLOCK = '0'

/**
 * A QR code as a greyscale JPEG. Each module is one flat 8 × 8 block, which needs no more than its
 * mean level: -8 for black and 8 for white, at a quantisation step of 128.
 */
export function qrJpeg(text: string): Buffer {
  const { size, data } = encode(text, { border: 4 })
  const levels = data.flat().map((dark) => (dark ? -8 : 8))
  const bits = levels
    .map((level, index) => differenceBits[level - (levels[index - 1] ?? 0)] + END_OF_BLOCK)
    .join('')
  const scan = (bits.match(/.{1,8}/g) ?? [])
    .map((byte) => parseInt(byte.padEnd(8, '1'), 2))
    .flatMap((byte) => (byte === 0xff ? [byte, 0] : byte))
  const filled = (length: number, value: number) => Array<number>(length).fill(value)

  const start = [0xff, 0xd8]
  const quantisation = segment(0xdb, [0, ...filled(64, 128)])
  const frame = segment(0xc0, [8, ...word(size * 8), ...word(size * 8), 1, 1, 0x11, 0])
  const levelCodes = segment(0xc4, [0x00, 0, 3, ...filled(14, 0), 0, 4, 5])
  const endOfBlockCode = segment(0xc4, [0x10, 1, ...filled(15, 0), 0])
  const scanHeader = segment(0xda, [1, 1, 0, 0, 63, 0])
  const end = [0xff, 0xd9]
  return Buffer.from(
    [start, quantisation, frame, levelCodes, endOfBlockCode, scanHeader, scan, end].flat(),
  )
}
