import type { ServerCode } from '@/core/values'
import { link } from '@/platform/pages/routes'
import type { LinkedCertificate } from './certificates'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    /** `flag`: 1 from a list, 2 from a course or a training. */
    'pages/module/exam/exam': { id: string; flag?: ServerCode }
    /** `auto` 1 hands the paper in at once. */
    'pages/module/exam/start': AttemptQuery & { flag?: ServerCode; auto?: 1 }
    'pages/module/exam/chaKanExam': AttemptQuery & { isAllTestOver?: ServerCode }
    'pages/module/examBaoMing/examDetailPage': { param: CertExamRouteParam }
    'pages/module/examBaoMing/myPageZhengShuTab': { urlTabIndex?: 0 | 1 }
    'pages/module/examBaoMing/baoMingDetailed/renZhengBtndPage': { certificatesId: string }
    'pages/module/examBaoMing/baoMingDetailed/yiHuoDeZhengShuXiangQingPage': {
      param: CertificateDetailRouteParam
    }
    'pages/module/examBaoMing/baoMingTabPage/baoMIngTabDetaild': { params: RecruitRouteParam }
  }
}

/** Times are milliseconds by the server's clock. An `examEndTime` of 0 means no limit. */
type AttemptQuery = {
  examId: string
  systemTime: number
  examStartTime: number
  examEndTime: number
}

export interface CertExamRouteParam {
  examId: string
  cerName: string
  zhengShuCode: string
  source: ServerCode
  certificatesId: string
  isCertified?: ServerCode
}

export interface CertificateDetailRouteParam {
  certificatesId: string
  certificateCode: string
  isCertified?: ServerCode | boolean
  /** Opened by a passed exam. */
  isHone?: true
}

export interface RecruitRouteParam {
  /** The list that it was opened from: 0 open recruitments, 1 the user's enrolments. */
  tabNum: number
  recruitId: string
  enrollRecordId: string
}

export const certifyLink = (certificatesId: string) =>
  link('pages/module/examBaoMing/baoMingDetailed/renZhengBtndPage', { certificatesId })

export const certificateLink = (param: CertificateDetailRouteParam) =>
  link('pages/module/examBaoMing/baoMingDetailed/yiHuoDeZhengShuXiangQingPage', { param })

export const linkedCertificateLink = (linked: LinkedCertificate) =>
  certificateLink({
    certificatesId: linked.certificateId,
    certificateCode: linked.certificateCode,
    isCertified: linked.certificateStatus,
  })
