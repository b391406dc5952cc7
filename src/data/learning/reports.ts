import { errCheck, type ApiResult } from '@/core/request/http'
import { send } from '@/core/request'
import type { CourseKind } from './courses'
import { progressReports, updateCourseRecord, type ItemId } from './endpoints'

/** The time between two reports while an item is studied. */
export const REPORT_SECONDS = 10

/** Reports run in the background: a refusal is shown, a lost connection is not. */
async function report(request: Promise<ApiResult>): Promise<void> {
  const [, response] = await request
  errCheck('', response)
}

export const updataCourseSatus = (kind: CourseKind, item: ItemId, seconds: number) =>
  report(
    send(progressReports[kind], {
      courseId: item.courseId,
      fileId: item.fileId,
      playTime: Math.trunc(seconds),
    }),
  )

export const updateRecord = ({ recordId, courseId }: { recordId: string; courseId: string }) =>
  report(send(updateCourseRecord, { recordId, courseId }))
