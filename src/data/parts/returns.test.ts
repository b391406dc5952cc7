/*
 * Checks the rules for sending parts back: photo slots, batches, courier and shipping forms, and
 * the history of a platform part. Validators are expected to give the message of the first broken
 * rule, or undefined when nothing is wrong. The form tables spread a few broken fields over a
 * valid base record, so a case shows just what differs from it.
 */
import { expect, test } from 'vitest'
import type { SysFile } from '../files/records'
import { validateCourier, validateShipping } from './logistics'
import { platformHistoryOf, validateReturnable, type PartEntry } from './partDetail'
import { validateBatch } from './pendingLists'
import { noSlotPhotos, slotFieldsOf, validateSlots } from './photoTemplate'
import type { PartRecord } from './records'

/**
 * Slot 1 is required but switched off, slot 2 is on but optional, and slot 3 is both, so slot 3
 * alone can fail. Numbers and strings are mixed because codes may arrive as either.
 */
const template = {
  isPartReturnDesc: '1',
  ...{ tfmbqy1: 0, tfmbbt1: 1, tfmbmc1: '铭牌' },
  ...{ tfmbqy2: 1, tfmbbt2: 0, tfmbmc2: '包装' },
  ...{ tfmbqy3: '1', tfmbbt3: '1', tfmbmc3: '面单' },
}

test('only an enabled, required slot of a template in use needs a photo', () => {
  const photos = { ...noSlotPhotos(), 3: [{ id: 'f' }] as SysFile[] }
  expect(validateSlots(template, noSlotPhotos())).toBe('面单不能为空')
  expect(validateSlots({ ...template, isPartReturnDesc: 0 }, noSlotPhotos())).toBeUndefined()
  expect(validateSlots(template, photos)).toBeUndefined()
  // Slot 1 is off, yet its name is still sent; its photo id stays empty.
  expect(slotFieldsOf(template, photos)).toMatchObject({ tfzpmc1: '铭牌', tfzp1: '', tfzp3: 'f' })
})

test.each([
  [[], '请选择备件'],
  [[4, 3], '不能同时选择新备件和旧备件'],
  [[2, 3], undefined],
  [[4, '4'], undefined],
])('validates a batch of parts with the markFlags %j', (kinds, message) => {
  expect(validateBatch(kinds.map((markFlag) => ({ markFlag }) as PartRecord))).toBe(message)
})

const courier = { kuaiDi: 'EMS', kuaiDiId: 5, danHao: '1', faHuoRen: '孙', phone: '13800010016' }
// The first two cases also blank a later field, which pins the order of the checks. The last
// number has eleven digits, so length alone doesn't make it valid.
test.each([
  [{ kuaiDi: '', danHao: '' }, '请选择物流商'],
  [{ danHao: '', phone: '' }, '请填写物流单号'],
  [{ faHuoRen: '' }, '请填写发货人'],
  [{ phone: '' }, '请填写手机号'],
  [{ phone: '12800010016' }, '手机号码有误，请重填'],
])('validates a courier form with %j', (given, message) => {
  expect(validateCourier({ ...courier, ...given })).toBe(message)
})

const shipping = { shipper: [{ name: 'EMS', value: '5' }], invoiceNo: '1', mobile: '13800010016' }
test.each([
  [{ shipper: [], invoiceNo: '' }, '请选择发货商'],
  [{ invoiceNo: '', mobile: '' }, '请输入发货单号'],
  [{ mobile: '' }, '请输入手机号'],
  [{ mobile: '1380001001' }, '手机号码有误，请重填'],
])('validates a shipping form with %j', (given, message) => {
  expect(validateShipping({ ...shipping, ...given }, '请输入')).toBe(message)
})

const entry = { projectShortName: '', incidentCode: '', partsApplyPerson: '' }

// A missing field is not checked, but an empty one is. In the last case `logisticsNo` makes up for
// the empty `invoiceNo`, and the absent `signingBackTime` keeps the empty `partsReceiveTime` from
// counting as unsigned.
test.each<[Partial<PartEntry>, string | undefined]>([
  [{ exchangeUseType: 0, receivePart: { logisticsName: '' } }, '请先标记换件使用类型'],
  [{ receivePart: { logisticsName: '' } }, '收件物流商不能为空'],
  [{ receivePart: { logisticsNo: '', invoiceNo: '' } }, '收件物流单不能为空'],
  [{ receivePart: { signingBackTime: '', partsReceiveTime: '' } }, '收件签收时间不能为空'],
  [{ receivePart: { logisticsNo: '1', invoiceNo: '', partsReceiveTime: '' } }, undefined],
])('checks whether a part with %j can be returned', (given, message) => {
  expect(validateReturnable({ ...entry, exchangeUseType: 2, ...given })).toBe(message)
})

test('the history of a platform part fills gaps in its header from the faulty part', () => {
  // The faulty part comes first in the list, so the halves must be told apart by `partsType`, not
  // by position.
  const faulty = { ...entry, partsType: '2', incidentCode: 'GD1', projectShortName: '乙' }
  const good = { ...entry, partsType: 1, projectShortName: '甲' }
  const header = { ...entry, incidentCode: 'GD1', projectShortName: '甲' }
  expect(platformHistoryOf([faulty, good])).toEqual({ good, faulty, header })
})
