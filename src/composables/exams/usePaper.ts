import { computed, ref } from 'vue'
import { runWrite } from '@/core/latest'
import { subjectsOf } from '@/data/exams/paper'
import type { QuestionLists } from '@/data/exams/records'
import { usePage } from '@/platform/pages'
import { useLoad } from '../useLoad'

/** Loads a paper and keeps the cursor: on one of its questions, or on the end screen after them. */
export function usePaper<Paper extends QuestionLists>(fetch: () => Promise<Paper | undefined>) {
  const page = usePage()
  // Fetching a paper can begin an attempt. After an early step back, the page below has loaded the
  // state from before it.
  const load = useLoad(() => runWrite(fetch, () => !page.isOpen()), { repeats: false })
  const subjects = computed(() => (load.data ? subjectsOf(load.data) : []))
  /** From 0. A paper without questions still has a first screen before its end screen. */
  const cursor = ref(0)
  const screens = computed(() => Math.max(1, subjects.value.length))
  const isAtEnd = computed(() => cursor.value >= screens.value)

  /** Loads the paper again, and moves the cursor only if that has succeeded. */
  async function reloadAt(target: number): Promise<boolean> {
    const isLoaded = await load.reload()
    if (isLoaded) cursor.value = target
    return isLoaded
  }

  return {
    load,
    subjects,
    cursor,
    isAtEnd,
    subject: computed(() => subjects.value[cursor.value]),
    subjectCount: computed(() => subjects.value.length),
    /** From 1. The end screen keeps the number of the last question. */
    position: computed(() => Math.min(cursor.value + 1, screens.value)),
    forward: (): void => void (isAtEnd.value || cursor.value++),
    reloadAt,
  }
}
