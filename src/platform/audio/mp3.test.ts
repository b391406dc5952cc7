/*
 * Encodes a generated tone and checks how the result starts and how large it is.
 */
import { expect, test } from 'vitest'
import { encodeMp3, SAMPLE_RATE } from './mp3'

test('one second of sound becomes about 8 kB of MP3 frames', async () => {
  const tone = Float32Array.from({ length: SAMPLE_RATE }, (_, index) => Math.sin(index / 16))
  const bytes = new Uint8Array(await encodeMp3(tone).arrayBuffer())
  expect([...bytes.slice(0, 2)]).toEqual([0xff, 0xfb])
  // 64,000 bits a second / 8 = 8,000 bytes.
  expect(Math.round(bytes.length / 1000)).toBe(8)
})
