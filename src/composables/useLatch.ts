import { computed, ref, watch, type Ref } from 'vue'

/**
 * Turns true when the condition first holds, and stays true. For components that are created on
 * first use.
 */
export function useLatch(condition: () => unknown): Readonly<Ref<boolean>> {
  return computed<boolean>((before) => before || Boolean(condition()))
}

/** The same, but only after the screen has been painted once with the condition holding. */
export function useLatchAfterPaint(condition: () => unknown): Readonly<Ref<boolean>> {
  const latched = ref(false)
  watch(
    useLatch(condition),
    (holds) => holds && requestAnimationFrame(() => setTimeout(() => (latched.value = true))),
    { immediate: true },
  )
  return latched
}
