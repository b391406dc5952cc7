/** Allows or forbids zooming by pinching. Forbidding it also returns to the normal size. */
export function setZoomable(zoomable: boolean): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (!viewport) return
  const limit = `maximum-scale=${zoomable ? 5 : 1}`
  viewport.content = viewport.content.replace(/maximum-scale=\d+/, limit)
}
