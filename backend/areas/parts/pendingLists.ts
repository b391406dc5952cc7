/*
 * Builds the lists of orders with parts at a given stage, and the tags and attachments that go
 * with those orders. A list request goes through `ordersIn`, which groups the matching lines by
 * order, then through paging, and `rowOf` shapes the rows of that page. Nothing is stored per
 * list: the stage is computed from the line at each request, so a step taken on a line moves it to
 * another list by itself.
 */
import * as api from '@/data/parts/endpoints'
import type { PartTagRecord, PendingList } from '@/data/parts/pendingLists'
import type { PartRecord, PartsIncidentRow } from '@/data/parts/records'
import { dateText } from '@/core/values/dates'
import { splitIds } from '../../../src/core/values'
import { handle, page, Refusal, type AsText, type Call, type Sent } from '../../api'
import { sysFileOf } from '../files/files'
import type { Incident } from '../incident/records'
import { partsRulesOf } from './catalogue'
import { deliveryIdOf, ordersOf, ownOrderOf, stageOf, stateNameOf, type PartLine } from './lines'

type Filter = AsText<api.PendingFilter>

/**
 * Pairs each endpoint with the `stageOf` value that its list shows.
 */
const lists = [
  [api.getIncForDshPartsList, 0],
  [api.getIncForDtfPartsList, 1],
  [api.getIncForDhxPartsList, 2],
  [api.getIncForLsbjPartsList, 3],
] as const

/** The four lists of the parts tab, and the attachments and tags of their orders. */
export const pendingListRoutes = [
  ...lists.map(([endpoint, stage]) =>
    handle(endpoint, (call) => {
      // Paging counts orders, not lines: two orders with three lines each give a total of 2.
      const { total, rows } = page(call, ordersIn(call, stage))
      return { total, rows: rows.map(({ incident, lines }) => rowOf(call, incident, lines)) }
    }),
  ),

  handle(api.updateIncPartReturnFile, (call) => {
    const { id } = ownOrderOf(call, call.fields.incidentId)
    // The files are looked up before anything is stored. The new list replaces the order's
    // previous one instead of adding to it.
    const files = splitIds(call.fields.partsReturnFile).map((file) => call.world.files.find(file))
    call.world.parts.returnFiles.set(id, files)
  }),

  handle(api.getGqd, (call) => page(call, tagsOf(call))),
  handle(api.getZxdFileId, (call) => printTags(call, '装箱单')),
  handle(api.getGqdFileId, (call) => printTags(call, '挂签单')),
]

/**
 * Keeps just the lines at this stage and drops orders that have none left. An order with one line
 * at stage 0 and two at stage 1 therefore appears in both lists, with one and two lines.
 */
function ordersIn(call: Call<Filter>, stage: PendingList) {
  const { incidentId } = call.fields
  return ordersOf(call)
    .filter(({ id }) => !incidentId || id === incidentId)
    .map((incident) => ({
      incident,
      lines: incident.partLines.filter(
        (line) => stageOf(line) === stage && fits(call.fields, incident, line),
      ),
    }))
    .filter(({ lines }) => lines.length)
}

function fits(filter: Filter, { code, partyaNo }: Incident, line: PartLine): boolean {
  // Both flags prepare a batch action on shipping or receipt, and `steps.ts` offers neither for
  // station parts (kind 1).
  const isBatch = filter.showNoShippingInfo || filter.showCanReceiveInfo
  if (isBatch && line.kind === 1) return false
  // Leaves the lines of kinds 2 and 3 without a delivery, the same kinds for which
  // `editShippingInfoBatch` accepts shipping details.
  if (filter.showNoShippingInfo && (line.delivery || line.kind === 4)) return false
  if (filter.showCanReceiveInfo && line.received) return false
  if (filter.showCanExchangeBatch && !line.use) return false
  const texts = [code, partyaNo, line.material.code, line.material.name, line.barcode]
  // One matching text is enough, and an empty search text is contained in any string, so it
  // filters nothing out.
  return texts.some((text) => text.includes(filter.searchText))
}

