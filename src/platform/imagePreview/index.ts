import { toast } from '../overlays'
import { addLayer } from '../pages/stack'

/** Shows pictures full screen, starting at the given one. A tap or "back" closes the viewer. */
export async function previewImages(images: string[], startPosition = 0): Promise<void> {
  try {
    const { showImagePreview } = await import('./viewer')
    const viewer = showImagePreview({
      images,
      startPosition,
      closeable: true,
      // The page stack handles "back", so the viewer must not.
      closeOnPopstate: false,
      onClose: () => removeLayer(),
    }) as { close: () => void }
    const removeLayer = addLayer({ close: () => viewer.close() })
  } catch {
    toast('加载失败')
  }
}
