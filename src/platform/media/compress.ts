import { scaleOnPage } from './scale'

let queue: Promise<unknown> = Promise.resolve()

/**
 * A photo as an upright JPEG of at most 1920 pixels. What can't be read comes back as it was,
 * and so does what is small already.
 */
export function compressPicture(file: File): Promise<File> {
  // One at a time: a photo takes some 50 MB of memory while it is open.
  const work = queue.then(() => compress(file)).catch(() => file)
  queue = work
  return work
}

async function compress(file: File): Promise<File> {
  // An animation would stand still.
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
