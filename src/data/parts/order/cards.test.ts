/*
 * Pins the rules that turn server records into part cards and buttons, without rendering anything.
 * The tables feed codes as numbers, as strings and as empty text, because the rules must treat 3
 * and '3' alike but keep an empty value apart from 0. Blocks are checked through their actions,
 * their states and their rows, the rows being read by label.
 */
import { describe, expect, it } from 'vitest'
import type { PartBlock } from './blocks'
import { partsButtonsOf } from './buttons'
import { localBlocksOf, offersUseType } from './localCard'
import { canCancel, platformBlocksOf } from './platformCard'
import type { LocalPartRelation, PartsApplyRelation } from './records'

/**
 * Flattens the groups into an object from label to value, after dropping the rows that are false.
 * A missing block gives an empty object, so a test that only checks for an absent label needs
 * another check that the block exists.
 */
const valuesOf = (block?: PartBlock<string>) =>
  Object.fromEntries(block?.groups.flat().filter((row) => row !== false) ?? [])

// The second row differs from the first only in its empty parts mode, which must not count as mode
// 0. The order of the expected buttons matters too, since toEqual compares arrays by position.
it.each([
  [0, 1, 0, '服务中', ['坏件登记']],
  ['', 1, 0, '服务中', []],
  [0, 1, 0, '撤单', []],
  [2, 1, 0, '服务中', ['添加备件']],
  [2, 1, 0, '已关单', []],
  ['3', '1', 0, '服务中', ['添加前置备件', '添加备件']],
  [3, 0, 0, '服务中', []],
  [4, 0, 0, '撤单', ['去退返', '申请备件']],
  [4, 1, 1, '服务中', []],
])(
  'parts mode %j, adding %j, closed %j, in %s offers %j',
  (partsMode, isAddLocalParts, isBack, stateName, buttons) => {
    expect(partsButtonsOf({ partsMode, isAddLocalParts }, { isBack, stateName })).toEqual(buttons)
  },
)

describe('the card of a station part', () => {
  const blocksOf = (partsBorrows: object | '') =>
    platformBlocksOf({ id: '1', partsReturn: {}, partsBorrows } as PartsApplyRelation)

  // The first row shows that directState is ignored unless isDirect is 1: a station part in state
  // 1 stays cancellable although directState is 2.
  it.each([
    [1, '', 2, true],
    [1, 1, 1, false],
    [1, 1, 2, false],
    [1, 1, 3, true],
    [5, 0, '', true],
    ['5', '1', '3', true],
    [5, 1, '', false],
    [10, 0, '', false],
    [3, 0, 3, false],
  ])(
    'state %j, direct %j in state %j: cancellable %j',
    (borrowState, isDirect, directState, can) => {
      expect(canCancel({ borrowState, isDirect, directState })).toBe(can)
    },
  )

  // A withdrawn good part, state 10, still counts as a good part, so the faulty half doesn't offer
  // a new application.
  it('can be applied for and deleted only until it has a good part', () => {
    expect(blocksOf('')).toMatchObject([{ actions: ['newApply', 'delApply'] }])
    expect(blocksOf({ borrowState: 10 })).toMatchObject([
      { actions: [] },
      { actions: [], note: '已撤销' },
    ])
  })

  it('shows the times and the state of a direct shipment only for one', () => {
    // Both blocks share these fields, so the differences below come from isDirect and returnTime
    // alone. The price of 0 must show as 无.
    const good = { allotTime: 'A', directBegin: 'B', directStateName: '直发中', partPrice: 0 }
    const [, direct] = blocksOf({ ...good, isDirect: '1' })
    const [, station] = blocksOf({ ...good, isDirect: '', returnTime: 'C' })
    expect([direct?.states, station?.states]).toEqual([['直发中'], []])
    expect(valuesOf(direct)).toMatchObject({ '【分配时间】': 'B', '【用户价格】': '无' })
    expect(valuesOf(direct)).not.toHaveProperty('【归还时间】')
    expect(valuesOf(station)).toMatchObject({ '【分配时间】': 'A', '【归还时间】': 'C' })
  })
})

describe('the card of a local part', () => {
  const relation = (markFlag: number, partsBorrows: object | '', partsReturn: object | '' = '') =>
    ({ id: '1', markFlag, partsBorrows, partsReturn }) as LocalPartRelation

  // The first row is selectable in a closed order because the part can go back. The last two
  // differ only in the closed flag, which does matter for kept personal stock.
  it.each([
    [2, { showBackBtn: 1, isBack: 2 }, 1, true],
    [2, { showBackBtn: 1, isBack: '' }, 0, false],
    [2, { showBackBtn: 0, isBack: 2 }, 0, false],
    [2, { exchangeUseType: 4 }, 0, false],
    [4, { exchangeUseType: 4 }, 0, true],
    [4, { exchangeUseType: 4 }, 1, false],
  ])('kind %j with %j, closed %j: use type selectable %j', (kind, receipt, isGuanDan, offers) => {
    expect(offersUseType(relation(kind, receipt), isGuanDan)).toBe(offers)
  })

  const open = { showBackBtn: 1, showEditBtn: 1, isBack: 2 }
  const returned = { showEditBtn: 1, isBack: 1 }
  // The expected actions are one list per block, receipt first, so their number also tells whether
  // a return block exists.
  it.each([
    ['waiting', 2, open, 1, [['toback', 'newApplyLocalBorrows', 'delApplyLocal']]],
    ['returned', 2, returned, 0, [['newApplyLocalBorrows'], ['newApplyLocalReturn']]],
    [
      'written off',
      3,
      { ...returned, disState: 1 },
      1,
      [['newApplyLocalBorrows'], ['newApplyLocalReturn', 'delApplyLocalRetuen']],
    ],
    ['locked', 2, { isBack: 1 }, 1, [['delApplyLocal'], []]],
    ['without a receipt', 2, '', 1, [['delApplyLocal']]],
    ['of the personal stock', 4, returned, 1, [[], []]],
  ] as const)('has the blocks and actions of a part %s', (_, kind, receipt, deleting, actions) => {
    // The return is an empty object in each case and therefore truthy, which leaves isBack of the
    // receipt to decide whether its block appears.
    const blocks = localBlocksOf(relation(kind, receipt, {}), deleting)
    expect(blocks.map((block) => block.actions)).toEqual(actions)
  })

  it('shows the remark of a write-off and the reason for keeping a part', () => {
    // The receipt is written off while the return has no disState, so each half must show its own
    // write-off rows.
    const receipt = { isBack: 1, disState: 1, disRemark: '已入库', exchangeUseType: 1 }
    const kept = { isBack: '', noBackReason: '客户留存', partsName: '', fileList: '' }
    const [received, sent] = localBlocksOf(relation(2, receipt, kept), 0)
    expect(valuesOf(received)).toMatchObject({ '【核销备注】': '已入库' })
    expect(valuesOf(received)).not.toHaveProperty('【核销状态】')
    expect(valuesOf(sent)).toMatchObject({ '【不归还原因】': '客户留存', '【核销状态】': '未核销' })
    expect(valuesOf(sent)).not.toHaveProperty('【退返照片】')
    expect(sent?.part).toBeUndefined()
  })
})
