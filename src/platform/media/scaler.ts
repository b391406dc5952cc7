/*
 * Scales each posted picture in the worker and answers `undefined` on failure.
 */
import { scaleOffscreen } from './scale'

onmessage = async ({ data }: MessageEvent<Blob>) => {
  postMessage(await scaleOffscreen(data).catch(() => undefined))
}
