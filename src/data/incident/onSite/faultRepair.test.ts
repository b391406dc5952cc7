/*
 * Checks the messages of the repair form and, through cases with two bad fields, the order in
 * which they are raised.
 */
import { expect, it } from 'vitest'
import { validateRepair } from './faultRepair'

/**
 * A single space passes as a classroom, since the check is for emptiness alone.
 */
const filled = {
  classroom: ' ',
  repairName: '王',
  repairPhone: '13012345678',
  guZhangDesc: '坏了',
  repairTime: '2026-01-01 09:00:00',
}

it.each([
  [{}, undefined],
  [{ classroom: '', repairName: '' }, '请填写办公司/教室名称'],
  [{ repairName: '', repairPhone: '' }, '请填写报修人姓名'],
  [{ repairPhone: '' }, '请填写报修人电话'],
  [{ repairPhone: '12012345678', guZhangDesc: '' }, '手机号码有误，请重填'],
  [{ guZhangDesc: '', repairTime: '' }, '请填写故障描述'],
  [{ repairTime: '' }, '请选择日期'],
])('checks a form with %j', (change, message) => {
  expect(validateRepair({ ...filled, ...change })).toBe(message)
})
