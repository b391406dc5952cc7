/** iOS has its own full-screen API, which works only after the video's metadata has loaded. */
type Video = HTMLVideoElement & { webkitEnterFullscreen?: () => void }

/** Shows a video full screen if the browser allows it. */
export function fillScreen(video: Video): void {
  if (document.fullscreenEnabled) {
    video.requestFullscreen().catch(() => undefined)
    return
  }
  const enter = () => {
    try {
      video.webkitEnterFullscreen?.()
    } catch {
      // Full screen was refused: the video plays inline.
    }
  }
  video.addEventListener('loadedmetadata', enter, { once: true })
}
