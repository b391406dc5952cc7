/*
 * Drives the back end through the app's own client code: the app's builders make the request
 * bodies, its parsers read the answers, and the tests compare the outcome with fixed expectations.
 * One server lasts for the whole run, so an order changed by one test stays changed for the next,
 * and the tests that move or hang up an order each take a different one. Calls go either through
 * `accepted`, which demands code 0, or through `sendDirect`, whose outcome `directFailure` turns
 * into a message, or undefined on success.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import type { Arguments } from '@/core/request/encoding'
import type { Endpoint } from '@/core/request/endpoint'
import type { ApiResponse } from '@/core/request/http'
import type { Received } from '@/core/values'
import { saveFilesByLocal } from '@/data/files/endpoints'
import { getReminderListByIncidentId } from '@/data/incident/history/endpoints'
import {
  getIncKpiInfo,
  getIncidentIdByPartyNo,
  knowledgeSearch,
  workDetail,
} from '@/data/incident/order/endpoints'
import { getKnowledgeByID, getKnowledgeListByIds } from '@/data/knowledge/endpoints'
import { getDictListByType } from '@/data/dictionaries/endpoints'
import { activityClockIn } from '@/data/incident/onSite/endpoints'
import {
  closePage,
  getIncActivityForm,
  getPendingLocalPartCount,
  getProDicForSelectN,
  getProsessActiveState,
  modifyIncSop,
  nextStep,
  saveHangdown,
  saveHangup,
  tempSaveStep,
  validateIsCloseInc,
  validateVisitTime,
} from '@/data/incident/step/endpoints'
import { knowledgeQueryOf } from '@/data/incident/order/knowledge'
import {
  fieldKeysOf,
  fieldsOf,
  type ActivityField,
  type FieldValue,
  type FieldValues,
} from '@/data/incident/step/activityForm'
import { closeBody } from '@/data/incident/step/handOver'
import { hangUpBody, hangUpOfferOf, hangUpQueryOf } from '@/data/incident/step/hangUp'
import {
  completeDetail,
  stepIdsOf,
  type IncidentDetail,
} from '@/data/incident/order/incidentDetail'
import {
  acceptBody,
  actionOf,
  asksVisitTime,
  closeRouteParam,
  sopBody,
  sopStepsOf,
  stepBody,
  validateStep,
  tempSaveBody,
  type StepWork,
} from '@/data/incident/step/stepEngine'
import { startBackend, type Backend } from '../../server'
import { connect } from '../../testClient'

/** Runs the app's own rules and requests against this back end, to check that they agree. */
let server: Backend
let app: typeof import('@/core/request')

beforeAll(async () => {
  server = await startBackend()
  // The address is known only once the server runs, and a static import would be evaluated before
  // this hook. So the order is fixed: start, set the variable, then import the request module.
  vi.stubEnv('VITE_API_URL', `${server.address}/`)
  app = await import('@/core/request')
})
afterAll(() => server.close())
beforeEach(() => {
  const { token, sign } = connect(server)
  const cache = { token, state_openid: sign, username: 'engineer' }
  // Each value is stored as JSON, so even a plain string is written with quotes. The username
  // equals the default handler of the seeded orders.
  for (const [key, value] of Object.entries(cache)) localStorage.setItem(key, JSON.stringify(value))
})

/** The answer of a call that must be accepted. */
async function accepted<Fields extends object, Answer extends object>(
  endpoint: Endpoint<Fields, Answer>,
  fields: NoInfer<Fields>,
) {
  // The cast is needed because TypeScript can't work out the argument tuple while `Fields` is
  // still generic. `NoInfer` above makes the endpoint alone decide the type of the fields.
  const [error, response] = await app.send(endpoint, ...([fields] as Arguments<Fields, never>))
  expect(error).toBe('')
  expect(response?.data).toMatchObject({ code: 0 })
  return response?.data as ApiResponse<Received<Answer>>
}

const position = { latitude: 31.19156, longitude: 121.43293 }

