/*
 * Builds the sample exams, certificates and recruitments, arranged so that their many different
 * states occur. Dates are offsets from the moment the create functions run, so an exam that is
 * open or missed keeps that state whenever the data is created. Each group has a small factory
 * with defaults, and the entries override what makes them special. Records refer to each other by
 * prefixed ids written as plain strings, so renaming one means changing its references too.
 */
import { DAY, MINUTE } from '../../time'
import type { Certificate } from './certificates'
import { requiredCourses } from './courses'
import type { Exam } from './exams'
import { type Attempt } from './papers'
import { paperOf, type Question } from './questions'
import type { Enrolment, Recruitment } from './recruitment'

/**
 * These arrays are shared by several exams and certificates, so changing a question in one place
 * would change it in all of them.
 */
const printers = paperOf('fuser', 'port', 'jam', 'hot', 'steps')
const computers = paperOf('card', 'battery', 'noDisplay', 'strap', 'ping')
const allTypes = paperOf('fuser', 'port', 'jam', 'hot', 'steps', 'stripe', 'cartridge')
const safety = paperOf('hot', 'strap', 'disk')
const written = paperOf('fuser', 'jam', 'hot', 'steps', 'stripe')

/**
 * Negative days lie in the past: inDays(-14) is two weeks ago.
 */
const inDays = (days: number) => Date.now() + days * DAY
const between = (from: number, to: number) => ({ start: inDays(from), end: inDays(to) })

/** An attempt of some days ago, with the first `right` questions answered correctly. */
function attempt(paper: Question[], right: number, daysAgo: number, minutes?: number): Attempt {
  const started = inDays(-daysAgo)
  const answers = paper
    .slice(0, right)
    .map(({ id, answer }) => [id, { id: `answer-${id}`, text: answer }] as const)
  // Without minutes, handedIn stays undefined and the attempt is open, with its answers already
  // saved. With 12.5, it was handed in twelve and a half minutes after the start.
  return { started, handedIn: minutes && started + minutes * MINUTE, answers: new Map(answers) }
}

export function createExams(): Exam[] {
  // The overrides are spread last, so they win. The default pass mark is 12 of the 20 points per
  // question: five questions give 60 of 100.
  const exam = (id: string, name: string, questions: Question[], more?: Partial<Exam>): Exam => ({
    id: `exam-${id}`,
    name,
    questions,
    category: '技能考核',
    createBy: '何国强',
    created: inDays(-14),
    minutes: 30,
    passScore: questions.length * 12,
    assigned: ['engineer', 'provider'],
    attempts: new Map(),
    ...more,
  })
  // Attempts are keyed by username, and all of these belong to the engineer.
  const taken = (...given: Parameters<typeof attempt>) => ({
    attempts: new Map([['engineer', attempt(...given)]]),
  })
  const monthly = { category: '月度考试', window: between(-3, 4), marksAtClose: true } as const

  // The figures set the outcome. "passed" has 4 right answers, 80 points against 60, and "failed"
  // has 2, 40 points. "overdue" began a day ago with 30 minutes and was not handed in, while
  // "forced" was handed in after 45. "marking" answers all five questions, one of which needs a
  // marker. In "untimed", the explicit undefined is copied by the spread and removes the default
  // limit.
  return [
    exam('printers', '打印机维修综合考试', allTypes, {
      window: between(-1, 6),
      minutes: 90,
      passScore: 80,
      remarks: '含一道实操题，请提前准备一台激光打印机。',
    }),
    exam('computers', '台式机硬件基础考试', computers, { makeupId: 'exam-makeup' }),
    exam('makeup', '台式机硬件基础补考', computers, { assigned: [] }),
    exam('course', '激光打印机原理结业考试', printers, { courseId: requiredCourses.printers }),
    exam('untimed', '上门服务安全自测', safety, { minutes: undefined, passScore: 40 }),
    exam('upcoming', '下季度技能摸底考试', computers, { window: between(3, 5) }),
    exam('missed', '上月服务规范考试', safety, { window: between(-12, -9), passScore: 40 }),
    exam('overdue', '网络打印排障测验', printers, taken(printers, 3, 1)),
    exam('handedIn', '本月硬件知识考试', computers, { ...monthly, ...taken(computers, 4, 2, 18) }),
    exam('forced', '本月打印知识考试', printers, { ...monthly, ...taken(printers, 3, 2, 45) }),
    exam('marking', '打印质量故障分析', written, taken(written, 5, 3, 26)),
    exam('passed', '新员工入职技能考试', computers, taken(computers, 4, 10, 12.5)),
    exam('failed', '高级工程师晋级考试', printers, {
      confidential: true,
      ...taken(printers, 2, 8, 22),
    }),
  ]
}

