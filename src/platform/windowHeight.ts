import { ref } from 'vue'

/** A split screen lowers it, and so does the keyboard where it resizes the page. */
export const windowHeight = ref(innerHeight)

addEventListener('resize', () => (windowHeight.value = innerHeight))
