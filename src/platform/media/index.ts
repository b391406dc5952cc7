import { whileAway } from '../pages/stack'
import { deviceSide } from '../system'

export { compressPicture } from './compress'

export type MediaSource = 'camera' | 'album'

/** Where pictures and videos come from. A pick that the user cancels gives nothing. */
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
 * To call before a control that picks is shown: a browser opens its file dialog only right after
 * a tap, and not when code had to be loaded in between.
 */
export const prepareMedia = (): void => void device().catch(() => undefined)

export const cameraAllowed = async () => (await device()).cameraAllowed()

export const pickPictures: MediaDevice['pictures'] = (source, most) =>
  whileAway(async () => (await device()).pictures(source, most))

export const pickVideo: MediaDevice['video'] = (source) =>
  whileAway(async () => (await device()).video(source))
