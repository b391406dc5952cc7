/*
 * Checks how a delivery record is spread over the tabs of the card, how a tab's draft becomes the
 * body of a save, and which message missing or wrong input gives for each resource type. The blank
 * drafts come from `deliveryTabsOf` itself, so the cases needn't list every field.
 */
import { expect, test } from 'vitest'
import { sampleIncident } from '../order/sampleIncident'
import { deliveryBody, validateDelivery, deliveryTabsOf } from './deliveryInfo'

const blank = deliveryTabsOf('').drafts[1]
const base = sampleIncident().incBaseInfo

test('a record fills only its own tab, and its 0 is sent back as "0"', () => {
  const { active, drafts } = deliveryTabsOf({ id: 7, resourceType: '2', standardAmount: 0 })
  expect([active, drafts[1], drafts[4]]).toEqual([2, blank, blank])
  expect(deliveryBody(base, '7', 2, drafts[2])).toMatchObject({
    standardAmount: '0',
    approvedAmount: '',
    sslDeliveryDays: '',
  })
  expect(deliveryBody(base, '7', 3, blank)).not.toHaveProperty('sslDeliveryDays')
  // 3 is a known type without a tab and 9 is no known type; neither may activate one.
  for (const resourceType of [3, 9]) {
    expect(deliveryTabsOf({ id: 7, resourceType }).active).toBeUndefined()
  }
})

const station = { stationCode: 's', engineerCode: 'e' }
const temporary = { stationCode: 's', tempUser: '杜' }
// Fields that aren't given stay '', so a case gets the message of the first check that fails.
test.each([
  [2, { stationCode: 's' }, '请输入工程师账号'],
  [1, station, '请输入SSL交付天数'],
  [1, { ...station, sslDeliveryDays: '0.0' }, 'SSL交付天数不能为0'],
  [1, { ...station, sslDeliveryDays: '0.5' }, undefined],
  [4, station, '请输入自由人编号'],
  [3, {}, '请输入代结站编号'],
  [3, temporary, '请输入手机号'],
  [3, { ...temporary, tempMobile: '12800010001' }, '手机号码有误，请重填'],
  [3, { ...temporary, tempMobile: '13800010001' }, undefined],
] as const)('validates resource type %i with %o: %s', (type, given, validationError) => {
  expect(validateDelivery(type, { ...blank, ...given })).toBe(validationError)
})
