/*
 * Binds each server call of the boards, the assignment and the statistics to the types of its
 * fields and its answer. `get`, `form` and `json` take those two types and the endpoint's name,
 * followed by marks such as `sign`, `userId` and `loading` where a call has them. The string is
 * what names the endpoint, so `getFilteredToDoCount` asks `getMyToDoCount`. Many answer types
 * derive from the tile tables of the neighbouring modules, so a field added to a tile changes the
 * typed answer too. The types bind the callers only; nothing here checks an answer at run time.
 */
import {
  form,
  get,
  json,
  loading,
  sign,
  userId,
  type Data,
  type NoFields,
  type PageFields,
  type Rows,
} from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type { MyToDoCounts } from '../incident/lists/homeCounts'
import type { AssignmentRecord, AssignmentSeed, EngineerRow, StationRow } from './assignment'
import type { BoardIncidentRow } from './boardRow'
import type { Counts, SubCountFilter } from './cells'
import type { CustomerTab } from './customerTiles'
import type { GrabOrderRecord, SnatchOrderStatistics } from './grabs'
import type { AbnormalIndicators, GeneralizeCounts, OtherCounts } from './indicators'
import type { CustomerProjectType } from './projects'
import type {
  CityFilter,
  FoundUser,
  NamedNode,
  OcReasonNode,
  ProjectRow,
  ProjectTypeTab,
  SysRegion,
} from './records'
import type { DictMap } from './toDo'
import type {
  ReasonRow,
  UnclosedFilter,
  UnclosedPropertyTab,
  UnclosedRegionRow,
  UnclosedScope,
} from './unclosed'

/**
 * The lists of orders of the city, national, area and customer boards share this row type, so one
 * set of functions such as `linesOf` and `statusOf` can serve them.
 */
type BoardRows = Rows<BoardIncidentRow>

// ---- The city board and the to-do list ----------------------------------------------------------

export const getTodayGeneralize = form<CityFilter, AbnormalIndicators>('getTodayGeneralize')
/** The home tab asks for the same counts by GET, without a filter. */
export const getFilteredToDoCount = form<CityFilter, MyToDoCounts>('getMyToDoCount')
/**
 * The keys come from `otherTiles`, so that table decides which counts a caller can read.
 */
export const getOtherCount = form<CityFilter, OtherCounts>('getOtherCount')

/**
 * These words are sent as `searchType` just as they stand. Translating or rewording one changes
 * the request, not only a label.
 */
export type PanelKind = 'jrgk' | '我的待办' | '其他'
export interface CityListFields extends Partial<CityFilter> {
  searchType: PanelKind
  /** The index of the tile. */
  searchValue: ServerCode
  screenNumType?: SubCountFilter
  search: string
}
/**
 * `PageFields` joins only here, so `CityListFields` alone describes a choice without a page.
 */
export const getIncList = form<PageFields & CityListFields, BoardRows>('getIncList', sign, userId)

export const getProjectList = get<{ projectName: string }, Data<ProjectRow[]>>('getProjectList')
export const getProvinceCity = get<NoFields, Data<NamedNode[]>>('getProvinceCity')

/**
 * Names an order together with the step it stands at. `getDictMap` and `appointmentAssign` take
 * the same three fields.
 */
export interface RowInHand {
  incidentId: string
  currentActivity: string
  /**
   * The type admits the text '1' and nothing else, so the number 1 does not compile.
   */
  operationType: '1'
}
/**
 * `partStateOf` reads the answer. Its `inc_borrow_status` may be an empty text in place of a map,
 * so test it before looking up a value.
 */
export const getDictMap = form<RowInHand, DictMap>('getDictMap')

// ---- The user's regions -------------------------------------------------------------------------

export const getSysRegionInfo = get<NoFields, Data<SysRegion[]>>('getSysRegionInfo')
/**
 * The capital in `IdName` belongs to the field's name in the request; aligning it with the other
 * fields would send a different key.
 */
export const queryUserList = get<{ IdName: string }, Rows<FoundUser>>('queryUserList')
/** An empty `backupUser` cancels the backup person. */
export const upBackupUser = get<{ backupUser: string; id: string }>('upBackupUser', loading)
export const upResponsibleUserMobile = get<{ responsibleUserMobile: string; id: string }>(
  'upResponsibleUserMobile',
)

// ---- Follow-up and assignment -------------------------------------------------------------------

export const getOcReason = get<NoFields, Data<OcReasonNode[]>>('getOcReason')
/**
 * `supCount` is a `ServerCode`, so turn it into a number before reckoning with it.
 */
export const ocIncidentSave = form<
  { incidentId: string; context: string; reason: string; supervisorDate: string },
  Data<{ supCount: ServerCode }>
>('ocIncidentSave')

/**
 * Begins an assignment. The seed goes into `validateAssignment` and `assignmentRecordOf` together
 * with the filled form, and `assignIncTask` sends an `AssignmentRecord`.
 */
export const appointmentAssign = form<RowInHand, AssignmentSeed>('appointmentAssign')

/**
 * Each filter is required by the type, so a caller that does not narrow the list still has to pass
 * a value for it.
 */
export const getCoordinateSelectionStation = form<
  PageFields & {
    serviceType: ServerCode
    areaId: string
    /**
     * A flag as text, while the flags of `searchEngineer` are numbers; values cannot be handed
     * from one request to the other unchanged.
     */
    isSpServiceStation: '0' | '1'
    serviceStationName: string
    projectId: string
  },
  Rows<StationRow>
>('getCoordinateSelectionStation', sign, userId)

