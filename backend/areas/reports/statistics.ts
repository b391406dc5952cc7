/*
 * Answers the statistics requests: the chart tabs, the details behind one figure, and the progress
 * of one task row. Nothing is stored; each answer is summed from the ledger for a list of projects
 * and a span of days ending at or before the report day. Projects are bundled into subjects, and
 * the id of a subject is what the detail requests send back as dataId for findSubject to resolve.
 */
import type { Dayjs } from 'dayjs'
import * as api from '@/data/reports/endpoints'
import type { Measures } from '@/data/reports/records'
import { handleOpen, notFound } from '../../api'
import { allProjects, productLines } from '../dashboards/counts'
import { projects, type Project } from '../incident/process'
import { reportDay } from './daily'
import { ledgerOf, measuresOf, quarterOf, spanOf, spanText, type Span } from './ledger'

const { office, bank, hospital, network, stores } = projects

/** The scope of a chart section or a task row. */
interface Subject {
  /**
   * findSubject returns the first match, so an id has to be unique among product lines, projects
   * and task rows. This is why the rows made from product lines get the prefix csm.
   */
  id: string
  /**
   * May be empty, as in the last task tab; the progress details then use the leader as the title.
   */
  name: string
  leader: string
  projects: Project[]
}

/**
 * Turns a single project into a subject. The leader is that of the first product line whose list
 * holds this same project object, or empty if no line has it.
 */
const subjectOf = (project: Project): Subject => ({
  ...project,
  leader: productLines.find((line) => line.projects.includes(project))?.leader ?? '',
  projects: [project],
})

/**
 * The position plus one is the tab's type, and type 1 is treated as the tab of product lines, so
 * the order matters.
 */
const chartTabs: [caption: string, subjects: Subject[]][] = [
  ['智能服务', productLines],
  ['KTR战略', [bank, hospital].map(subjectOf)],
  ['远航&云帆', [office, stores].map(subjectOf)],
]

/** The rows of the sub-tabs KTR, CSM and BD. */
const taskSubjects: Subject[][] = [
  [bank, hospital, network, office].map(subjectOf),
  productLines.map((line) => ({ ...line, id: `csm${line.id}`, name: `${line.name}组` })),
  [
    { id: 'bd1', name: '', leader: '韩雪', projects: [office, bank, stores] },
    { id: 'bd2', name: '', leader: '陆晨', projects: [hospital, network] },
  ],
]

const units = { month: '月', week: '周' } as const
/**
 * Gives 本月 for 0, 上月 for 1 and 上2月 for 2 with the unit month.
 */
const labelOf = (unit: keyof typeof units, back: number) =>
  (['本', '上'][back] ?? `上${back}`) + units[unit]

function itemsOf(of: Project[], day: Dayjs) {
  const [months, weeks] = (['month', 'week'] as const).map((unit) => {
    // Runs from five periods ago to the current one, so the lists are oldest first.
    const periods = [5, 4, 3, 2, 1, 0].map((back) => ({
      idxName: labelOf(unit, back),
      figures: measuresOf(of, spanOf(day, unit, back)),
    }))
    // A count or amount of zero shows as a dash. The settlement difference is already text, so a
    // zero there stays 0.0%.
    const list = (field: keyof Measures) =>
      periods.map(({ idxName, figures }) => ({ idxName, idxVal: String(figures[field] || '-') }))
    return {
      openList: list('openCount'),
      closeList: list('closeCount'),
      costList: list('costUp'),
      rateList: list('settlementDifference'),
    }
  })
  // The opening and settlement items carry the same four lists and differ only in name.
  return [
    { itemName: '月度开关单', ...months! },
    { itemName: '周度开关单', ...weeks! },
    { itemName: '月度结费', ...months! },
    { itemName: '周度结费', ...weeks! },
  ]
}

/**
 * Months count from 0: August is 7, and 7 / 3 rounded down plus 1 gives Q3.
 */
const quarterName = (day: Dayjs) => `Q${Math.floor(day.month() / 3) + 1}`

/**
 * Both amounts run up to the report day, not to the end of the month or quarter.
 */
const receivablesOf = (of: Project[], day: Dayjs) => ({
  monthCompleteAmount: measuresOf(of, spanOf(day, 'month', 0)).costUp,
  quarterCompleteAmount: measuresOf(of, quarterOf(day)).costUp,
})

/**
 * Builds the figures of one task row. Targets and completed amounts are kept in units of 万 until
 * amount turns them into text.
 */
function taskFiguresOf({ projects: of }: Subject, day: Dayjs, isTeamTarget: boolean) {
  const [month, quarter] = [day.format('MM月'), quarterName(day)]
  const { monthCompleteAmount, quarterCompleteAmount } = receivablesOf(of, day)
  const opened = measuresOf(of, spanOf(day, 'month', 0)).openCount
  // The monthly target is 2.5万 per project, and the quarter's is three times that. With
  // isTeamTarget the number of all projects counts, so the rows of that tab share one target,
  // whatever projects they hold.
  const target = 2.5 * (isTeamTarget ? allProjects : of).length
  const [monthDone, quarterDone] = [monthCompleteAmount / 1e4, quarterCompleteAmount / 1e4]
  // A negative value means that the target was passed: 2.5 less 3.1 shows as 超目标0.60万.
  const amount = (value: number) => `${value < 0 ? '超目标' : ''}${Math.abs(value).toFixed(2)}万`
  // A span whose first and last day are the same covers just that day.
  const today = measuresOf(of, [day, day]).costUp
  // The keys hold the month and quarter and keep the order written here, which sort then numbers
  // from 1. For the completion rate, 6万 done against a monthly target of 2.5万 gives 600 / 2.5 / 3,
  // or 80.00%.
  return Object.entries({
    [day.format('MM/DD日完成')]: today ? `${today}元` : '-',
    日人均单量: `${(opened / day.date() / of.length).toFixed(2)}单`,
    [`${month}目标`]: amount(target),
    [`${month}累计完成`]: amount(monthDone),
    [`${month}差值`]: amount(target - monthDone),
    [`${quarter}目标`]: amount(target * 3),
    [`${quarter}累计完成`]: amount(quarterDone),
    [`${quarter}差值`]: amount(target * 3 - quarterDone),
    [`${quarter}完成率`]: `${((100 * quarterDone) / target / 3).toFixed(2)}%`,
    [`${month}开单量`]: `${opened}单`,
    [`${month}天数`]: String(day.date()),
    [`${month}人数`]: String(of.length),
  }).map(([idxName, idxVal], index) => ({ idxName, idxVal, sort: index + 1 }))
}

