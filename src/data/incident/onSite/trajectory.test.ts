/*
 * Checks which lines an opened node shows for its kind and detail, and which nodes get an arrow or
 * a warning. Small builders supply a plain step node and join label and value, so the expected
 * results read as on the screen. Codes come as numbers and strings, and absent parts as "", {} or
 * nothing.
 */
import { expect, it } from 'vitest'
import {
  detailLinesOf,
  offersDetail,
  warningOf,
  type NodeDetail,
  type ProcessTrajectoryNode,
} from './trajectory'

type Given = Partial<ProcessTrajectoryNode>
/**
 * The defaults describe a step that offers a detail; a case overrides what it needs. The cast
 * covers the fields left out.
 */
const nodeOf = (given: Given) =>
  ({ isOpen: '1', activityRecordId: 'a', type: 0, ...given }) as ProcessTrajectoryNode
/**
 * The appointment step has the id "2", so a detail with `processActivityId` 2 shows its dispatch
 * text and one with "3" doesn't.
 */
const linesOf = (node: Given, detail: NodeDetail) =>
  detailLinesOf({ node: nodeOf(node), detail, appointmentActivityId: '2' })

const appointmentInfo = { reason: '下雨', content: '内容', remarks: '备' }
const incGrab = { grabStartTime: '9', grabEndTime: '10', grabStateName: '成功' }
const grabTimes = ['抢单发布时间:9', '抢单截止时间:10', '抢单状态:成功']

// Type 99 has no builder, yet its cancellation is still shown, and the empty description keeps its
// label. Status 9 has no labels and gives no lines. Empty records of types 8 and 11 give none
// either, instead of bare labels.
it.each<[Given, NodeDetail, string[]]>([
  [{ type: 10 }, { processContent: '甲', activityRecordStatus: '8' }, ['分配详情:甲']],
  [{}, { processContent: '甲', processActivityId: 2 }, ['分配详情:甲']],
  [{}, { processContent: '甲', processActivityId: '3', appointmentInfo: '', fieldValues: '' }, []],
  [
    {},
    {
      fieldValues: [
        { fieldName: '时段', type: 'select', fieldValue: 'am', selectValueName: '上午' },
      ],
      incSopRelations: [{ sopName: '断电', sopIsSelect: '' }],
      reasonForRollback: '误点',
    },
    ['时段 ：上午', 'SSP1:断电', '回退原因:误点'],
  ],
  [
    { type: '1' },
    { appointmentInfo: { ...appointmentInfo, appointmentStatus: '2' } },
    ['未预约原因:下雨', '备注:备'],
  ],
  [{ type: 2 }, { appointmentInfo: { appointmentStatus: 9 } }, []],
  [
    { type: 3, approvalStatus: '6' },
    { appointmentInfo, approvalStatus: '通过' },
    ['通过转派详情:内容'],
  ],
  [{ type: 3, approvalStatus: 1 }, { appointmentInfo }, ['内容']],
  [{ type: 4, approvalStatus: 2 }, { appointmentInfo }, ['重派详情:拒单详情:内容']],
  [{ type: 9 }, {}, []],
  [{ type: 8 }, { appointmentInfo: {}, cancelOrderInfo: {}, incCoordinatesRecord: {} }, []],
  [{ type: 11 }, { incGrab: {} }, []],
  [{ type: 8 }, { appointmentInfo }, ['无法上门原因:下雨', '无法上门描述:内容']],
  [{ type: 11 }, { incGrab, grabRangeList: '' }, [...grabTimes, '服务站:', '工程师:', '联系方式:']],
  [
    { type: 11 },
    {
      incGrab,
      grabRangeList: [{ stationName: '站', engineerName: '赵', engineer: 'z', mobile: '1' }],
    },
    [...grabTimes, '服务站:站', '工程师:赵 ( z )', '联系方式:1'],
  ],
  [
    { type: 99 },
    { appointmentInfo, cancelOrderInfo: { cancelReason: '重复', cancelDescription: '' } },
    ['撤单原因:重复', '撤单描述:'],
  ],
])('shows node %j with detail %j', (node, detail, texts) => {
  expect(linesOf(node, detail).map(({ label, value }) => label + value)).toEqual(texts)
})

it('shows the files of an attachment field only when the field has a value', () => {
  const file = { id: '1', ossUrl: '', fileType: '.png', oldFileName: '图', fileSize: 1 }
  const fieldValues = ['1', ''].map((fieldValue) => ({
    fieldName: '照片',
    type: 'attachment',
    fieldValue,
    fileList: [file],
  }))
  // Both fields carry the same file; the empty `fieldValue` alone hides it in the second.
  expect(linesOf({}, { fieldValues }).map(({ files }) => files)).toEqual([[file], []])
})

// The last three cases lose the arrow for different reasons: not open, a reserved record id, and a
// kind without an arrow.
it.each<[Given, boolean, string]>([
  [{ isLess1Min: 1 }, true, '!历经不到1分钟'],
  [{ isOpen: 0, isLess1Min: '0' }, false, ''],
  [{ activityRecordId: '-1', isLess1Min: '' }, false, ''],
  [{ type: '6' }, false, ''],
])('marks node %j', (given, arrow, warning) => {
  expect([offersDetail(nodeOf(given)), warningOf(nodeOf(given))]).toEqual([arrow, warning])
})
