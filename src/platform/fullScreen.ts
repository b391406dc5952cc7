/* eslint-disable project/old-browsers -- full screen is used only where `fullscreenEnabled` is set */
import { onScopeDispose, ref, watch, type Ref } from 'vue'
import { onHide, useLayer } from './pages'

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
  if (video.readyState) enter()
  else video.addEventListener('loadedmetadata', enter, { once: true })
}

/**
 * Toggles an element that covers the window by its own styles. While it is on, the browser's bars
 * are hidden where that is possible. The whole document goes full screen, not the element, so that
 * toasts stay visible. "Back" switches it off, and so does hiding or closing the page.
 */
export function useFullScreen(): Ref<boolean> {
  const isOn = ref(false)
  const switchOff = () => void (isOn.value = false)
  const ignoreRefusal = () => undefined

  function exit(): void {
    if (document.fullscreenElement) document.exitFullscreen().catch(ignoreRefusal)
  }
  watch(isOn, (on) => {
    if (!on) return exit()
    if (!document.fullscreenEnabled) return
    // It may have been switched off again before the browser has answered.
    document.documentElement.requestFullscreen().then(() => isOn.value || exit(), ignoreRefusal)
  })

  const followBrowser = () => document.fullscreenElement ?? switchOff()
  document.addEventListener('fullscreenchange', followBrowser)
  useLayer(isOn, switchOff)
  onHide(switchOff)
  onScopeDispose(() => {
    document.removeEventListener('fullscreenchange', followBrowser)
    if (isOn.value) exit()
    switchOff()
  })
  return isOn
}
