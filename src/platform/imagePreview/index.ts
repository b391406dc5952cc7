import { toast } from '../overlays'
import { addLayer } from '../pages/stack'

/** Shows pictures full screen, beginning with one of them. A tap and "back" close them. */
export async function previewImages(images: string[], startPosition = 0): Promise<void> {
  try {
    const { showImagePreview } = await import('./viewer')
    const viewer = showImagePreview({
      images,
      startPosition,
      closeable: true,
      // Our own stack of pages answers "back".
      closeOnPopstate: false,
      onClose: () => removeLayer(),
    }) as { close: () => void }
    const removeLayer = addLayer({ close: () => viewer.close() })
  } catch {
    toast('加载失败')
  }
}
