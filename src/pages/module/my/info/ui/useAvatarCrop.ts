/*
 * Takes a picture from the camera or the album, lays it out in a square area and cuts out the
 * chosen box. `pick` passes the file to `show`, which sets both the displayed picture and the
 * draft to upload. `crop` replaces just the draft, so cropping again starts from the picked
 * picture and not from the last result.
 */
import { onScopeDispose, ref, toRef } from 'vue'
import { useDraft } from '@/composables/useDraft'
import { layOut, sizeOf, type Margins, type Size } from '@/data/profile/crop'
import { previewImages } from '@/platform/imagePreview'
import { pickPictures, prepareMedia } from '@/platform/media'
import { cropPicture, pictureSize } from '@/platform/media/picture'
import { actionSheet, toast, withLoading } from '@/platform/overlays'

interface AvatarPicture {
  file: File
  isCropped: boolean
}

/** Picks a picture and crops it, in a square area with the given side. */
export function useAvatarCrop(side: number) {
  const picked = ref<{ url: string; frame: Size; box: Margins }>()
  const { draft } = useDraft<{ picture?: AvatarPicture }>('头像', {})
  /** What a save uploads: the last pick or the last crop, whichever came later. */
  const caijianImg = toRef(draft, 'picture')

  // An object URL keeps its file in memory until it is revoked. The URLs are collected here and
  // released together when the scope ends, because the display and the preview may still need them
  // before that.
  const urls: string[] = []
  function urlOf(file: Blob): string {
    const url = URL.createObjectURL(file)
    urls.push(url)
    return url
  }
  onScopeDispose(() => urls.forEach((url) => URL.revokeObjectURL(url)))
  prepareMedia()
  // A picture is there from the start if an expired login has interrupted its save.
  if (caijianImg.value) void show(caijianImg.value.file)

  async function pick(): Promise<void> {
    const source = await actionSheet(['拍摄照片', '选择相册'])
    if (source === undefined) return
    const [file] = await pickPictures(source === 0 ? 'camera' : 'album', 1)
    if (file) await show(file)
  }

  async function show(file: File): Promise<void> {
    try {
      const size = await withLoading('图片加载中...', () => pictureSize(file))
      // Reached only when the size could be read, so an unreadable file leaves the earlier picture
      // and draft in place.
      picked.value = { url: urlOf(file), ...layOut(size, side) }
      caijianImg.value = { file, isCropped: false }
    } catch {
      toast('无法读取该图片，请重新选择')
    }
  }

  async function crop(): Promise<void> {
    if (!picked.value) return
    const { url, frame, box } = picked.value
    const size = sizeOf(box, frame)
    if (size.width < 1 || size.height < 1) return toast('请先拉大裁剪框')
    try {
      const blob = await withLoading('图片生成中...', () =>
        cropPicture(url, frame, { ...box, ...size }),
      )
      caijianImg.value = {
        file: new File([blob], 'head.png', { type: blob.type }),
        isCropped: true,
      }
      await previewImages([urlOf(blob)])
    } catch {
      toast('图片生成失败，请重试')
    }
  }

  return { draft, picked, caijianImg, pick, crop }
}
