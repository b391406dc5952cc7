/*
 * Loads the project list and turns its rows into a tree; a missing answer is passed on as it is,
 * not as an empty tree.
 */
import { callApi } from '@/core/request'
import { listOf } from '@/core/values'
import { getCusKanbanProjectList } from '@/data/coordination/endpoints'
import { projectTreeOf } from '@/data/coordination/projects'
import { useLoad } from '../useLoad'

/** Loads what `jobSelect` offers. */
export const useProjectTree = () =>
  useLoad(async () => {
    const answer = await callApi(getCusKanbanProjectList)
    return answer && projectTreeOf(listOf(answer.data))
  })
