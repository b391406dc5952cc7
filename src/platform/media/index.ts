import { toast } from '../overlays'
import { whileAway } from '../pages/stack'
import { deviceSide } from '../system'

export { compressPicture } from './compress'

export type MediaSource = 'camera' | 'album'

/** The picker for pictures and videos. A cancelled pick gives an empty result. */
export interface MediaDevice {
  /** Whether the app may use the camera; asks the user when that is undecided. */
  cameraAllowed: () => Promise<boolean>
  /** Some phones and all browsers let the user pick more than `most`. */
  pictures: (source: MediaSource, most: number) => Promise<File[]>
  video: (source: MediaSource) => Promise<File[]>
}

const device = deviceSide<MediaDevice>({
  phone: async () => (await import('./phone')).phoneMedia,
  web: async () => (await import('./web')).webMedia,
})

/**
 * Preloads the picker. Call it before showing a pick control: browsers open the file dialog only
 * directly after a tap, not after code has been loaded in between.
 */
export const prepareMedia = (): void => void device({ quiet: true }).catch(() => undefined)

/** Gives no files if the user cancels, or after showing an error. */
async function pick(source: MediaSource, open: (media: MediaDevice) => Promise<File[]>) {
  try {
    const media = await device()
    if (source === 'album' || (await media.cameraAllowed())) {
      const files = await whileAway(() => open(media))
      // A gallery may hand over 0 bytes for a file that lies only in its cloud.
      const read = files.filter(({ size }) => size > 0)
      if (read.length < files.length) toast('无法读取所选文件，请先下载到手机', 3000)
      return read
    }
    toast('没有相机权限，请在系统设置中允许')
  } catch {
    toast('无法打开相机或相册')
  }
  return []
}

export const pickPictures: MediaDevice['pictures'] = (source, most) =>
  pick(source, (media) => media.pictures(source, most))

export const pickVideo: MediaDevice['video'] = (source) =>
  pick(source, (media) => media.video(source))
