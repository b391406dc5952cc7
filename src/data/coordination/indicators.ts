/*
 * Holds the tables of count tiles for the city, national and area boards, and derives from them
 * the selections, the answer types and the national sums. A tile joins the `field` under which its
 * count arrives with the `index` that a list request sends. A count is thus added or renamed in
 * its table, and the types follow. The order of a selection is free, but an entry of `indicators`
 * must stand at the position equal to its index.
 */
import { indexedTile, sumCounts, type Counts, type IndexedCell } from './cells'

/**
 * The type parameter keeps the field as a literal. Were it a plain `string`, `IndicatorField`
 * would accept any name.
 */
const indicator = <Field extends string>(
  index: number,
  field: Field,
  subject: string,
  title: string,
  split = true,
): IndexedCell<Field> => ({ index, field, label: [subject, title], title, split })

/** The abnormal indicators. The index names an indicator in every list request. */
const indicators = [
  indicator(0, 'xtwjsjd', '协调', '未及时接单'),
  indicator(1, 'xtwjsyy', '协调', '未及时联系'),
  indicator(2, 'gcswjsjd', '工程师', '未及时接单'),
  indicator(3, 'gcswjssm', '工程师', '未及时上门'),
  indicator(4, 'gcsztsjgc', '工程师', '未及时到达'),
  indicator(5, 'gcsjfsjgj', '工程师', '未及时完成'),
  indicator(6, 'gcscrsmwjsqr', '次日上门', '未及时确认'),
  indicator(7, 'todayNewOrder', '今日', '新开单', false),
  indicator(8, 'orderDay30', '工单30天', '长尾单', false),
  indicator(9, 'partsWjssq', '备件', '未及时申请'),
  indicator(10, 'partsWjssm', '备件到达', '未及时上门'),
  indicator(11, 'partsWjstf', '备件', '未及时退返', false),
] as const

export type IndicatorField = (typeof indicators)[number]['field']
/**
 * Each indicator brings three keys: `xtwjsjd` comes with `xtwjsjd0` and `xtwjsjd1`.
 */
export type AbnormalIndicators = Counts<IndicatorField | `${IndicatorField}${0 | 1}`>

/**
 * Looks up by array position and keeps the order of the arguments. An unknown position such as 12
 * adds nothing and raises no error.
 */
const pick = (...indexes: number[]): IndexedCell<IndicatorField>[] =>
  indexes.flatMap((index) => indicators[index] ?? [])

/**
 * Leaves out 7, the new orders of today.
 */
export const cityIndicators = pick(0, 1, 2, 3, 4, 5, 6, 8, 9, 10, 11)
/**
 * `sumIndicators` goes by this list too, so an index added here is also summed; 7 to 11 are not.
 */
export const nationalIndicators = pick(2, 3, 4, 5, 0, 1, 6)
/** A region's card on the national board. */
export const regionIndicators = [...nationalIndicators, ...pick(7)]
/** A region's card on the area board, which shows no sub-counts. */
export const areaIndicators = regionIndicators.map((cell) => ({
  ...cell,
  split: false,
  label: cell.index === 6 ? ['协调', cell.title] : cell.label,
}))

/** The national figures: the indicators and their sub-counts, summed over the regions. */
export const sumIndicators = (regions: readonly AbnormalIndicators[]): AbnormalIndicators =>
  sumCounts(
    nationalIndicators.flatMap(({ field }) => [field, `${field}0`, `${field}1`] as const),
    regions,
  )

/** The city board's panel "其他". */
export const otherTiles = [
  indexedTile(0, '待工程师接单', 'dgcsjdCount'),
  indexedTile(1, '甲方确认中', 'jfqrzCount'),
  indexedTile(2, '今日上门单', 'jrsmdCount'),
  indexedTile(3, '明日上门单', 'mrsmdCount'),
  indexedTile(4, '备件', 'bjCount'),
  indexedTile(5, '处理中', 'clzCount'),
  indexedTile(7, '其他角色处理', 'qtjsclCount'),
]
/**
 * The index 6 is not used in this table, so take a tile's index from the tile and not from its
 * position.
 */
export type OtherField = (typeof otherTiles)[number]['field']
export type OtherCounts = Counts<OtherField>

/** The national board's card "工单状态监控". */
export const statusTiles = [
  indexedTile(1, '今日上门', 'jrsm'),
  indexedTile(2, '明日上门', 'mrsm'),
  indexedTile(3, '协调待接单', 'xtdjd'),
  indexedTile(4, '已接单待联系', 'yjddlx'),
  indexedTile(5, '已预约待分配', 'yyydfp'),
  indexedTile(6, '工程师待接单', 'gcsdjd'),
  indexedTile(9, '联系失败', 'lxsb'),
  indexedTile(0, '今日新开单', 'jrxd'),
  indexedTile(7, '今日已关单', 'jrygd'),
  indexedTile(8, '今日已撤单', 'jrycd'),
  indexedTile(10, '未关单', 'wgd'),
  indexedTile(11, '7-15天长尾单', 'sevenCwd'),
  indexedTile(12, '15-30天长尾单', 'fifteenCwd'),
  { ...indexedTile(13, '30天以上长尾单', 'thirtyCwd'), label: ['30天以上', '长尾单'] },
]
/**
 * The last tile replaces only its label, so its field still counts here. Position and index differ
 * in this table: `jrxd` stands eighth and has index 0.
 */
export type StatusField = (typeof statusTiles)[number]['field']
export type GeneralizeCounts = Counts<StatusField>
