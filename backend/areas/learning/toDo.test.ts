/*
 * Checks through a running backend that the home statistics, the calendar and the day's lists
 * agree on today's exams and trainings.
 */
import { expect, onTestFinished, test } from 'vitest'
import { homeStatistics } from '../../../src/data/incident/lists/endpoints'
import * as api from '../../../src/data/learning/endpoints'
import { startBackend } from '../../server'
import { connect } from '../../testClient'

test('the home counts and the calendar marks equal the lists of today', async () => {
  const server = await startBackend()
  onTestFinished(() => server.close())
  const { call } = connect(server)

  const { data: plan } = await call(api.getMyPlanList)
  // Uses the server's date, so the test machine's time zone does not matter.
  const selectDate = plan.currentDate
  // The count is taken from the rows, so the page must be large enough to hold them all.
  const exams = await call(api.getMyExamList, { selectDate, pageSize: 100 })
  const trainings = await call(api.getMyTrainPlanList, { selectDate })
  const todayExam = exams.data.examUserList.rows.length
  const todayTrain = trainings.data.trainPlanUserList.rows.length

  expect(await call(homeStatistics)).toMatchObject({ statistics: { todayExam, todayTrain } })
  // A day without entries has no mark, so this also needs an exam today.
  expect(plan.examUserList.rows).toContainEqual({ startTime: selectDate, examCount: todayExam })
  expect(plan.trainPlanUserList.rows).toContainEqual({
    trainDate: selectDate,
    trainCount: todayTrain,
  })
})
