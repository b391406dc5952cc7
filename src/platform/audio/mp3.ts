/*
 * Encodes mono samples in memory at a fixed bit rate; they must already be at `SAMPLE_RATE`, since
 * nothing here resamples.
 */
import { Mp3Encoder } from '@breezystack/lamejs'

export const SAMPLE_RATE = 44_100
const KILOBITS = 64

/** Encodes one channel of samples between -1 and 1. */
export function encodeMp3(samples: Float32Array): Blob {
  const encoder = new Mp3Encoder(1, SAMPLE_RATE, KILOBITS)
  // Clamped first because `Int16Array` wraps: 1.5 would become -16386 instead of 32767.
  const pcm = Int16Array.from(samples, (sample) => Math.max(-1, Math.min(1, sample)) * 0x7fff)
  const parts = [encoder.encodeBuffer(pcm), encoder.flush()].map((part) => new Uint8Array(part))
  return new Blob(parts, { type: 'audio/mpeg' })
}
