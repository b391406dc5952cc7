import { is, isOn, listOf, type OrEmpty } from '@/core/values'
import { isPersonalStock, type ChosenPart, type PartRecord, type PartsIncidentRow } from './records'

/** 0 to receive, 1 to return, 2 to write off, 3 history. */
export type PendingList = 0 | 1 | 2 | 3

interface ListSetting {
  title: string
  /** The heading of the return instructions. A list without one doesn't show or copy them. */
  explanation?: string
  attachments?: 'editable' | 'viewOnly'
  offersUseType?: (part: PartRecord) => boolean
}

/** How the cards of the four lists differ. */
export const pendingLists: Record<PendingList, ListSetting> = {
  0: { title: '待收货' },
  1: {
    title: '待退返',
    explanation: '退返说明',
    attachments: 'editable',
    offersUseType: (part) => is(part.izCanExchange, 1),
  },
  2: {
    title: '待核销',
    explanation: '退返说明',
    attachments: 'editable',
    offersUseType: (part) => isPersonalStock(part) && is(part.isBack, 0),
  },
  3: { title: '历史备件', explanation: '退返说明：', attachments: 'viewOnly' },
}

export const copiedTextOf = (row: PartsIncidentRow, list: PendingList): string =>
  [
    row.incidentCode,
    row.partyaNo,
    row.visitAddress,
    pendingLists[list].explanation && row.partsReturnExplain,
  ].join('')

/** The number before a part line or a stock card: "01" to "09", then "10". */
export const lineNumber = (position: number): string => String(position).padStart(2, '0')

/** A failed-part tag; `tagLabels` names its fields. */
export type PartTagRecord = Record<keyof typeof tagLabels, string>

export const tagLabels = {
  fwdh: '服务单号：',
  fhr: '返还人：',
  scrq: '生成日期：',
  bjmc: '备件名称：',
  sn: 'S/N：',
  yctm: '原厂条码：',
  gzfl: '故障分类：',
  xxms: '详细描述：',
  fjjg: '复检结果：',
  fjr: '复检人：',
  fjrq: '复检日期：',
}

/** Copies of the ticked parts of all rows, in list order. */
export const chosenPartsOf = (rows: readonly PartsIncidentRow[]): ChosenPart[] =>
  rows.flatMap(({ incidentId, incidentCode, partsVoList }) =>
    listOf(partsVoList)
      .filter(({ izChecked }) => isOn(izChecked))
      .map((part) => ({ ...part, relationId: part.partsId, incidentId, incidentCode })),
  )

/** A batch holds either personal-stock parts or local ones. */
export function validateBatch(parts: readonly PartRecord[]) {
  if (!parts.length) return '请选择备件'
  const isMixed = parts.some(isPersonalStock) && !parts.every(isPersonalStock)
  return isMixed ? '不能同时选择新备件和旧备件' : undefined
}

/** Whether a part of another project than that of `row` is ticked. */
export const otherProjectTicked = (rows: readonly PartsIncidentRow[], row: PartsIncidentRow) =>
  chosenPartsOf(rows.filter(({ projectId }) => !is(projectId, row.projectId))).length > 0

export const partsIdsOf = (parts: OrEmpty<PartRecord[]>): string[] =>
  listOf(parts).map(({ partsId }) => partsId)

export const findPart = (rows: readonly PartsIncidentRow[], id: string) =>
  rows.flatMap(({ partsVoList }) => listOf(partsVoList)).find(({ partsId }) => is(partsId, id))
