/** iPhones fill the screen in a way of their own, and only once they know the video's size. */
type Video = HTMLVideoElement & { webkitEnterFullscreen?: () => void }

/** Fills the screen with a video, where the browser lets it. */
export function fillScreen(video: Video): void {
  if (document.fullscreenEnabled) {
    video.requestFullscreen().catch(() => undefined)
    return
  }
  const enter = () => {
    try {
      video.webkitEnterFullscreen?.()
    } catch {
      // It stays as large as its page.
    }
  }
  video.addEventListener('loadedmetadata', enter, { once: true })
}
