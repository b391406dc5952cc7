/*
 * Declares the typed requests for assigned exams, certification and recruitment. Each declaration
 * ties an API key to its request fields and, where given, its answer type, with options such as
 * signing or a loading text beside them. In certification, `createExamPlan` answers with an
 * `examId`, and the calls that fetch the paper, save an answer and hand in all need one.
 */
import { form, loading, multipart, sign, userId } from '@/core/request/endpoint'
import type { Data, EndpointOptions, NoFields, PageFields, Rows } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { CertificateRecord, CertificateRow } from './certificates'
import type { ExamDetail, ExamPaper, FreeExamPaper, HandInResult, MakeupExam } from './records'
import type { RecruitRecord, RecruitRow } from './recruitment'

/**
 * Shared by all calls for assigned exams. The signed certification calls use plain `sign` instead
 * and, where they need the user, carry `userId` as a field of their own.
 */
const signedByName: EndpointOptions = { sign: true, user: 'username' }
const handingIn: EndpointOptions = { loading: '交卷中...' }

interface OfExam {
  examId: string
}

// Assigned exams.

export const getMyExamDetail = form<OfExam, ExamDetail>('QW_API_getMyExamDetail', signedByName)
/** The first call starts the attempt. */
export const getMyExamSubjectList = form<OfExam, ExamPaper>(
  'QW_API_getMyExamSubjectListMakeUp',
  signedByName,
  { loading: '加载考试中...' },
)
/** Success is `code` 1 here, not 0. */
export const setMyExamSubjectAnswer = form<
  OfExam & { examSubjectId: string; id: string; answer: string }
>('QW_API_setMyExamSubjectAnswer', signedByName, loading)
/**
 * The answer is not wrapped in `Data`: `isMakeup` and `userScore` are at its top level.
 */
export const setMyExam = form<OfExam, HandInResult>('QW_API_setMyExam', signedByName, handingIn)
export const getMakeupExam = form<OfExam, MakeupExam>('QW_API_GET_makeupexam', signedByName)

/**
 * The file's id may be at `file.id` or at `data.file.id`, so a reader has to try both.
 */
export interface UploadedVideo {
  file?: { id: string }
  data?: { file: { id: string } }
}
export const fileUpload = multipart<
  { moduleName: 'video'; type: 5; examSubjectId: string },
  UploadedVideo
>('QW_API_fileUpload', signedByName)

// Certification. `userId` is the `itCode` of the user's record.

interface OfPlan extends OfExam {
  userId: string
}

export const createExamPlan = form<
  { certificateCode: string; isCertified: boolean },
  Data<{ examId: string; cerName: string }>
>('createExamPlan')
export const getFreeExam = form<OfPlan & { certificateCode: string }, Data<FreeExamPaper>>(
  'QW_SP_get_freeExam',
  sign,
  loading,
)
/**
 * The question's id is called `subjectId` here, but `examSubjectId` in `setMyExamSubjectAnswer`,
 * so the two request bodies can't be swapped.
 */
export const setFreeExamAnswer = form<OfPlan & { subjectId: string; answer: string }>(
  'QW_SP_set_examAnswer',
  sign,
  loading,
)
export const submitPaper = form<
  OfPlan & { certificateCode: string; source: ServerCode },
  { isPass: boolean }
>('submitPaper', sign, handingIn)
/**
 * Unlike `fileUpload`, this request doesn't name a question; it carries only the type and the
 * user.
 */
export const uploadVideo = multipart<{ type: 5; userId: string }, UploadedVideo>(
  'QW_API_EXAM_UPLOAD_VIDEO',
  sign,
)

export const getUserCertificate = form<
  NoFields,
  { notObtained: CertificateRow[]; acquired: CertificateRow[] }
>('QW_SP_get_user_Certificate')
export const getNotCertifiedDetail = form<{ certificateId: string }, Data<CertificateRecord>>(
  'getAssociatedNotCertifiedCertificateDetail',
)
/**
 * Needs the code and the user besides the id, but answers with the same `CertificateRecord` as
 * `getNotCertifiedDetail`, so both results can be read alike.
 */
export const getCertifiedDetail = form<
  { certificateId: string; certificateCode: string; userId: string; isCertified: boolean },
  Data<CertificateRecord>
>('QW_SP_get_freeExam_code', sign)

// Recruitment.

type RecruitFilter = PageFields & { areaId: string }

export const getRecruitList = form<RecruitFilter, Rows<RecruitRow>>('getRecruitList', sign, userId)
export const getRegisteredRecruitList = form<RecruitFilter, Rows<RecruitRow>>(
  'getRegisteredRecruitList',
  sign,
  userId,
)
/**
 * A `RecruitRow` may lack `enrollRecordId`, but it is required here, so a caller has to supply a
 * string even for a user without an enrolment.
 */
export const getRecruitDetail = form<
  { recruitId: string; enrollRecordId: string },
  Data<RecruitRecord>
>('getRecruitDetail')
export const immediatelyEnroll = form<{ recruitId: string }, Data<{ id: string }>>(
  'immediatelyEnroll',
  loading,
)
