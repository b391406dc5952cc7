/*
 * Builds the starting teams, boards, columns, tasks and assigned tasks of a world. The records
 * refer to one another by literal ids, so an id changed in one list has to be changed in the
 * others. Dates are day offsets handed to `timeTextIn`, not fixed days. Pictures are added to
 * `world.files` along the way, so that store must exist before `createTasks` runs.
 */
import { wkStatus } from '../../../src/data/tasks/endpoints'
import { timeTextIn } from '../../time'
import type { World } from '../../world'
import { personOf } from '../incident/people'
import type { AssignedTask, Board, Column, SubTask, Task, TaskWorld, Team } from './records'

const at = (days: number, time = '18:00') => timeTextIn(days, time)

/**
 * A function, like the lists below, so that each call builds new objects. The routes change teams
 * and boards in place, and a shared constant would carry those changes into the next world.
 */
const teams = (): Team[] => [
  {
    id: '1',
    teamName: '城东服务站',
    teamType: '1',
    createUser: 'engineer',
    members: ['engineer', 'coordinator', 'zhaolei', 'sunqian'],
  },
  {
    id: '2',
    teamName: '启明搬迁项目组',
    teamType: '2',
    createUser: 'supervisor',
    members: ['supervisor', 'engineer', 'zhoubin', 'liumin'],
  },
]

/**
 * For "engineer" these cover the groups of `groupOf`: 11 is personal, 12 and 13 belong to their
 * teams, and 14 is someone else's board on which they have a task.
 */
const boards = (): Board[] => [
  { id: '11', name: '我的待办', createUser: 'engineer', teamId: '' },
  { id: '12', name: '季度巡检', createUser: 'engineer', teamId: '1' },
  { id: '13', name: '机房搬迁', createUser: 'supervisor', teamId: '2' },
  { id: '14', name: '服务质量改进', createUser: 'supervisor', teamId: '' },
]

/**
 * `sort` starts at 1 within each board. Board 13 has no column, which gives the case of an empty
 * column list.
 */
const columns = (): Column[] => [
  { id: '21', boardId: '11', name: '本周', sort: 1, createUser: 'engineer' },
  { id: '22', boardId: '12', name: '待巡检', sort: 1, createUser: 'engineer' },
  { id: '23', boardId: '12', name: '进行中', sort: 2, createUser: 'engineer' },
  { id: '24', boardId: '12', name: '待回访', sort: 3, createUser: 'coordinator' },
  { id: '25', boardId: '14', name: '改进项', sort: 1, createUser: 'supervisor' },
]

/**
 * Twelve names, which become twelve tasks in column 22, with ids 110 to 121.
 */
const branches = '湖东 湖西 观前 狮山 木渎 相城 吴江 甪直 斜塘 唯亭 胜浦 娄葑'.split(' ')