export const searchEngineer = form<
  PageFields & {
    /**
     * `isFree`, `isSp`, `isOpenSslOrder` and `isAccurateSearch` are typed as plain numbers, so the
     * compiler does not catch a value out of range.
     */
    isFree: number
    isSp: number
    isOpenSslOrder: number
    engineer: string
    stationId: string
    isAccurateSearch: number
  },
  Rows<EngineerRow>
>('searchEngineer', sign, userId)

/** The answer names the order number either `incidentCode` or `incidentCod`. */
export const assignIncTask = form<
  AssignmentRecord,
  { incident?: { incidentCode?: string; incidentCod?: string } }
>('assignIncTask', sign, userId, loading)

// ---- The national board and the area board ------------------------------------------------------

/** 0: all types. */
interface OfProjectType {
  projectType: ServerCode
}

export const getProjectTypeList = form<NoFields, Data<ProjectTypeTab[]>>(
  'getProjectTypeList',
  sign,
  userId,
)
/**
 * These counts come inside `Data`, while the indicator calls, such as `getTodayGeneralize`, type
 * the counts as the answer itself. Callers therefore unwrap the two differently.
 */
export const getGeneralize = get<OfProjectType, Data<GeneralizeCounts>>('getGeneralize')
/** One row for each supervisor's regions, and one for the regions without a supervisor. */
export const getSysStadholderRegion = get<OfProjectType, Data<SysRegion[]>>(
  'getSysStadholderRegion',
)
/** The regions that a supervisor holds. */
export const getSysRegion = get<{ stadholder: string }, Data<SysRegion[]>>('getSysRegion')

/** The area board sends `regionId`, the national board `stadholder` and `projectType`. */
export const getTodayGeneralizeForResponsibleUser = get<
  { responsibleUser: string; regionId?: string; stadholder?: string } & Partial<OfProjectType>,
  AbnormalIndicators
>('getTodayGeneralizeForResponsibleUser')

export interface BoardListFields extends Partial<OfProjectType> {
  /** "all", a `stadholder`, "other" for the regions without one, or the id of a region. */
  screenUser: string
  /**
   * Gives `screenVal` its meaning: index 0 is `xtwjsjd` among the indicators but `jrxd` among
   * `statusTiles`.
   */
  screenType: 'jrgk' | 'generalize'
  /** The index of the tile. */
  screenVal: number
  screenNumType?: SubCountFilter
  search: string
}
export const getIncListForBoard = form<PageFields & BoardListFields, BoardRows>(
  'getIncListForBoard',
  sign,
  userId,
)

// ---- The customer boards ------------------------------------------------------------------------

interface OfProject {
  /**
   * Always text here, whereas `OfProjectType` takes a server code. `projectId` is singular, so a
   * `ProjectFilter`, which has `projectIds`, cannot be passed as it is.
   */
  projectType: string
  projectId: string
}

/**
 * `projectTreeOf` takes these types and builds the picker's tree; a type may come without a list
 * of children.
 */
export const getCusKanbanProjectList = form<NoFields, Data<CustomerProjectType[]>>(
  'getCusKanbanProjectList',
)
/**
 * `tabidx` is a word such as 'todayVisit', not a number. The same word begins the tab's count
 * fields, as in `todayVisit6Count`.
 */
export const getCusKanbanStatisticsVoByProjectId = form<
  OfProject & { tabidx: CustomerTab },
  Data<Counts>
>('getCusKanbanStatisticsVoByProjectId')
/** `kanbanType`: the field name of the tile. */
export const cuswgdList = json<
  PageFields & OfProject & { kanbanType: string; incCode: string },
  BoardRows
>('cuswgdList')

/**
 * Answers both groups of counts for a filter. `queryUnCloseIncAppointCount` repeats only the
 * second group, narrowed to one `incScope`.
 */
export const queryUnCloseIncStatistics = form<
  UnclosedFilter,
  { unClosedIncCount: Counts; appointDetailCount: Counts }
>('queryUnCloseIncStatistics')
export const queryUnCloseIncAppointCount = form<
  UnclosedFilter & { incScope: string },
  { appointDetailCount: Counts }
>('queryUnCloseIncAppointCount')
/**
 * A row's `reasonId` and the field of a column make up the scope of the list below: reason 5 and
 * `dayOf3to7` give "5_dayOf3to7".
 */
export const queryUnCloseIncSupervisorStatistics = form<
  UnclosedFilter & UnclosedScope,
  { supervisorVoList: ReasonRow[] }
>('queryUnCloseIncSupervisorStatistics')
/** `incSupervisorScope` names a cell of the reason table, as in "5_dayOf3to7". */
export const queryUnClosedIncList = json<
  PageFields & UnclosedFilter & UnclosedScope & { incSupervisorScope: string; incCode: string },
  BoardRows
>('queryUnClosedIncList')

// ---- Statistics ---------------------------------------------------------------------------------

export const getPropertyCount = form<NoFields, Data<UnclosedPropertyTab[]>>(
  'getPropertyCount',
  sign,
  userId,
)
export const getRegionalCount = form<{ property: ServerCode }, Data<UnclosedRegionRow[]>>(
  'getRegionalCount',
  sign,
  userId,
)

/**
 * Takes a bare page number. `dayLinesOf` names days by their position, so count it over the whole
 * list; counted per page, the first rows of each page would read 今日, 昨日 and 前日.
 */
export const snatchOrdersStatistics = form<{ page: number }, Data<SnatchOrderStatistics[]>>(
  'snatchOrdersStatistics',
  sign,
  userId,
)
/**
 * `type` is the index of a tile in `grabTiles`, not a `grabState`: 1 means offered here but
 * running there, and running is 4 here.
 */
export const snatchOrdersStatisticsDetail = form<
  { type: ServerCode; date: string },
  Data<GrabOrderRecord[]>
>('snatchOrdersStatisticsDetail', sign, userId)
