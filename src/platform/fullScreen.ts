/** iOS has its own full-screen API, which works only after the video's metadata has loaded. */
type Video = HTMLVideoElement & { webkitEnterFullscreen?: () => void }

/** Shows a video full screen if the browser allows it; with `frame`, that element around it. */
export function fillScreen(video: Video, frame: Element = video): void {
  if (document.fullscreenEnabled) {
    frame.requestFullscreen().catch(() => undefined)
    return
  }
  const enter = () => {
    try {
      video.webkitEnterFullscreen?.()
    } catch {
      // Full screen was refused: the video plays inline.
    }
  }
  if (video.readyState) enter()
  else video.addEventListener('loadedmetadata', enter, { once: true })
}

/** Ends full screen. Returns whether it was on. */
export function leaveFullScreen(): boolean {
  if (!document.fullscreenElement) return false
  document.exitFullscreen().catch(() => undefined)
  return true
}
