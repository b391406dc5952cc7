/*
 * Joins the exam, certificate and recruitment routes into one area and seeds their data.
 */
import type { Area } from '../../api'
import { certificateRoutes, type Certificate } from './certificates'
import { examRoutes, type Exam } from './exams'
import { recruitmentRoutes, type Recruitment } from './recruitment'
import { createCertificates, createExams, createRecruitments } from './seed'

/**
 * Extends the type only; the routes can use these lists once the seed below has filled them.
 */
declare module '../../world' {
  interface World {
    exams: Exam[]
    certificates: Certificate[]
    recruitments: Recruitment[]
  }
}

export const examsArea: Area = {
  seed(world) {
    world.exams = createExams()
    world.certificates = createCertificates()
    world.recruitments = createRecruitments()
  },
  routes: [...examRoutes, ...certificateRoutes, ...recruitmentRoutes],
}
