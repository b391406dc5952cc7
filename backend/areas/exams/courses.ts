import type { Courseware } from '../../../src/data/exams/certificates'
import type { Call } from '../../api'
import { courseRecordOf, courseStatusOf, findCourse } from '../learning/courses'

/** The courses that exams and certificates require. */
export const requiredCourses = { printers: 'course-printers', safety: 'course-safety' }

/**
 * A course, with whether the user has finished it (`studyStatus` 1). Exams and certificates know
 * courses only through this function.
 */
export function coursewareOf(call: Call, courseId: string): Courseware {
  const course = findCourse(call.world, courseId)
  const { title, largePicture, courseType, courseTime } = courseRecordOf(call, course)
  const hasBegun = ({ username }: { username: string }) => courseStatusOf(course, username) > 0
  return {
    courseId,
    title,
    largePicture,
    courseType,
    courseTime,
    students: call.world.accounts.list.filter(hasBegun).length,
    studyStatus: Number(courseStatusOf(course, call.user.username) === 2),
  }
}
