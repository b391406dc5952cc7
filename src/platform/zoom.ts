import { onBeforeUnmount } from 'vue'
import { onHide, onShow } from './pages'

/** Lets the user zoom by pinching while the page is in front. */
export function useZoom(): void {
  onShow(() => setZoomable(true))
  for (const hook of [onHide, onBeforeUnmount]) hook(() => setZoomable(false))
}

/** Forbidding the zoom also returns to the normal size. */
function setZoomable(zoomable: boolean): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (!viewport) return
  const limit = `maximum-scale=${zoomable ? 5 : 1}`
  viewport.content = viewport.content.replace(/maximum-scale=\d+/, limit)
}