/** What an engineer enters, by the type of the field. */
async function editOf(field: ActivityField, projectId: string): Promise<FieldValue> {
  switch (field.activityFieldType) {
    case 'select': {
      const { data } = await accepted(getProDicForSelectN, {
        projectId,
        fieldName: field.activityFieldName,
        type: 3,
      })
      // `||` covers an empty string as well as undefined. Only the first entry of the first group
      // is chosen.
      const [group] = data || []
      const [entry] = group?.children || []
      // Group and entry are joined by a comma in the value and by a slash in the label, the same
      // form as the fault '1,13' with '硬件故障/电源' below.
      return { value: `${group?.value},${entry?.value}`, label: `${group?.label}/${entry?.label}` }
    }
    case 'date':
      return { value: '2030-05-06' }
    case 'time':
      return { value: '2030-05-06 09:30:00' }
    case 'attachment': {
      // The file is put straight into the server's store, without an upload request, so that the
      // form refers to an id that the back end knows.
      const { id, name, extension } = server.world.files.add('现场', '.jpg', Buffer.from('photo'))
      const file = { id, ossUrl: '', fileType: extension, oldFileName: name, fileSize: 1 }
      return [file]
    }
    default:
      return { value: '1' }
  }
}

async function load(incidentId: string): Promise<IncidentDetail> {
  const { data } = await accepted(workDetail, { incidentId })
  if (!data) throw new Error('no record')
  return completeDetail(data, incidentId)
}

it('takes an order from acceptance to closing with the request bodies that the app builds', async () => {
  const id = '30001'
  const steps: string[] = []
  // Each round reloads the order and takes one step. `isBack` is the only regular way out, and the
  // state is noted before that check, so the final '已关单' is recorded too.
  for (;;) {
    const detail = await load(id)
    const { isBack, projectId } = detail.incBaseInfo
    steps.push(detail.incActivityInfo.activityStateName ?? '')
    if (isBack) break

    const { data: form } = await accepted(getIncActivityForm, { incidentId: id, isBack })
    const edits: FieldValues = {}
    // The first `fieldsOf` runs without edits, just to list the fields; the one in `work` applies
    // the values filled in here. Keys and fields are paired by index, so both functions must keep
    // the same order.
    for (const [index, field] of fieldsOf(form, edits).entries()) {
      edits[fieldKeysOf(form)[index] ?? ''] = await editOf(field, projectId)
    }
    const { activitySopInfo: sop } = detail
    // Passing the id of every service step marks them all as confirmed. `activitySopInfo` and its
    // list may both be empty.
    const ids = ((sop && sop.sopDetailVoList) || []).map((step) => step.id)
    const work: StepWork = {
      fields: fieldsOf(form, edits),
      fault: { faultId: '1,13', faultName: '硬件故障/电源' },
      sopSteps: sopStepsOf(detail, ids),
      statementAccepted: true,
      cusSign: server.world.files.add('签名', '.png', Buffer.from('signature')).id,
      clockedIn: true,
      canClockIn: true,
    }
    const signature = {
      id: work.cusSign,
      moduleName: 'CSF',
      newFileName: '签名',
      oldFileName: '签名.png',
      fileSize: 1,
    }
    const report = { incidentId: id, sysFiles: [signature] }
    await accepted(saveFilesByLocal, report)
    // The report and the clock-in are sent in every round, so the back end has to accept them in
    // each step from acceptance to closing.
    await accepted(activityClockIn, { ...stepIdsOf(detail), ...position, address: '', source: 0 })

    // The app's own rules must have no objection before anything of this step is submitted;
    // undefined means that they found none.
    expect(validateStep(detail, work, true)).toBeUndefined()
    expect(
      app.directFailure(
        await app.sendDirect(
          tempSaveStep,
          tempSaveBody(detail, work.fields, ({ ossUrl }) => ossUrl),
        ),
      ),
    ).toBe(undefined)
    await accepted(modifyIncSop, sopBody(detail, work.sopSteps))
    if (asksVisitTime(detail)) {
      // Code 500 is the expected answer here, so `accepted` can't be used. Order 30001 is seeded
      // without a visit, so the date in the question must come from the values of `editOf` that an
      // earlier call has saved.
      const [, question] = await app.send(validateVisitTime, stepIdsOf(detail))
      expect(question?.data).toMatchObject({
        code: 500,
        msg: expect.stringContaining('2030-05-06'),
      })
    }
    const action = actionOf(detail, 'engineer')
    if (action === 'closePage') {
      await accepted(validateIsCloseInc, { incidentId: id, validateType: 1 })
      const page = (await app.sendDirect(closePage, { incidentId: id, groupId: '' }))?.data.data
      const closing = {
        closeReason: page?.closeTypeList?.[0]?.name ?? '',
        solvePeople: page?.closeUsers?.[0]?.itCode ?? '',
        describe: '',
        incidentReturn: '0' as const,
      }
      const record = closeBody(closeRouteParam(detail, work), closing, work.cusSign, position)
      expect(app.directFailure(await app.sendDirect(nextStep, record))).toBeUndefined()
    } else {
      const accept = action === 'accept'
      // Accepting sends no form, so only `stepBody` takes the work.
      const record = accept ? acceptBody(detail, position) : stepBody(detail, work, position, true)
      expect(app.directFailure(await app.sendDirect(nextStep, record))).toBeUndefined()
    }
  }
  // Six steps and then the closed state: a skipped or repeated step would change this list.
  expect(steps).toEqual(['待接单', '待预约', '待上门', '待到达', '服务中', '待关单', '已关单'])
  // The order was never hung up and is closed by now, yet the call must still be answered with
  // code 0.
  await accepted(saveHangdown, { incidentId: id })
})

