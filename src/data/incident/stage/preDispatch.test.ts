import { expect, test } from 'vitest'
import type { EngineerAddress } from '../../profile/records'
import { confirmationBody, validateConfirmation } from './preDispatch'

const address = {
  id: 'a1',
  engineerName: '宋',
  mobile: '13800010001',
  cityName: '上海市',
  address: '宜山路',
} as EngineerAddress
const draft = {
  engineerName: '宋',
  engineerMobile: '13800010001',
  engineerIdcard: '31010419900131001x',
  address,
}
const both = { provideProveState: 1, providePartsState: '1' }

test.each([
  [{}, undefined],
  [{ engineerName: '', address: undefined }, '请填写姓名'],
  [{ engineerMobile: '12800010001' }, '手机号码有误，请重填'],
  [{ engineerIdcard: '70010419900131001X' }, '身份证号有误，请重填'],
  [{ engineerIdcard: '31010419901331001X' }, '身份证号有误，请重填'],
  [{ engineerIdcard: '31010419900131001' }, '身份证号有误，请重填'],
  [{ address: { ...address, mobile: '021-6000' } }, '收件手机号有误，请重填'],
  [{ address: { ...address, cityName: '' } }, '请选择所在地区'],
])('a confirmation with %o: %s', (given, validationError) => {
  expect(validateConfirmation(both, { ...draft, ...given })).toBe(validationError)
})

test('details that are not required are not validated, and are sent empty', () => {
  const blank = { engineerName: '', engineerMobile: '', engineerIdcard: '' }
  expect(validateConfirmation({ provideProveState: 2 }, blank)).toBeUndefined()
  const body = confirmationBody('inc1', {}, blank)
  expect(body).toMatchObject({ engineerName: '', consignee: '', county: '' })
  expect(body).not.toHaveProperty('engineerAddressId')
})
