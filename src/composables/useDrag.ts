import { ref } from 'vue'

/**
 * Lets a finger move a floating element up and down, clear of the bars:
 * `<div :style="{ top: `${top}px` }" v-on="drag">`. Its top edge stays `above` pixels from the
 * top of the window and `below` pixels from the bottom.
 */
export function useDrag(start: number, { above = 72, below = 100 } = {}) {
  const top = ref(start)
  let grip = 0
  const fingerOf = ({ touches }: TouchEvent) => touches[0]?.clientY ?? top.value

  const drag = {
    touchstart: (event: TouchEvent) => void (grip = fingerOf(event) - top.value),
    touchmove: (event: TouchEvent) => {
      event.preventDefault()
      top.value = Math.min(Math.max(fingerOf(event) - grip, above), innerHeight - below)
    },
  }
  return { top, drag }
}
