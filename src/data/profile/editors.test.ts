/*
 * Covers the checks that run before a profile or address is saved, and the lookup of the travel
 * name.
 */
import { expect, test } from 'vitest'
import { validateAddress } from './addresses'
import { gowayOf, textEditors, validateText } from './editors'
import type { ProfileUser } from './records'

// The stored value is '原值' in each row. An empty address passes because a text area may be
// cleared, whereas an unchanged one is refused. The mobile pattern only counts 11 characters, so
// eleven zeros pass.
test.each([
  ['auth', '', '请填写新的名称'],
  ['auth', '陈志远A', '只能填写中文'],
  ['auth', '阿依·古丽', '只能填写中文'],
  ['mobile', '1380001000', '手机号格式不正确'],
  ['mobile', '00000000000', undefined],
  ['email', 'a@b.c', '请输入正确的邮箱格式'],
  ['email', 'a@b.abcdefg', '请输入正确的邮箱格式'],
  ['email', 'a+b@c.cn', '请输入正确的邮箱格式'],
  ['email', 'A_b.c-d@Mail.my-host.cn', undefined],
  ['address', '', undefined],
  ['address', '原值', '请填写新的名称'],
] as const)('validating the %s editor with "%s" gives %s', (editor, text, error) => {
  expect(validateText(textEditors[editor], text, '原值')).toBe(error)
})

test('the means of travel is found by its position, and is empty outside the list', () => {
  // The values 9 and 1 differ from the positions, so a lookup by value would fail.
  const tripWayList = [
    { name: '步行', value: 9 },
    { name: '自驾', value: 1 },
  ]
  // '2' becomes index 1. Both 0 and '' become index -1, and 3 becomes index 2, past the end.
  const names = ['2', 1, 0, '', 3].map((tripWay) =>
    gowayOf({ tripWay, tripWayList } as ProfileUser),
  )
  expect(names).toEqual(['自驾', '步行', '', '', ''])
})

const region = [{ id: '1', text: '上海市' }]
// Rows with several bad fields show the order: phone, region, street.
test.each([
  ['', [], '', '请填写手机号'],
  ['12800010001', region, '路', '手机号码有误，请重填'],
  ['13800010001', [], '', '请选择所在地区'],
  ['13800010001', region, '', '请填写详细地址'],
  ['13800010001', region, ' ', undefined],
])(
  'validating an address with phone %j, region %j and street %j gives %s',
  (mobile, region, address, error) => {
    expect(validateAddress({ mobile, region, address, isDefault: false })).toBe(error)
  },
)
