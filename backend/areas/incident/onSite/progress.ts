/*
 * Serves the daily progress reports of an order and the conversation about them. Reports of all
 * orders share one list in the world, oldest first, and each holds its own replies. The engineer's
 * side adds reports and answers replies; the author and receivers open a report by its id and can
 * add replies while the order is live. An answer is also what turns a reply from unread to read,
 * so both the unread count and the history derive from the same data.
 */
import dayjs from 'dayjs'
import { randomUUID } from 'node:crypto'
import { dateText, formatDate, minuteText } from '@/core/values/dates'
import { getWindowInfo } from '@/data/incident/order/endpoints'
import * as api from '@/data/incident/progress/endpoints'
import type { ReportTexts } from '@/data/incident/progress/records'
import { splitIds } from '../../../../src/core/values'
import { handle, notFound, page, Refusal, type Call } from '../../../api'
import { timeText } from '../../../time'
import { sysFileOf } from '../../files/files'
import { engineers, nameOf, regionHead, specialists } from '../people'
import { incidentOf, ownIncidentOf, type Incident } from '../records'

export interface Reply {
  id: string
  user: string
  time: Date
  text: string
  /** What the engineer has answered. A reply counts as unread until then. */
  answers: string[]
}

/** A daily progress report. */
export interface Report {
  id: string
  incident: Incident
  author: string
  time: Date
  texts: ReportTexts
  atRisk: boolean
  fileIds: string[]
  /**
   * Usernames, which sharedReportOf compares with the caller to decide who may open the report.
   */
  receivers: string[]
  replies: Reply[]
}

/** The plan allows each step of the process this many days. */
const daysPerStep = 2

export const progressRoutes = [
  handle(getWindowInfo, (call) => {
    const incident = incidentOf(call)
    // Only engineering projects have progress reports to show, so other orders get state 0 and no
    // counts.
    if (incident.project.type !== 'engineering') return { state: 0 }
    // Newest first, so reports[0] below is the latest one: an earlier report at risk no longer
    // gives state 2 once a later one is not. With no reports the state is 1.
    const reports = reportsOf(incident, call)
    return {
      state: reports[0]?.atRisk ? 2 : 1,
      unReadCount: reports.flatMap(({ replies }) => replies).filter(isUnread).length,
      isShowAddBtn: incident.state === 'live' && incident.handler === call.user.username,
    }
  }),

  handle(api.getProgressList, (call) => {
    const incident = incidentOf(call)
    const entry = (name: string, time: Date) => ({ name, time: formatDate(time, 'MM-DD HH:mm') })
    // The schedule has one entry for each step of the process. The actual line has one for each
    // record already left, so the current step is missing from it and a step with several finished
    // records appears several times.
    return {
      ...headingOf(incident),
      scheduleTimeline: incident.project.process.steps.map(({ name }, index) =>
        entry(name, plannedEnd(incident, index + 1)),
      ),
      actualTimeline: incident.records.flatMap(({ step, left }) =>
        left ? entry(step.name, left) : [],
      ),
    }
  }),

  handle(api.getHistoryRecordList, (call) => {
    // Paging comes before the mapping, so names and files are looked up only for the rows on the
    // requested page.
    const { total, rows } = page(call, reportsOf(incidentOf(call), call))
    const listed = rows.map((report) => ({
      ...report.texts,
      ...enclosuresOf(report, call),
      // The history shows this field as the title of a report.
      estimatedCompletionTime: minuteText(report.time),
      replyList: report.replies.map((reply) => ({
        id: reply.id,
        progressInstanceId: report.incident.id,
        progressRecordId: report.id,
        replier: nameOf(call, reply.user),
        createDate: timeText(reply.time),
        remarks: reply.text,
        readState: isUnread(reply) ? 0 : 1,
        subList: reply.answers.length ? reply.answers.map((remarks) => ({ remarks })) : null,
      })),
    }))
    return { total, rows: listed }
  }),

  handle(api.getRecordReceivers, (call) =>
    page(
      call,
      receiversFor(call).map(({ username, name }) => ({ id: username, userNameCn: name })),
    ),
  ),

  handle(api.addRecord, (call) => {
    const { world, fields, user } = call
    const { progress, plan, securityCheck, abnormalFeedback, constructionPersonCount, remarks } =
      fields
    const incident = ownIncidentOf(call)
    if (!progress || !plan || !securityCheck) throw new Refusal('日志内容不完整')
    // Splitting an empty text gives one empty id, which no offered person has, so a report without
    // receivers is refused below.
    const receivers = fields.receivers.split(',')
    // The choice is checked against the same list that getRecordReceivers offers, so both follow
    // receiversFor.
    const offered = receiversFor(call).map(({ username }) => username)
    if (!receivers.every((id) => offered.includes(id))) throw new Refusal('请选择接收人')
    // Appending keeps the list oldest first, which reportsOf relies on when it reverses its
    // result.
    world.progressReports.push({
      id: randomUUID(),
      incident,
      author: user.username,
      time: new Date(),
      texts: { progress, plan, securityCheck, abnormalFeedback, constructionPersonCount, remarks },
      atRisk: fields.state === '1',
      fileIds: splitIds(fields.fileIds),
      receivers,
      replies: [],
    })
  }),

  handle(api.addRecordReply, (call) => {
    const { progressRecordId, replyId, remarks } = call.fields
    const { replies, author, incident } = findReport(call, progressRecordId)
    // The order may have moved to another engineer since the report was written, so its present
    // handler may answer as well as the author.
    if (![author, incident.handler].includes(call.user.username))
      throw new Refusal('当前工单不由您处理')
    const reply = replies.find(({ id }) => id === replyId)
    if (!reply) throw new Refusal('回复不存在')
    // The first answer makes the reply read; later answers are added behind it.
    reply.answers.push(remarks)
  }),

  handle(api.getRecord, (call) => {
    const report = sharedReportOf(call)
    return {
      ...headingOf(report.incident),
      ...enclosuresOf(report, call),
      record: report.texts,
      isFinished: report.incident.state === 'live' ? 0 : 1,
    }
  }),

  handle(api.addRecordReplyThird, (call) => {
    const { incident, replies } = sharedReportOf(call)
    const text = call.fields.content
    // Reading stays possible after the order has ended, but replying does not, so this check is
    // here and not in sharedReportOf.
    if (incident.state !== 'live') throw new Refusal('工单已结束，不能回复')
    if (!text) throw new Refusal('请输入回复内容')
    replies.push({
      id: randomUUID(),
      user: call.user.username,
      time: new Date(),
      text,
      answers: [],
    })
  }),
]

