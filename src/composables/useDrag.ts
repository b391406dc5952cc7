import { ref } from 'vue'

/**
 * Lets a finger move a floating element up and down, clear of the bars:
 * `<div :style="{ top: `${top}px` }" v-on="drag">`.
 */
export function useDrag(start: number) {
  const top = ref(start)
  let grip = 0
  const fingerOf = ({ touches }: TouchEvent) => touches[0]?.clientY ?? top.value

  const drag = {
    touchstart: (event: TouchEvent) => void (grip = fingerOf(event) - top.value),
    touchmove: (event: TouchEvent) => {
      event.preventDefault()
      top.value = Math.min(Math.max(fingerOf(event) - grip, 72), innerHeight - 100)
    },
  }
  return { top, drag }
}
