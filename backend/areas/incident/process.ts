import type { ActivityField, DictionaryEntry } from '../../../src/data/incident/step/activityForm'
import type { FaultNode, Reason } from '../../../src/data/incident/order/incidentDetail'
import { numbered } from '../dictionaries'

/** A step of a process, as an administrator defines it. */
export interface Step {
  id: string
  name: string
  /** The state of an order in this step. */
  state: string
  /** What the main button does: 1 accept, 2 next step, 3 assign, 4 close. */
  button: { type: 1 | 2 | 3 | 4; name: string }
  /** The button types of the "more" menu. */
  more: number[]
  /** The name of the button that goes on without the form. */
  skip?: string
  fields?: ActivityField[]
  visit?: boolean
  /** The step's form sets the time of the visit. */
  appoints?: boolean
  clockIn?: boolean
  signature?: boolean
  classifies?: boolean
  canHangUp?: boolean
  tips?: string
  warning?: string
  /** What the engineer has to do, and whether it must be confirmed. */
  sop?: { text: string; confirm: boolean }[]
  /** Who gets an order that is assigned: somebody of a group, an approver, or the region's head. */
  receiver?: 'group' | 'approver' | 'regionHead'
  /** The rating that the step asks for: 1 of the free agent, 2 by the coordinator. */
  evaluation?: 1 | 2
}

export interface Process {
  id: string
  name: string
  steps: Step[]
}

/** A customer's contract, with what the app offers on its orders. */
export interface Project {
  id: string
  name: string
  type: 'maintenance' | 'engineering'
  process: Process
  requiresGps?: boolean
  verifiesParts?: boolean
  workCard?: boolean
  /** Runs under the new regional coordination. */
  coordinated?: boolean
  scope: string
  /** The notice about the customer's confidential devices, as HTML. */
  secrecy?: string
}

const field = (
  activityFieldType: string,
  activityFieldName: string,
  rest: Partial<ActivityField> = {},
): ActivityField => ({ activityFieldName, activityFieldType, activityFieldRequired: '0', ...rest })

const required = { activityFieldRequired: '1' }

// ---- Steps -----------------------------------------------------------------------------------

const accept: Omit<Step, 'id'> = {
  name: '接单',
  state: '待接单',
  button: { type: 1, name: '接单' },
  more: [1, 2, 6, 7],
  tips: '<p>请在 <b>30 分钟</b>内接单；不能接单时请及时拒单并说明原因。</p>',
}

const appoint: Omit<Step, 'id'> = {
  name: '预约客户',
  state: '待预约',
  button: { type: 2, name: '下一步' },
  more: [2, 3, 7],
  appoints: true,
  tips: '<p>联系客户时请确认：故障现象、设备型号、是否需要入场证明。</p>',
  fields: [
    field('remarks', '沟通记录', {
      ...required,
      definde: '<p>写明客户描述的<b>故障现象</b>和现场要求。</p>',
    }),
    field('text', '现场联系人'),
    field('number', '故障设备数量', required),
    field('date', '上门日期', required),
    field('select', '上门时段', required),
  ],
}

const depart: Omit<Step, 'id'> = {
  name: '上门出发',
  state: '待上门',
  button: { type: 2, name: '上门出发' },
  more: [3, 5, 6, 7],
  canHangUp: true,
  tips: '<p>出发前请检查工具包、备件和工牌。</p>',
}

const arrive: Omit<Step, 'id'> = {
  name: '到达现场',
  state: '待到达',
  button: { type: 2, name: '到达现场' },
  more: [3, 5, 7],
  visit: true,
  clockIn: true,
}

const repair: Omit<Step, 'id'> = {
  name: '现场处理',
  state: '服务中',
  button: { type: 2, name: '离开现场' },
  more: [3, 5, 6, 7, 8, 9],
  canHangUp: true,
  signature: true,
  classifies: true,
  tips: '<p>更换下来的旧件请当天登记，并在 3 天内退返。</p>',
  sop: [
    { text: '操作前与客户确认数据已备份', confirm: true },
    { text: '断电并佩戴防静电手环', confirm: true },
    { text: '完成后请客户试用设备', confirm: false },
  ],
  fields: [
    field('attachment', '现场照片', {
      ...required,
      definde: '<p>至少一张：设备铭牌、故障部位、修复后的状态。</p>',
    }),
    field('text', '设备序列号', { activityFieldSignType: '1', activityFieldLength: 4 }),
    field('time', '开始处理时间', { ...required, activityFieldSignType: 1 }),
    field('time', '故障恢复时间'),
    field('remarks', '处理说明', required),
  ],
}

const close: Omit<Step, 'id'> = {
  name: '关单',
  state: '待关单',
  button: { type: 4, name: '关单' },
  more: [3, 7, 8, 11],
}

const rateFreeAgent: Omit<Step, 'id'> = {
  name: '自由人评价',
  state: '待评价',
  button: { type: 2, name: '下一步' },
  more: [7],
  evaluation: 1,
}

const rateAndClose: Omit<Step, 'id'> = { ...close, name: '协调评价', more: [7], evaluation: 2 }

const patrol: Omit<Step, 'id'> = {
  name: '巡检',
  state: '服务中',
  button: { type: 2, name: '完成巡检' },
  more: [3, 6, 7],
  skip: '跳过表单',
  canHangUp: true,
  warning: '提交后巡检记录不能再修改，是否继续?',
  fields: [
    field('number', '巡检设备数量', required),
    field('select', '巡检结论', required),
    field('attachment', '机房照片', { activityFieldValue: '' }),
    field('remarks', '发现的问题'),
  ],
}

