/*
 * Checks how the server's answer about possible receivers turns into options, a preset choice and
 * a message when no approver is found. It also checks which values of the return-visit flag make
 * the close page ask about a visit.
 */
import { describe, expect, test } from 'vitest'
import { asksReturnVisit, receiversOf, type NextReceiverInfo } from './handOver'
import type { CloseRouteParam } from './stepEngine'

describe('who may get an order', () => {
  const groupList = [
    { groupId: 'g1', groupName: '徐汇站' },
    { groupId: 'g2', groupName: '闵行站' },
  ]
  const chen = { itCode: 'chen', userNameCn: '陈志远' }
  const sun = { itCode: 'sun', userNameCn: '孙倩' }
  const appoverUsers = [{ userId: 'lin', userName: '林晓燕' }]
  const preset = { userId: 'lin', userName: '林晓燕' }

  // In the closing case the preset user is dropped because the approver list is empty. The head of
  // the region (type 5) stays preset despite an empty list.
  const cases: [string, NextReceiverInfo, chosen: string, unmatched: string][] = [
    ['the only user of the first group', { type: '1', groupList, users: [chen] }, 'g1 chen', ''],
    ['nobody among several', { type: 1, groupList, users: [chen, sun] }, '', ''],
    ['nobody in an empty group', { type: 1, groupList, users: null }, '', ''],
    ['the preset approver', { type: 4, ...preset, appoverUsers }, 'lin', ''],
    ['the head of the region', { type: '5', ...preset, appoverUsers: [] }, 'lin', ''],
    [
      'no approver of a closing',
      { type: '4', ...preset, appoverUsers: [] },
      '',
      '未匹配到工单审核人，请联系区域SSL处理',
    ],
    ['no approver', { type: 3, appoverUsers: [] }, '', '未匹配到工单审核人，请联系区域协调处理'],
  ]
  test.each(cases)('preset receiver: %s', (_, info, chosen, unmatched) => {
    const receivers = receiversOf(info, '')
    // Joining the values shows the whole path: "g1 chen" is a group followed by its only user,
    // "lin" an approver alone.
    expect(receivers.preset.map(({ value }) => value).join(' ')).toBe(chosen)
    expect(receivers.unmatched).toBe(unmatched)
  })

  test('the users belong to the group that was asked for', () => {
    const { options, preset: chosen } = receiversOf({ type: 1, groupList, users: [sun] }, 'g2')
    expect(options).toMatchObject([
      { name: '徐汇站', children: [] },
      { name: '闵行站', children: [{ value: 'sun', name: '孙倩(sun)' }] },
    ])
    // The group g2 has a single user, yet nothing is preset: only the first group is considered,
    // and its users were not loaded.
    expect(chosen).toEqual([])
  })
})

test.each([
  [undefined, true],
  [1, true],
  [0, false],
  ['0', false],
  ['', false],
])('the return-visit flag %j offers a return visit: %s', (isComeBack, asked) => {
  expect(asksReturnVisit({ isComeBack } as CloseRouteParam)).toBe(asked)
})
