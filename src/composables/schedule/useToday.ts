import { ref, type Ref } from 'vue'
import { dateText } from '@/core/values/dates'
import { onShow } from '@/platform/pages'

/** Today's date. It is read anew at each showing of the page, which may stay open overnight. */
export function useToday(): Readonly<Ref<string>> {
  const today = ref(dateText())
  onShow(() => (today.value = dateText()))
  return today
}