const assign = (name: string, receiver: Step['receiver']): Omit<Step, 'id'> => ({
  name,
  state: '待分派',
  button: { type: 3, name: '分派' },
  more: [2, 7],
  receiver,
})

const processOf = (id: string, name: string, ...steps: Omit<Step, 'id'>[]): Process => ({
  id,
  name,
  steps: steps.map((step, index) => ({ ...step, id: `${id}-${index + 1}` })),
})

export const processes = {
  repair: processOf('bx', '报修流程', accept, appoint, depart, arrive, repair, close),
  /** A free agent has grabbed the order, and the work is rated before it is closed. */
  freeAgent: processOf('zy', '自由人流程', accept, repair, rateFreeAgent, rateAndClose),
  patrol: processOf('xj', '巡检流程', accept, patrol, close),
  /**
   * A dispatcher assigns the engineer, a specialist approves, and the region's head decides last.
   */
  dispatch: processOf(
    'pd',
    '派单流程',
    assign('分派工程师', 'group'),
    assign('方案审核', 'approver'),
    assign('大区审批', 'regionHead'),
    repair,
    close,
  ),
}

// ---- Projects --------------------------------------------------------------------------------

export const projects: Record<'office' | 'bank' | 'hospital' | 'network' | 'stores', Project> = {
  office: {
    id: '2101',
    name: '远航保险办公设备外包',
    type: 'maintenance',
    process: processes.repair,
    workCard: true,
    scope: '<p>职场内打印机、复印机、台式机和会议设备的维修。</p><p>不含耗材，不含线路改造。</p>',
  },
  bank: {
    id: '2102',
    name: '江南银行自助设备维保',
    type: 'maintenance',
    process: processes.repair,
    requiresGps: true,
    verifiesParts: true,
    scope: '<p>自助柜员机、查询机及其配套网络设备。</p><p>开箱须有银行人员<b>全程陪同</b>。</p>',
    secrecy:
      '<p>本项目包含<b>保密设备</b>：</p><ul><li>不得拍摄屏幕和密码键盘；</li><li>更换下来的硬盘交银行人员保管。</li></ul>',
  },
  hospital: {
    id: '2103',
    name: '仁和医院信息终端运维',
    type: 'maintenance',
    process: processes.repair,
    coordinated: true,
    scope: '<p>门诊、住院和药房的电脑、标签打印机、自助报到机。</p><p>就诊高峰时段不停机。</p>',
  },
  network: {
    id: '2104',
    name: '启明数据中心巡检',
    type: 'maintenance',
    process: processes.patrol,
    scope: '<p>机房内交换机、服务器、存储的月度巡检。</p>',
  },
  stores: {
    id: '2105',
    name: '云帆连锁门店改造工程',
    type: 'engineering',
    process: processes.dispatch,
    scope: '<p>门店收银、监控和无线网络的安装调试。</p>',
  },
}

// ---- Dictionaries ----------------------------------------------------------------------------

const entries = (...labels: string[]): DictionaryEntry[] =>
  labels.map((label) => ({ label, value: label }))

/** The entries of the select fields, by the names of the fields. */
export const fieldDictionaries: Record<string, DictionaryEntry[]> = {
  上门时段: [
    { label: '上午', value: 'am', children: entries('09:00', '10:00', '11:00') },
    { label: '下午', value: 'pm', children: entries('13:30', '14:30', '15:30', '16:30') },
  ],
  巡检结论: entries('全部正常', '有隐患，已处理', '有隐患，需报修'),
}

/** The dictionaries of reasons. "其他" is 8 wherever it asks for a text of its own. */
export const reasonDictionaries: Record<string, Reason[]> = {
  inc_refuse_reason: [
    ...numbered('距离太远', '时间冲突', '技能不匹配', '备件不足'),
    { name: '其他', value: '8' },
  ],
  visit_failure_reason: numbered('客户临时改期', '现场不具备条件', '入场证明未办理', '天气原因'),
}

export const appointmentReasons = {
  notAppointed: numbered('客户时间未定', '等待备件到货', '等待客户审批'),
  failed: numbered('无人接听', '号码错误', '客户拒绝沟通'),
}

export const hangUpReasons = numbered('等待备件', '客户不在现场', '等待第三方配合')

export const faultClasses: FaultNode[] = [
  {
    id: '1',
    name: '硬件故障',
    children: [
      {
        id: '11',
        name: '打印设备',
        children: [
          { id: '111', name: '卡纸' },
          { id: '112', name: '定影组件损坏' },
        ],
      },
      { id: '12', name: '硬盘或内存' },
      { id: '13', name: '电源' },
    ],
  },
  {
    id: '2',
    name: '软件故障',
    children: [
      { id: '21', name: '操作系统' },
      { id: '22', name: '驱动程序' },
    ],
  },
  { id: '3', name: '网络故障' },
  { id: '4', name: '使用问题' },
]

export const serviceStatement =
  '<p>尊敬的客户：感谢您使用本次服务。签名前请您确认：</p>' +
  '<ol><li>工程师已向您说明故障原因和处理结果；</li><li>设备已恢复使用，或已约定后续安排；</li>' +
  '<li>您的数据由您自行备份，工程师未复制、未带走任何数据；</li>' +
  '<li>更换下来的故障件已按约定交接。</li></ol>' +
  '<p>您的签名表示对以上内容的确认，不影响您依法享有的其他权利。如对服务有疑问，请联系服务热线。</p>'