export function createCertificates(): Certificate[] {
  const certificate = (
    id: string,
    name: string,
    skills: string,
    questions: Question[],
    more?: Partial<Certificate>,
  ): Certificate => ({
    id: `cert-${id}`,
    code: `QW-${id.toUpperCase()}`,
    name,
    skills,
    questions,
    type: '基础证书',
    passScore: 60,
    minutes: 30,
    validYears: 2,
    source: 2,
    baseIds: [],
    courseIds: [],
    plans: [],
    ...more,
  })
  // A plan with every question right, handed in after 15 minutes. Its id comes from daysAgo alone,
  // so two certificates with the same number would share a plan id.
  const earned = (paper: Question[], daysAgo: number) => ({
    plans: [
      { id: `plan-${daysAgo}`, username: 'engineer', ...attempt(paper, paper.length, daysAgo, 15) },
    ],
  })

  // With validYears at 2, the plan of 120 days ago lies within the period, while the one of 800
  // days ago lies beyond it.
  return [
    certificate('safety', '上门服务安全', '现场服务', safety, {
      passScore: 40,
      ...earned(safety, 120),
    }),
    certificate('network', '网络设备维护', '交换机、路由器', computers, earned(computers, 800)),
    certificate('pc', '台式机维修初级', '台式机、一体机', computers, {
      source: 1,
      baseIds: ['cert-safety'],
    }),
    certificate('printer', '打印机维修初级', '激光打印机', printers, {
      courseIds: [requiredCourses.safety, requiredCourses.printers],
    }),
    certificate('office', '办公设备维修高级', '台式机、激光打印机', allTypes, {
      type: '专业证书',
      passScore: 100,
      minutes: 60,
      baseIds: ['cert-safety', 'cert-pc'],
    }),
    certificate('server', '服务器运维高级', '机架式服务器', computers, {
      type: '专业证书',
      baseIds: ['cert-network', 'cert-pc'],
    }),
  ]
}

export function createRecruitments(): Recruitment[] {
  // Leaving out isPassed means no interview has taken place, which differs from passing false, a
  // failed interview.
  const enrolled = (isPassed?: boolean, verdict = '') => ({
    username: 'engineer',
    interview: isPassed === undefined ? undefined : { isPassed, verdict },
  })
  // Each row holds a title, an introduction, a certificate id without its prefix and, optionally,
  // the engineer's enrolment.
  const calls: [string, string, string, Omit<Enrolment, 'id'>?][] = [
    ['银行网点桌面运维', '负责营业网点台式机与外设的上门维修。', 'pc'],
    ['连锁门店打印机维保', '按季度巡检门店打印机并处理报修。', 'printer'],
    ['高校机房设备巡检', '寒暑假期间集中巡检教学机房。', 'pc', enrolled()],
    ['政务大厅驻场服务', '工作日驻场保障窗口设备。', 'pc', enrolled(true, '沟通良好，同意录用')],
    ['医院终端上门服务', '处理门诊与病区终端的报修。', 'safety', enrolled(true, '经验丰富')],
    ['园区网络改造', '更换接入层交换机并整理线路。', 'network', enrolled(true)],
    ['数据中心夜间值守', '夜间巡检并更换故障部件。', 'server', enrolled(false, '缺少机房经验')],
  ]
  // The position in the list sets the rest: odd indexes cover the whole country and even ones the
  // area "31". Index 0 was released 2 days ago and closes in 30, index 6 was released 20 days ago
  // and closes in 18, so all are still open when created.
  return calls.map(([title, introduction, certificate, enrolment], index) => ({
    id: `recruit-${index + 1}`,
    title: `${title}工程师招募`,
    introduction,
    ...(index % 2 ? { areaName: '全国', areaCode: '' } : { areaName: '上海市', areaCode: '31' }),
    certificateId: `cert-${certificate}`,
    released: inDays(-2 - index * 3),
    closes: inDays(30 - index * 2),
    enrolments: enrolment ? [{ id: `enrolment-${index + 1}`, ...enrolment }] : [],
  }))
}
