/*
 * Feeds orders in the shapes the server may send, with codes as numbers, texts or empty strings,
 * to the functions that derive screen state from them. One table covers `conditionsOf`; separate
 * tests cover the related orders of an upgrade and the coordinator's phone number.
 */
import { expect, test } from 'vitest'
import {
  conditionsOf,
  coordinatorMobileOf,
  upgradesOf,
  type AppointmentVo,
  type Conditions,
  type IncidentDetail,
} from './incidentDetail'
import { sampleIncident } from './sampleIncident'

/** An order of the regional coordination whose engineer is the user. */
const coordinated = (appointment: Partial<AppointmentVo>, rest: Partial<IncidentDetail> = {}) =>
  sampleIncident({
    newRegionalCoordination: true,
    appointmentVo: { id: 'a1', isEngineer: '1', isCoordinator: '', ...appointment },
    mainButtonInfo: { buttonType: 2 },
    incButtonInfoList: [{ buttonType: 7 }],
    ...rest,
  })
/**
 * Asks for both signature and clock-in, one code as text and one as number. Whether the cards open
 * then depends on the form mode and on the order being live.
 */
const signed = { isCusSign: '1', isClockIn: 1 }

// Each row lists just the conditions it is about. Without an appointment record, coordination
// still switches the form mode off, so the signature is 'none' although the step asks for it. At
// stage 6 the engineer gets the accept stage instead of the foot bar; with `isEngineer` 0 the same
// order shows the foot bar.
test.each<[string, IncidentDetail, Partial<Conditions>]>([
  [
    'a plain live order',
    sampleIncident({ incActivityInfo: signed, mainButtonInfo: { buttonType: 1 } }),
    { live: true, formMode: true, footBar: false, signature: 'open', clockIn: 'open' },
  ],
  [
    'codes as texts, and cards of an earlier step',
    sampleIncident({ incBaseInfo: { isBack: '0', cusSign: 'f1', showResume: '1' } }),
    { live: true, hungUp: true, signature: 'done', clockIn: 'none' },
  ],
  [
    'a closed order',
    coordinated(
      { incDetailedStatus: 6, showVisitBtn: 1 },
      sampleIncident({ incBaseInfo: { isBack: 1 }, incActivityInfo: signed }),
    ),
    { live: false, acceptStage: false, visitBar: false, footBar: false, signature: 'none' },
  ],
  [
    'an order whose state is unknown',
    sampleIncident({ incBaseInfo: { isBack: '' } }),
    { live: false },
  ],
  [
    'coordination without an appointment record',
    sampleIncident({ newRegionalCoordination: true, appointmentVo: '', incActivityInfo: signed }),
    { newCoordination: false, formMode: false, appointmentMode: false, signature: 'none' },
  ],
  [
    'an appointment to fill in',
    coordinated({ showAppointmentForm: 1, showAppointmentLogBtn: '1', incDetailedStatus: 7 }),
    { formMode: false, appointmentMode: true, appointmentBar: true, footBar: true, ours: true },
  ],
  [
    'the accept stage of our own order',
    coordinated({ incDetailedStatus: '6', showAppointmentForm: '0' }),
    { acceptStage: true, footBar: false, formMode: true, preDispatch: false },
  ],
  [
    'the accept stage seen by somebody else',
    coordinated({ incDetailedStatus: 6, isEngineer: 0 }),
    { ours: false, acceptStage: false, footBar: true },
  ],
  [
    'a pre-dispatched order',
    coordinated({ incDetailedStatus: 5 }, { incAdvanceAllocationVo: { status: 1 } }),
    { preDispatch: true, acceptStage: false },
  ],
])('screen conditions: %s', (_, detail, expected) => {
  // A partial match, so conditions missing from a row are not compared.
  expect(conditionsOf(detail)).toMatchObject(expected)
})

// An empty status must not count as 0, or an order without an upgrade would list children.
test('an empty upgrade status is not a parent', () => {
  const upgradeList = [{ upgradeIncId: 'c1', upgradeIncCode: 'GD2' }]
  const upgrades = (upgradeStatus: string | number) =>
    upgradesOf(sampleIncident({ incBaseInfo: { upgradeStatus, parentId: 'p1' }, upgradeList }))
  expect(upgrades('')).toEqual([])
  expect(upgrades('0')).toEqual([{ kind: 'child', id: 'c1', code: 'GD2' }])
  // Status 1 ignores `upgradeList` and names the parent; its missing code becomes an empty string.
  expect(upgrades(1)).toEqual([{ kind: 'parent', id: 'p1', code: '' }])
})

test('the coordinator is called at whichever number the region has', () => {
  const mobile = (sysRegion: IncidentDetail['sysRegion']) =>
    coordinatorMobileOf({ ...sampleIncident(), sysRegion })
  // The empty first number has to fall through to the second, which `??` would not do.
  expect(mobile({ responsibleUserMobileb: '', responsibleUserMobile: '138' })).toBe('138')
  expect(mobile({ responsibleUserMobileb: '139', responsibleUserMobile: '138' })).toBe('139')
  expect(mobile('')).toBe('')
})
