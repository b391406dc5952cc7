import { writeInBackground } from '@/core/request/background'
import type { Outcome } from '@/core/request/write'
import { toast } from '@/platform/overlays'
import type { CourseKind } from './courses'
import { playOver, progressReports, updateCourseRecord, type ItemId } from './endpoints'

/** The time between two reports while an item is studied. */
export const REPORT_SECONDS = 10

/** Shows a failure. Tells whether the server has accepted the report. */
async function report(sending: Promise<Outcome>): Promise<boolean> {
  const outcome = await sending
  if (outcome.state !== 'accepted' && outcome.message) toast(outcome.message)
  return outcome.state === 'accepted'
}

/** Lost time is reported again, and the next position or heartbeat makes up for a lost one. */
const silentWhenLost = { texts: { unanswered: '' } }

export const updataCourseSatus = (kind: CourseKind, { courseId, fileId }: ItemId, time: number) =>
  report(
    writeInBackground(
      progressReports[kind],
      { courseId, fileId, playTime: Math.trunc(time) },
      silentWhenLost,
    ),
  )

export const updateRecord = ({ recordId, courseId }: { recordId: string; courseId: string }) =>
  report(writeInBackground(updateCourseRecord, { recordId, courseId }, silentWhenLost))

export const reportEnd = ({ courseId, fileId }: ItemId) =>
  report(writeInBackground(playOver, { courseId, fileId, playOver: '' }))
