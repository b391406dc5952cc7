/*
 * Adds the course, training and broadcast pages to the route table and chooses the page that a
 * to-do entry opens.
 */
import { link, type PageLink } from '@/platform/pages/routes'
import type { StudyParam } from './endpoints'
import type { ToDo } from './toDo'

declare module '@/platform/pages/routes' {
  // `param` carries a whole `StudyParam` object, while the other queries hold single values.
  interface RouteQueries {
    'pages/module/myStudy/studyDetails': { id: string; train?: true }
    'pages/module/myStudy/details/articlePreview': { param: StudyParam }
    'pages/module/myStudy/details/preview': { param: StudyParam }
    'pages/module/train/detail': { id: string }
    'pages/module/live/detail': { liveId: string; liveTitle?: string; liveUrl: string }
  }
}

export const courseLink = (id: string) => link('pages/module/myStudy/studyDetails', { id })
export const trainingLink = (id: string) => link('pages/module/train/detail', { id })

/**
 * Whatever is neither an exam nor a course opens as a training, so a new kind needs its own
 * branch.
 */
export function toDoLink({ kind, id }: ToDo): PageLink {
  if (kind === '考试') return link('pages/module/exam/exam', { id, flag: 1 })
  return kind === '课程' ? courseLink(id) : trainingLink(id)
}
