/*
 * Turns the relation of a local part into the blocks of its card: the receipt first, then the
 * return if the part went back. localBlocksOf splits early between personal stock, whose blocks
 * have no actions, and the other kinds, whose actions depend on the flags of the receipt and on
 * whether deletion is allowed. The row builders below only choose labels and values; a row that
 * evaluates to false is left out. Some rows of the return read the receipt, so both records are
 * passed along.
 */
import { is, isOn, type ServerCode } from '@/core/values'
import { disStateName, isPersonalStock, orNone } from '../records'
import { nameOfUseType } from '../useTypes'
import { offered, partOf, row, type BlockRow, type LocalAction, type PartBlock } from './blocks'
import type { LocalPartRelation, LocalReceipt, LocalReturn } from './records'

type Receipt = Partial<LocalReceipt>
type Block = PartBlock<LocalAction>

/**
 * The server may send an empty text for a missing receipt. The empty object lets the rules and row
 * builders read fields without checking for it.
 */
export const receiptOf = ({ partsBorrows }: LocalPartRelation): Receipt => partsBorrows || {}

const canGoBack = ({ showBackBtn, isBack }: Receipt) => is(showBackBtn, 1) && isOn(isBack)

/** The use type of a personal-stock part that isn't returned can be changed while its order is open. */
export function offersUseType(relation: LocalPartRelation, isGuanDan: ServerCode): boolean {
  const receipt = receiptOf(relation)
  const isKept = isPersonalStock(relation) && is(receipt.exchangeUseType, 4)
  // A part that can go back keeps its use type selectable even in a closed order; the closed flag
  // limits only the second case.
  return canGoBack(receipt) || (isKept && !is(isGuanDan, 1))
}

export function localBlocksOf(
  relation: LocalPartRelation,
  isDeleteLocalParts: ServerCode,
): Block[] {
  const receipt = receiptOf(relation)
  // Both conditions are needed: return data alone shows no block until isBack of the receipt is 1.
  const sent = is(receipt.isBack, 1) && relation.partsReturn
  const receiptHeader = { badge: '收件', part: partOf(receipt) } as const
  if (isPersonalStock(relation)) {
    return [
      { ...receiptHeader, groups: personalReceiptRows(receipt), actions: [] },
      ...(sent ? [returnBlockOf(sent, personalReturnRows(sent, receipt), [])] : []),
    ]
  }

  const canEdit = is(receipt.showEditBtn, 1)
  const canDelete = is(isDeleteLocalParts, 1)
  // The keys are in display order. A receipt with disState 1 can't be deleted, though it may still
  // be edited.
  const actions = offered<LocalAction>({
    toback: canGoBack(receipt),
    newApplyLocalBorrows: canEdit,
    delApplyLocal: canDelete && !is(receipt.disState, 1),
  })
  // Deleting a return needs the edit flag as well, unlike deleting a receipt: with isBack 1,
  // deletion allowed and no showEditBtn, only delApplyLocal is offered.
  const returnActions = offered<LocalAction>({
    newApplyLocalReturn: canEdit,
    delApplyLocalRetuen: canDelete && canEdit,
  })
  // Without a receipt the block has no badge, part or rows, but it must stay, because it carries
  // the delete action.
  return [
    relation.partsBorrows
      ? { ...receiptHeader, groups: [localReceiptRows(receipt)], actions }
      : { groups: [], actions },
    ...(sent ? [returnBlockOf(sent, [localReturnRows(sent, receipt)], returnActions)] : []),
  ]
}

const returnBlockOf = (sent: LocalReturn, groups: BlockRow[][], actions: LocalAction[]): Block => ({
  badge: '退返',
  part: sent.partsName ? partOf(sent, '编码: ') : undefined,
  groups,
  actions,
})

const useTypeRow = ({ exchangeUseType }: Receipt): BlockRow => [
  '【使用类型】',
  { slot: 'useType', text: orNone(nameOfUseType(exchangeUseType)) },
]

/**
 * Boolean turns an empty fileList into false, the value that leaves a row out; an empty text isn't
 * a valid row.
 */
const photoRow = ({ fileList, isPartReturnDesc }: LocalReturn): BlockRow =>
  Boolean(fileList) && is(isPartReturnDesc, 1) && ['【退返照片】', { slot: 'photos' }]

const isOpen = ({ disState }: { disState?: ServerCode }) => !isOn(disState)

/**
 * The two conditions aren't opposites. A missing state gives 未核销, state 1 gives the remark, and
 * another state that is on gives neither row.
 */
const writeOffRows = (part: Pick<Receipt, 'disState' | 'disRemark'>): BlockRow[] => [
  isOpen(part) && row('【核销状态】', '未核销'),
  is(part.disState, 1) && row('【核销备注】', part.disRemark),
]

const personalReceiptRows = (receipt: Receipt): BlockRow[][] => [
  [
    row('【发货条码】', receipt.receiveBarcode),
    row('【换件条码】', receipt.partsBarCode),
    row('【核销状态】', disStateName(receipt.disState)),
    isOpen(receipt) && row('【备件状态】', receipt.isBackState),
    useTypeRow(receipt),
  ],
  [
    row('【物流商】', receipt.shippingDelerName),
    row('【物流单号】', receipt.invoiceNo),
    row('【批次号】', receipt.batchNo),
    row('【申请时间】', receipt.applyTime),
    row('【发货时间】', receipt.partsSendTime),
    row('【收货时间】', receipt.partsReceiveTime),
  ],
]

/**
 * isBackState and backTime come from the receipt, the other values from the return.
 */
const personalReturnRows = (sent: LocalReturn, receipt: Receipt): BlockRow[][] => [
  [
    row('【退返条码】', sent.barCode),
    row('【核销状态】', disStateName(sent.disState)),
    row('【备件状态】', receipt.isBackState),
    row('【退返类型】', sent.partsReturnTypeName),
  ],
  [
    row('【收货库房】', sent.storeName),
    row('【物流商】', sent.logisticsName),
    ['【物流单号】', sent.logisticsNo],
    row('【退返时间】', receipt.backTime),
    row('【收货时间】', sent.signingBackTime),
    photoRow(sent),
  ],
]

const localReceiptRows = (receipt: Receipt): BlockRow[] => [
  row('【物料条码】', receipt.partsBarCode),
  row('【物流状态】', receipt.statusDescribe),
  row('【物流商】', receipt.shippingDelerName),
  row('【物流单号】', receipt.invoiceNo),
  row('【手机号】', receipt.mobile),
  row('【签收时间】', receipt.partsReceiveTime),
  ...writeOffRows(receipt),
  isOpen(receipt) && ['【备件状态】', receipt.isBackState ?? ''],
  useTypeRow(receipt),
]

/**
 * The write-off rows follow the disState of the return, so this half can show 未核销 while the
 * receipt already shows its remark.
 */
const localReturnRows = (sent: LocalReturn, receipt: Receipt): BlockRow[] => [
  Boolean(sent.statusDescribe) && row('【物流状态】', sent.statusDescribe),
  row('【物流商】', sent.logisticsName),
  row('【物料条码】', sent.barCode),
  row('【物流单号】', sent.logisticsNo),
  row('【手机号】', sent.mobile),
  row('【签收时间】', sent.signingBackTime),
  ...writeOffRows(sent),
  row('【退返类型】', sent.partsReturnTypeName),
  !isOn(sent.isBack) && row('【不归还原因】', sent.noBackReason),
  isOpen(sent) && row('【备件状态】', receipt.isBackState),
  useTypeRow(receipt),
  photoRow(sent),
]
