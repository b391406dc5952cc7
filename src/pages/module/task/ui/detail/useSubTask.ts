import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { getZTaskDetail } from '@/data/tasks/endpoints'
import type { WorkRecord } from '@/data/tasks/records'

/** Loads a sub-task, whether or not its task is archived. */
export const useSubTask = (zTaskId: string) =>
  useLoad(async (): Promise<WorkRecord | undefined> => {
    const record = (await callApi(getZTaskDetail, { zTaskId }))?.data
    return record ? { ...record, title: record.name, description: record.content } : undefined
  })