it('hangs an order up with a reason of its step', async () => {
  const detail = await load('30013')
  const { list } = await accepted(getProsessActiveState, hangUpQueryOf(detail))
  const { offered, reasons } = hangUpOfferOf(list)
  expect(offered).toBe(true)
  const draft = {
    reason: reasons.slice(0, 1),
    resumeTime: '2030-05-06 09:00',
    files: [],
    remarks: '',
  }
  expect(
    app.directFailure(await app.sendDirect(saveHangup, hangUpBody(detail, draft))),
  ).toBeUndefined()
  // The draft took the first reason on offer, so this also fixes which reason comes first for the
  // step of this order.
  expect((await load('30013')).incBaseInfo.hangStatus).toBe('等待备件')
})

it('reports a refusal with the server’s message, and an unreadable answer with a fixed text', async () => {
  const detail = await load('30014')
  expect(
    app.directFailure(await app.sendDirect(nextStep, { ...acceptBody(detail, position), type: 9 })),
  ).toBe('当前环节不支持该操作')
  // A dropped connection and an HTTP error have different fixed texts: '数据异常' here, '网络请求失败' for
  // status 502 below.
  server.fail('QW_API_INC_NEXT_STEP', 'drop', 1)
  expect(app.directFailure(await app.sendDirect(nextStep, acceptBody(detail, position)))).toBe(
    '数据异常',
  )
  server.fail('QW_API_INC_NEXT_STEP', { status: 502 }, 1)
  expect(app.directFailure(await app.sendDirect(nextStep, acceptBody(detail, position)))).toBe(
    '网络请求失败',
  )
})

it('answers the requests of the detail screens for every seeded order', async () => {
  const { data: reasons } = await accepted(getDictListByType, { dictType: 'inc_refuse_reason' })
  expect(reasons).toContainEqual({ name: '其他', value: '8' })
  // 'CI2600032' is both the code of order 30032 and the party-A number of its upgrade 30031. The
  // parent has to be found, and its id arrives in `msg`.
  expect((await accepted(getIncidentIdByPartyNo, { partyNo: 'CI2600032' })).msg).toBe('30032')
  await accepted(getPendingLocalPartCount, { incidentId: '30029' })
  for (const { id, state } of server.world.incidents.list) {
    const detail = await load(id)
    // Expects 1 for closed and cancelled orders, 0 for live ones and those in the pool. The state
    // is read from the server's own list, so order 30001 counts as closed once the first test has
    // run.
    expect(detail.incBaseInfo.isBack).toBe(state === 'closed' || state === 'cancelled' ? 1 : 0)
    const { data: items } = await accepted(getIncKpiInfo, { incidentId: id })
    expect(items).not.toBe('')
    await accepted(getReminderListByIncidentId, { incidentId: id, sort: 0 })
    await accepted(knowledgeSearch, knowledgeQueryOf(detail))
    const { tuid } = await accepted(getKnowledgeListByIds, {
      incidentId: id,
      pageNo: 0,
      pageSize: 15,
    })
    if (tuid) await accepted(getKnowledgeByID, { tuid })
  }
})
