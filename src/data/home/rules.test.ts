import { expect, test } from 'vitest'
import {
  defaultOverview,
  labelLinesOf,
  overviewCellOf,
  personalCountsOf,
  yuJingTotalOf,
} from './dashboard'
import { grabEndTextOf, shortAddressOf } from './orderCards'
import { realNamePromptOf } from './realName'
import type { ServiceAreaInfo } from './records'
import { sampleAreaTree } from './sampleAreaTree'
import { awaitsApproval, validateReceiving, reviewStateOf, serviceAreaOf } from './serviceArea'

test.each([
  [[], '服务区域', undefined, undefined],
  [['江苏省'], '服务区域', '', undefined],
  [['江苏省', '南京市'], '服务区域', '', '南京市'],
  [['玄武区', '秦淮区'], '南京市', '玄武区,秦淮区', '南京市'],
  [['西湖区', '姑苏区'], '苏州市,杭州市', '姑苏区,西湖区', '苏州市'],
])('derives the service area with %j checked', (marked, homeQuData, baoMingAreaId, city) => {
  const area = serviceAreaOf(sampleAreaTree(marked))
  expect(area).toMatchObject({ homeQuData, baoMingAreaId })
  expect(area.place?.city.text).toBe(city)
})

test.each([
  ['1', 0, 0, true, 'incomplete'],
  [1, '0', '1', true, 'submitted'],
  [1, '2', 1, true, 'rejected'],
  [1, '1', 1, false, 'submitted'],
  ['', '', '', false, 'incomplete'],
])(
  'the receiving-information state for new %j, approved %j, complete %j',
  (isNewSpUser, isApproved, isSpInformationComplete, gated, state) => {
    const info = { isNewSpUser, isApproved, isSpInformationComplete } as ServiceAreaInfo
    expect([awaitsApproval(info), reviewStateOf(info)]).toEqual([gated, state])
  },
)

test('the receiving form names the first missing entry', () => {
  const fields = { actualCity: '', areaIds: '', brandId: '', email: '' }
  const errors = Object.keys(fields).map((name) => {
    const validationError = validateReceiving(fields)
    Object.assign(fields, { [name]: 'x' })
    return validationError
  })
  expect(errors).toEqual(['请选择所在城市', '请选择接单范围', '请选择服务技能', '请填写邮箱'])
  expect(validateReceiving(fields)).toBeUndefined()
})

test.each([
  [0, '1', '', '您还没有实名认证'],
  [2, 1, 0, '您认证失败，请重新认证'],
  [3, 1, 0, '认证中,请继续认证'],
  [1, 1, 0, undefined],
  [0, 1, '1', undefined],
  [0, '0', 0, undefined],
])('the real-name prompt for state %j, provider %j, new %j', (state, isSpUser, isNewSp, prompt) => {
  expect(realNamePromptOf(state, isSpUser, isNewSp)).toBe(prompt)
})

test('the names of the warnings break at their keywords', () => {
  expect(defaultOverview.map(({ itemName }) => labelLinesOf(itemName).join('/'))).toEqual([
    '今日/未及时接单',
    '今日/未及时上门',
    '未及时/到达现场',
    '未及时/服务完成',
    '次日未/及时接单',
    '备件/未及时申请',
    '备件到达/未及时上门',
    '备件/未及时退返',
  ])
})

test('the badge adds the positive counts, and an unknown presentation hides a count', () => {
  const item = (itemCount: number | string, isClick = 1) => ({
    itemName: '',
    idxStatus: 1,
    itemCount,
    isClick,
  })
  expect(yuJingTotalOf([item(3), item(''), item('120'), item(-1)])).toBe(123)
  expect(yuJingTotalOf([])).toBe(0)
  expect([0, 1, 2].map((isClick) => overviewCellOf(item(1, isClick)).blank)).toEqual([
    false,
    false,
    true,
  ])
})

test('the personal board adds task counts that arrive as text', () => {
  const counts = personalCountsOf(
    { todayExam: '', closeAuditOrder: '' },
    { myCount: '2', myWkCount: '3', fbCount: 1 },
  )
  expect(counts).toMatchObject({ todayExam: '', closeAuditOrder: 0, renwuTotal: 5 })
})

test('formats the deadline of the grab card and the address of the map card', () => {
  expect(grabEndTextOf('2025-02-11 09:30:00结束抢单')).toBe('2025-02-11 09:30 结束抢单')
  expect(grabEndTextOf('')).toBe('抢单结束')
  const addresses = [null, '路'.repeat(25), '路'.repeat(26)]
  expect(addresses.map(shortAddressOf)).toEqual(['', '路'.repeat(25), `${'路'.repeat(10)} ...`])
})
