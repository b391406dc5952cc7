/*
 * Takes photos and videos with the phone's camera or from its album and hands them back as `File`
 * objects. Camera results, and album results outside Android, go through `filesOf`, which gives an
 * empty list for a cancelled pick and passes other errors on. On Android, album picks go to the
 * web picker instead.
 */
import {
  Camera,
  CameraErrorCode,
  MediaTypeSelection,
  type ChooseFromGalleryOptions,
  type MediaResult,
} from '@capacitor/camera'
import { is_android } from '../system'
import type { MediaDevice } from '.'
import { LONGEST } from './scale'
import { webMedia } from './web'

const cancelled: unknown[] = [
  CameraErrorCode.TakePhotoCancelled,
  CameraErrorCode.RecordVideoCancelled,
  CameraErrorCode.ChooseMediaCancelled,
]

async function filesOf(work: Promise<MediaResult[]>): Promise<File[]> {
  try {
    // The `await` keeps a failed read inside this `try`. One unreadable file rejects the whole
    // pick.
    return await Promise.all((await work).map(fileOf))
  } catch (error) {
    if (cancelled.includes((error as { code?: unknown }).code)) return []
    throw error
  }
}

async function fileOf({ uri, webPath = '' }: MediaResult): Promise<File> {
  const content = await (await fetch(webPath)).blob()
  return new File([content], (uri ?? webPath).split('/').pop() ?? '', { type: content.type })
}

const takePhoto = async () => [
  await Camera.takePhoto({ targetWidth: LONGEST, targetHeight: LONGEST }),
]
const recordVideo = async () => [await Camera.recordVideo({ isPersistent: false })]

const choose = (options: ChooseFromGalleryOptions) =>
  filesOf(Camera.chooseFromGallery(options).then(({ results }) => results))

/**
 * On Android the plugin may turn a picked file into a path that the app isn't allowed to read, so
 * the web view's own file chooser opens the album there.
 */
const album: Omit<MediaDevice, 'cameraAllowed'> = is_android
  ? webMedia
  : {
      pictures: (_source, most) =>
        choose({ allowMultipleSelection: most > 1, limit: Number.isFinite(most) ? most : 0 }),
      video: () => choose({ mediaType: MediaTypeSelection.Video }),
    }

export const phoneMedia: MediaDevice = {
  cameraAllowed: async () => {
    const { camera } = await Camera.requestPermissions({ permissions: ['camera'] })
    return camera === 'granted'
  },
  pictures: (source, most) =>
    source === 'camera' ? filesOf(takePhoto()) : album.pictures(source, most),
  video: (source) => (source === 'camera' ? filesOf(recordVideo()) : album.video(source)),
}