/**
 * Lines marked with use type 1 are the ones that get a tag. Unmarked lines and the other use types
 * are left out.
 */
const exchangedLinesOf = ({ partLines }: Incident) => partLines.filter(({ use }) => use?.type === 1)

function rowOf(call: Call, incident: Incident, lines: PartLine[]): Sent<PartsIncidentRow> {
  const { project } = incident
  // The project's rules decide whether tags are needed. That flag looks at the order's full set of
  // lines, not just those in `lines`, so it can be 1 on a list where no shown part is tagged.
  const rules = partsRulesOf(project)
  return {
    incidentId: incident.id,
    incidentCode: incident.code,
    partyaNo: incident.partyaNo || null,
    projectId: project.id,
    projectName: project.name,
    visitAddress: incident.customer.address,
    currentPerson: incident.handler,
    partsReturnExplain: rules.returnNote ?? null,
    // Also set for personal-stock parts: this flag shows the only button that signs for them.
    izContainsLocalPart: lines.some(({ kind }) => kind !== 1),
    izContainsNewPart: lines.some(({ kind }) => kind === 4),
    isNeedGqddy: rules.tagsFailedParts && exchangedLinesOf(incident).length ? 1 : 0,
    sysFileList:
      call.world.parts.returnFiles.get(incident.id)?.map((file) => sysFileOf(file, call)) ?? null,
    partsVoList: lines.map((line) => partRecordOf(incident, line)),
  }
}

/**
 * Several fields tell "unknown" apart from "no". `qualitystate` is null while the quality is
 * unmarked, 0 for a good part and 1 for a DOA part, whereas `isShDoa` is 1 for DOA and null in
 * both other cases. Empty barcodes are sent as null.
 */
const partRecordOf = ({ project }: Incident, line: PartLine): Sent<PartRecord> => ({
  partsId: line.id,
  // No endpoint accepts this id: as `relationId` the app sends the row's `partsId`.
  relationId: `listed-${line.id}`,
  deliveryDetailId: deliveryIdOf(line),
  partsName: line.material.name,
  partsCode: line.material.code,
  partsState: stateNameOf(line),
  markFlag: line.kind,
  isBarcode: Number(line.material.isBarcode),
  partsBarCode: line.barcode || null,
  receiveBarcode: line.shippedBarcode || null,
  returnBarcode: line.use?.returnBarcode ?? null,
  partsSystemId: line.material.id,
  partsBaseId: line.material.id,
  projectId: project.id,
  isOpenPartsSn: partsRulesOf(project).requiresBarcode ? 1 : 0,
  exchangeUseType: line.use?.type ?? null,
  izCanExchange: line.kind === 1 ? 0 : 1,
  isShDoa: line.doa ? 1 : null,
  isBack: line.back ? 1 : 0,
  qualitystate: line.doa === undefined ? null : Number(line.doa),
})

/**
 * Used for the tag list and for both printed documents, so the three show the same parts. `sn` is
 * the barcode of the part that goes back, and `yctm` that of the line's own part.
 */
function tagsOf(call: Call<{ incidentId: string }>): PartTagRecord[] {
  const incident = ownOrderOf(call, call.fields.incidentId)
  return exchangedLinesOf(incident).map(({ material, use, barcode }) => ({
    fwdh: incident.code,
    fhr: call.user.name,
    scrq: dateText(),
    bjmc: material.name,
    sn: use?.returnBarcode ?? '',
    yctm: barcode,
    gzfl: '硬件故障',
    xxms: use?.desc ?? '',
    fjjg: '待复检',
    fjr: '',
    fjrq: '',
  }))
}

/**
 * Puts one text line per tagged part into a new document and returns the document's id in `msg`.
 * An order without such parts is refused, so no empty document is created.
 */
function printTags(call: Call<{ incidentId: string }>, title: string) {
  const lines = tagsOf(call).map(({ fwdh, bjmc, sn }) => `${fwdh} ${bjmc} ${sn}`)
  if (!lines.length) throw new Refusal('该工单没有待退返的故障件')
  return { msg: call.world.files.addDocument(title, ...lines).id }
}