/**
 * Rows are sorted by the month's amount before they are numbered, since the ranking is just the
 * position. Equal amounts keep their listed order and still get different ranks.
 */
const taskItemsOf = (day: Dayjs) =>
  taskSubjects.map((subjects, tab) => ({
    taskList: subjects
      .map((subject) => ({ subject, done: receivablesOf(subject.projects, day) }))
      .sort((a, b) => b.done.monthCompleteAmount - a.done.monthCompleteAmount)
      .map(({ subject }, index) => ({
        dataId: subject.id,
        dataName: subject.name,
        directorName: subject.leader,
        monthRankingText: `第${index + 1}名`,
        isShow: 1,
        idxList: taskFiguresOf(subject, day, tab === 2),
      })),
  }))

/**
 * Fills either the product line's fields or the project's, and sets the others to null.
 */
const entryOf = ({ id, name, leader, projects: of }: Subject, isLine: boolean, day: Dayjs) => ({
  productLine: isLine ? id : null,
  productLineName: isLine ? name : null,
  projectId: isLine ? null : id,
  projectName: isLine ? null : name,
  projectCode: isLine ? null : `XM${id}`,
  productLineLeader: null,
  productLineLeaderName: leader,
  itemList: itemsOf(of, day),
})

function findSubject(id?: string): Subject {
  const subjects = [...productLines, ...allProjects.map(subjectOf), ...taskSubjects.flat()]
  return subjects.find((one) => one.id === id) ?? notFound('未找到统计对象')
}

/**
 * Keeps the ledger's order, with the highest amount first.
 */
const closedIn = (of: Project[], span: Span) => ledgerOf(of, span).filter(({ isBack }) => isBack)

export const statisticsRoutes = [
  // Every answer names all four tabs, and fills the one that is asked for.
  handleOpen(api.getProProductLineStatisticsInfosToWeChat, ({ fields }) => {
    const day = reportDay(fields.date)
    // The fourth tab has no subjects here because its rows come from taskSubjects.
    const tabs = [...chartTabs, ['任务情况', []] as const]
    return {
      data: tabs.map(([businessTypeName, subjects], index) => {
        const type = index + 1
        const block = { type, businessType: `B${type}`, businessTypeName, productLineList: null }
        // A statisticType that matches no tab leaves all of them unfilled.
        if (type !== Number(fields.statisticType)) return { ...block, itemList: null }
        if (type === 4) return { ...block, itemList: taskItemsOf(day) }
        return {
          ...block,
          productLineList: subjects.map((subject) => entryOf(subject, type === 1, day)),
          itemList: itemsOf(
            subjects.flatMap((subject) => subject.projects),
            day,
          ),
        }
      }),
    }
  }),

  handleOpen(api.productLineDetail(), ({ fields }) => {
    const { name, leader: director, projects: of } = findSubject(fields.dataId)
    // Any dateRange other than the number 2 means months. A searchDate that is missing or not a
    // number becomes 0, the current period.
    const [unit, back] = [
      fields.dateRange === 2 ? 'week' : 'month',
      Number(fields.searchDate) || 0,
    ] as const
    const span = spanOf(reportDay(fields.date), unit, back)
    // The orders are either all that were opened in the span or just the closed ones; they are
    // returned unless type is 1, which asks for the rows by project.
    const orders = fields.dataType === 1 ? ledgerOf(of, span) : closedIn(of, span)
    const rows = of.map((project) => ({
      projectId: project.id,
      projectName: project.name,
      director,
      ...measuresOf([project], span),
    }))
    return {
      baseInfo: { productLineName: name, projectName: name, director, ...measuresOf(of, span) },
      itemName: labelOf(unit, back),
      date: spanText(span),
      list: fields.type === 1 ? rows : orders,
    }
  }),

  handleOpen(api.getPersonalTasksCompletionProgressDetailsInfo, ({ fields }) => {
    const { name, leader, projects: of } = findSubject(fields.dataId)
    const day = reportDay(fields.date)
    // Type selects the span of the listed orders and of timeRange only. The amounts below cover
    // both the month and the quarter in either case.
    const span = fields.type === 1 ? quarterOf(day) : spanOf(day, 'month', 0)
    return {
      month: day.month() + 1,
      quarter: quarterName(day),
      timeRange: spanText(span),
      overview: {
        dataName: name || leader,
        directorName: name && leader,
        ...receivablesOf(of, day),
      },
      proList: of.map((project) => ({
        dataId: project.id,
        dataName: project.name,
        director: subjectOf(project).leader,
        ...receivablesOf([project], day),
      })),
      incList: closedIn(of, span),
    }
  }),
]
