import { cameraAllowed, pickPictures, type MediaSource } from '@/platform/media'
import { toast } from '@/platform/overlays'

/** Lets the user pick or take one picture. Gives nothing when cancelled, or after saying why. */
export async function pickOnePicture(source: MediaSource): Promise<File | undefined> {
  try {
    if (source === 'album' || (await cameraAllowed())) return (await pickPictures(source, 1))[0]
    toast('没有相机权限，请在系统设置中允许')
  } catch {
    toast('无法打开相机或相册')
  }
  return undefined
}
