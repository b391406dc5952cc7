import { loadCode } from '../code'
import { viewCode } from '../code/viewCode'
import { addLayer } from '../pages/stack'

/** Shows pictures full screen, starting at the given one. A tap or "back" closes the viewer. */
export async function previewImages(images: string[], startPosition = 0): Promise<void> {
  const code = await viewCode(() => loadCode(() => import('./viewer'))).catch(() => undefined)
  if (!code) return
  const viewer = code.showImagePreview({
    images,
    startPosition,
    closeable: true,
    // The page stack handles "back", so the viewer must not.
    closeOnPopstate: false,
    onClose: () => removeLayer(),
  }) as { close: () => void }
  const removeLayer = addLayer({ close: () => viewer.close(), panel: () => '.van-image-preview' })
}
