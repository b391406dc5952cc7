/*
 * Builds the card of a station part from its application record. The faulty half is present even
 * without data, and the good half follows once the server sends a good part. That same record
 * moves the actions from applying and deleting on the faulty half to cancelling on the good one,
 * if canCancel allows it.
 */
import { is } from '@/core/values'
import { shownAmount } from '@/core/values/money'
import { partOf, row, type PartBlock, type PlatformAction } from './blocks'
import type { BadPart, GoodPart, PartsApplyRelation } from './records'

export function canCancel(good: Pick<GoodPart, 'borrowState' | 'isDirect' | 'directState'>) {
  const { borrowState, directState } = good
  // A part that isn't shipped directly ignores directState: states 1 and 5 can be cancelled, 10
  // can't.
  if (!is(good.isDirect, 1)) return is(borrowState, 1) || is(borrowState, 5)
  // In state 1 a direct shipment is blocked only by directState 1 or 2, so an empty one allows
  // cancelling; in state 5 it must be exactly 3.
  if (is(borrowState, 1)) return !is(directState, 1) && !is(directState, 2)
  return is(borrowState, 5) && is(directState, 3)
}

export function platformBlocksOf(relation: PartsApplyRelation): PartBlock<PlatformAction>[] {
  const bad: Partial<BadPart> = relation.partsReturn || {}
  const good = relation.partsBorrows
  const badBlock: PartBlock<PlatformAction> = {
    badge: '故障',
    states: bad.returnStateName ? [bad.returnStateName] : [],
    part: partOf(bad),
    groups: [
      [
        row('【物料条码】', bad.barCode),
        row('【登记时间】', bad.createDate),
        row('【归还时间】', bad.returnTime),
        row('【登记人】', bad.createUser),
      ],
    ],
    actions: good ? [] : ['newApply', 'delApply'],
  }
  return good ? [badBlock, goodBlockOf(good)] : [badBlock]
}

function goodBlockOf(good: GoodPart): PartBlock<PlatformAction> {
  const isDirect = is(good.isDirect, 1)
  // The direct state comes before the borrow state, and empty names are dropped. The same flag
  // picks the source of three times, so allotTime never shows for a direct shipment.
  return {
    badge: '好件',
    states: [isDirect ? good.directStateName : '', good.borrowStateName].filter(Boolean),
    part: partOf(good),
    groups: [
      [
        row('【物料编码】', good.partsCode),
        row('【物料名称】', good.partsName),
        row('【物料条码】', good.partsBarCode),
        row('【用户价格】', shownAmount(good.partPrice)),
        row('【物流商】', good.shippingDeler),
        row('【物流单号】', good.invoiceNo),
        row('【物流状态】', good.waybillState),
        row('【申请时间】', good.applyTime),
        row('【分配时间】', isDirect ? good.directBegin : good.allotTime),
        row('【发货时间】', isDirect ? good.directShip : good.partsSendTime),
        row('【收货时间】', isDirect ? good.directReceive : good.partsReceiveTime),
        row('【借出时间】', good.borrowTime),
        Boolean(good.returnTime) && row('【归还时间】', good.returnTime),
      ],
    ],
    actions: canCancel(good) ? ['cancelApply'] : [],
    note: is(good.borrowState, 10) ? '已撤销' : undefined,
  }
}
