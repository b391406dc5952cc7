import { Camera, CameraErrorCode, MediaTypeSelection, type MediaResult } from '@capacitor/camera'
import type { MediaDevice } from '.'

const cancelled: unknown[] = [
  CameraErrorCode.TakePhotoCancelled,
  CameraErrorCode.RecordVideoCancelled,
  CameraErrorCode.ChooseMediaCancelled,
]

async function filesOf(work: Promise<MediaResult[]>): Promise<File[]> {
  try {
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

export const phoneMedia: MediaDevice = {
  cameraAllowed: async () => {
    const { camera } = await Camera.requestPermissions({ permissions: ['camera'] })
    return camera === 'granted'
  },
  pictures: (source, most) =>
    filesOf(
      source === 'camera'
        ? Camera.takePhoto({}).then((photo) => [photo])
        : Camera.chooseFromGallery({
            allowMultipleSelection: most > 1,
            limit: Number.isFinite(most) ? most : 0,
          }).then(({ results }) => results),
    ),
  video: (source) =>
    filesOf(
      source === 'camera'
        ? Camera.recordVideo({ isPersistent: false }).then((video) => [video])
        : Camera.chooseFromGallery({ mediaType: MediaTypeSelection.Video }).then(
            ({ results }) => results,
          ),
    ),
}
