import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { getZTaskDetail } from '@/data/tasks/endpoints'

/** Loads a sub-task, whether or not its task is archived. */
export const useSubTask = (zTaskId: string) =>
  useLoad(async () => (await callApi(getZTaskDetail, { zTaskId }))?.data || undefined)