/**
 * There is no stored read flag: a reply without answers is unread.
 */
const isUnread = ({ answers }: Reply) => !answers.length

/** Newest first. */
const reportsOf = (incident: Incident, { world }: Call) =>
  world.progressReports.filter((report) => report.incident === incident).reverse()

/**
 * Steps count from 1. An order created on 1 March at 09:30 has its third step planned for 7 March
 * at 18:00, as 3 steps of 2 days make 6 days.
 */
const plannedEnd = ({ created }: Incident, steps: number) =>
  dayjs(created)
    .add(steps * daysPerStep, 'day')
    .hour(18)
    .minute(0)
    .toDate()

/**
 * The completion date is the planned end of the last step, so it depends on the creation date and
 * not on actual progress.
 */
const headingOf = (incident: Incident) => ({
  projectShortName: incident.project.name,
  estimatedCompletionTime: dateText(plannedEnd(incident, incident.project.process.steps.length)),
})

const enclosuresOf = ({ receivers, fileIds }: Report, call: Call) => ({
  receivers: receivers.map((username) => nameOf(call, username)).join('、'),
  fileList: fileIds.map((id) => sysFileOf(call.world.files.find(id), call)),
})

/**
 * Leaves out the caller, so nobody can choose themselves as a receiver.
 */
const receiversFor = ({ world, user }: Call) =>
  [regionHead, ...specialists, ...world.accounts.list, ...engineers].filter(
    ({ username }) => username !== user.username,
  )

function findReport({ world }: Call, id: string): Report {
  return world.progressReports.find((one) => one.id === id) ?? notFound('日志不存在')
}

/** The report that a link names, for its author and its receivers. */
function sharedReportOf(call: Call<{ recordId: string }>): Report {
  // An unknown id is reported as missing before the check of the caller.
  const report = findReport(call, call.fields.recordId)
  if (![report.author, ...report.receivers].includes(call.user.username)) {
    throw new Refusal('您不是该日志的接收人')
  }
  return report
}