function boardTasks(world: World): Task[] {
  // Someone `personOf` doesn't find gets an empty name instead of stopping the seeding.
  const nameOf = (username: string) => personOf({ world }, username)?.name ?? ''
  // Usernames and names are joined in the same order, so the entries of the two lists correspond.
  // With no `synergy` both are "".
  const work = (id: number, days: number, responsible: string, ...synergy: string[]) => ({
    id: String(id),
    planFinishTime: at(days),
    responsiblePerson: responsible,
    responsiblePersonName: nameOf(responsible),
    synergyPerson: synergy.join(','),
    synergyPersonName: synergy.map(nameOf).join(','),
    progress: 0,
    fileIds: [],
    messages: [],
  })
  const message = (author: string, days: number, time: string, content: string) => ({
    messagePerson: author,
    messagePersonName: nameOf(author),
    createDate: at(days, time),
    content,
  })
  // `progress` must come after the spread, which would otherwise set it back to 0.
  const subTask = (id: number, name: string, progress: number, content = ''): SubTask => ({
    ...work(id, 2, 'engineer'),
    name,
    progress,
    content,
  })
  // The type of `given` demands the fields that `work` supplies and leaves the rest optional.
  const task = (
    taskType: string,
    title: string,
    description: string,
    given: Partial<Task> & Omit<SubTask, 'name' | 'content'>,
  ): Task => {
    // Board and reporter follow from the column: "23" belongs to board 12 and was created by
    // "engineer", so its tasks get both. This keeps a task's board and column in agreement. The
    // `!` means that a `taskType` missing from `columns` throws on the next use.
    const column = columns().find(({ id }) => id === taskType)!
    return {
      expansionId: column.boardId,
      taskType,
      title,
      description,
      planStartTime: at(-10, '09:00'),
      reportPerson: column.createUser,
      archived: false,
      subTasks: [],
      ...given,
    }
  }

  // Tasks are listed in this order, and ones added later go in front. Messages have to be written
  // newest first, as in task 102, where the one from day -1 precedes the one from day -2.
  return [
    task('21', '整理随车工具和备件', '核对工具清单，补齐网线和硒鼓。', {
      ...work(101, 1, 'engineer'),
      progress: 60,
    }),
    task('23', '启明数据中心巡检', '检查 12 台服务器和 UPS，拍照留档，出具巡检报告。', {
      ...work(102, 3, 'engineer', 'zhaolei', 'sunqian'),
      progress: 35.5,
      fileIds: [world.files.addPicture('机柜全景').id],
      subTasks: [
        subTask(201, '检查硬盘和阵列状态', 100, '导出阵列卡日志。'),
        subTask(202, 'UPS 放电测试', 20),
        subTask(203, '编写巡检报告', 0),
      ],
      messages: [
        message('zhaolei', -1, '16:40', '3 号柜有一块硬盘告警，备件已申请。'),
        message('coordinator', -2, '09:15', '进机房要提前一天报备，请带上身份证。'),
      ],
    }),
    task('23', '市图书馆自助机巡检', '清洁扫描头，更新借还程序。', {
      ...work(103, 5, 'zhaolei', 'engineer'),
      progress: 70,
    }),
    task('23', '上季度巡检报告汇总', '汇总各网点的巡检结果，交服务主管。', {
      ...work(104, -6, 'sunqian', 'engineer'),
      progress: 100,
      archived: true,
      fileIds: [world.files.addPicture('客户签收单', 'receipt').id],
      subTasks: [subTask(204, '收集各网点签收单', 100, '共 12 份。')],
      messages: [message('sunqian', -6, '17:20', '报告已提交。')],
    }),
    task('25', '复盘上月超时工单', '逐单说明超时原因，并提出改进办法。', {
      ...work(105, 7, 'supervisor', 'engineer'),
      progress: 10,
    }),
    ...branches.map((branch, index) =>
      task(
        '22',
        `${branch}网点打印机巡检`,
        '清洁纸路，检查耗材余量。',
        work(110 + index, 8 + index, index % 2 ? 'sunqian' : 'zhaolei'),
      ),
    ),
  ]
}

/**
 * Everything here goes to "engineer". The creation day is three days before the deadline or before
 * today, whichever is earlier: a deadline in 2 days gives -3, one at -20 gives -23. So a task is
 * never created after its own deadline.
 */
function assignedTasks({ files }: World): AssignedTask[] {
  const task = (
    id: number,
    subject: string,
    content: string,
    days: number,
    given: Partial<AssignedTask> = {},
  ): AssignedTask => ({
    id: String(id),
    taskId: String(id + 100),
    receiver: 'engineer',
    senderName: '何国强',
    subject,
    content,
    createDate: at(Math.min(days, 0) - 3, '09:30'),
    deadlineTime: at(days),
    exampleIds: [],
    status: wkStatus.open,
    replyContent: '',
    replyFileIds: [],
    ...given,
  })
  // Adds a new picture on each call, so no two replies share a file.
  const reply = (status: number, replyContent: string) => ({
    status,
    replyContent,
    replyFileIds: [files.addPicture('回执', 'receipt').id],
  })

  // Between them these show a task that is open, overdue, replied to, withdrawn and archived.
  // `reply` sets the status as well as the answer.
  return [
    task(301, '上传工装照片', '请按示例拍摄穿工装、戴工牌的正面照，用于更新电子工牌。', 2, {
      exampleIds: [files.addPicture('工装示例', 'portrait').id],
    }),
    task(302, '备件库存盘点', '盘点个人名下的备件，拍照并写明差异。', -1, { senderName: '林晓燕' }),
    task(
      303,
      '签署安全作业承诺书',
      '打印承诺书，签字后拍照上传。',
      -2,
      reply(wkStatus.replied, '已签字，原件交服务站。'),
    ),
    task(304, '节假日值班报名', '请回复可以值班的日期。', 4, { withdrawn: true }),
    task(
      305,
      '工具校准登记',
      '登记万用表的校准日期。',
      -20,
      reply(wkStatus.archived, '已校准，有效期一年。'),
    ),
  ]
}

/**
 * `lastId` starts above every id used in the seed data, so `newId` can't hand out one that is
 * taken.
 */
export const createTasks = (world: World): TaskWorld => ({
  teams: teams(),
  boards: boards(),
  columns: columns(),
  tasks: boardTasks(world),
  assigned: assignedTasks(world),
  lastId: 1000,
})
