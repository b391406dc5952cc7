import { ref } from 'vue'

/**
 * How many pixels of the window's lower end lie under the on-screen keyboard. Most browsers leave
 * the page as high as it was, so what stands at its bottom has to make room by itself.
 */
export const keyboardHeight = ref(0)

const view = window.visualViewport

function measure() {
  if (view) keyboardHeight.value = Math.max(0, innerHeight - view.height - view.offsetTop)
}
view?.addEventListener('resize', measure)
view?.addEventListener('scroll', measure)
