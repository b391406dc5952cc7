import type { Courseware } from '../../../src/data/exams/certificates'
import type { Call } from '../../api'
import { pictureUrl } from './papers'

/** The courses that exams and certificates require. */
export const requiredCourses = { printers: 'course-printers', safety: 'course-safety' }

const courses = {
  [requiredCourses.printers]: { title: '激光打印机原理与拆装', courseType: 2, studyStatus: 0 },
  [requiredCourses.safety]: { title: '上门服务安全规范', courseType: 3, studyStatus: 1 },
}

/**
 * A course, with whether the user has finished it (`studyStatus` 1). Exams and certificates know
 * courses only through this function.
 */
export function coursewareOf(call: Call, courseId: string): Courseware {
  const course = courses[courseId]
  if (!course) throw new Error(`No course ${courseId}`)
  const largePicture = pictureUrl(call, 'part')
  return { courseId, largePicture, courseTime: '12分钟', students: 86, ...course }
}
