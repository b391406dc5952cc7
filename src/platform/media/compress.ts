import { scaleOnPage } from './scale'

let queue: Promise<unknown> = Promise.resolve()

/**
 * Converts a photo to an upright JPEG of at most 1920 pixels. Unreadable and already small files
 * are returned unchanged.
 */
export function compressPicture(file: File): Promise<File> {
  // One at a time: a photo takes some 50 MB of memory while it is open.
  const work = queue.then(() => compress(file)).catch(() => file)
  queue = work
  return work
}

async function compress(file: File): Promise<File> {
  // Converting would drop the animation.
  if (file.type === 'image/gif') return file
  const scaled = (await scaleInWorker(file)) ?? (await scaleOnPage(file))
  const known = /^image\/(jpeg|png|webp)$/.test(file.type)
  if (!scaled || (known && scaled.size >= file.size)) return file
  const name = file.name.replace(/\.\w+$/, '')
  return new File([scaled], `${name}.jpg`, { type: 'image/jpeg' })
}

function scaleInWorker(file: File): Promise<Blob | undefined> {
  return new Promise<Blob | undefined>((resolve) => {
    const worker = new Worker(new URL('./scaler.ts', import.meta.url), { type: 'module' })
    const end = (blob?: Blob) => {
      worker.terminate()
      resolve(blob)
    }
    worker.onmessage = ({ data }: MessageEvent<Blob | undefined>) => end(data)
    worker.onerror = () => end()
    worker.postMessage(file)
  }).catch(() => undefined)
}
