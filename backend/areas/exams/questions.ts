/*
 * Defines the shape of a question, keeps a fixed bank of them and assembles papers from it. Bank
 * entries have no id of their own: paperOf adds the bank key as the id, and the answers of an
 * attempt are stored under that same key. The satisfies clause checks each entry against the shape
 * but keeps the literal keys, so a misspelt key passed to paperOf fails to compile.
 */
import type { QuestionType } from '../../../src/data/exams/records'
import type { PictureSubject } from '../files/samples'

export interface Question {
  id: string
  type: QuestionType
  title: string
  /**
   * In display order: the first becomes optionA. Answers repeat the option text, not its letter,
   * so the answer of port is "9100" and not "D". An option may itself contain a comma, as in
   * noDisplay, so a joined answer can't be split on commas.
   */
  options?: string[]
  /** The correct answer. For a free answer or a video: what the marker looks for. */
  answer: string
  analysis?: string
  picture?: PictureSubject
}

/** The question bank. */
export const questions = {
  fuser: {
    type: 'Single',
    title: '激光打印机输出的文字用手一擦就掉，最可能是哪个部件故障？',
    options: ['感光鼓', '定影器', '搓纸轮', '激光扫描单元'],
    answer: '定影器',
    analysis: '碳粉靠定影器加热加压固定在纸上，温度不足时碳粉会脱落。',
  },
  port: {
    type: 'Single',
    title: '网络打印机 RAW 协议默认使用哪个端口？',
    options: ['80', '515', '631', '9100'],
    answer: '9100',
    analysis: '515 是 LPD 的端口，631 是 IPP 的端口。',
  },
  jam: {
    type: 'Multiple',
    title: '打印机频繁卡纸，可能的原因有哪些？',
    options: ['纸张受潮', '搓纸轮磨损', '驱动版本过旧', '纸路中有异物'],
    answer: '纸张受潮,搓纸轮磨损,纸路中有异物',
    analysis: '卡纸由纸张或走纸机构引起，与驱动无关。',
  },
  hot: {
    type: 'Judge',
    title: '打印机刚关机时可以直接用手拆卸定影器。',
    answer: '错误',
    analysis: '定影器工作温度接近 200℃，应断电冷却至少 30 分钟。',
  },
  steps: {
    type: 'Fill',
    title: '激光打印的成像过程依次为充电、曝光、____、转印、定影和清洁。',
    answer: '显影',
    analysis: '显影是碳粉吸附到静电潜像上的过程。',
  },
  stripe: {
    type: 'QAA',
    title: '客户反映打印件上有一条纵向黑线，请写出排查步骤。',
    answer: '打印测试页排除扫描部分，再依次检查感光鼓、刮板和定影膜。',
    analysis: '先区分复印与打印，再用替换法确定部件。',
  },
  cartridge: {
    type: 'ATT',
    title: '请录制一段更换硒鼓并打印测试页的操作视频。',
    answer: '断电、取出旧硒鼓、摇匀新硒鼓、撕去封条、装入并打印测试页。',
  },
  card: {
    type: 'Single',
    title: '独立显卡等扩展卡应安装在主板的哪种插槽上？',
    options: ['DIMM 插槽', 'PCIe 插槽', 'M.2 插槽', 'SATA 接口'],
    answer: 'PCIe 插槽',
    analysis: '带挡板和金手指的扩展卡使用 PCIe 插槽。',
    picture: 'part',
  },
  battery: {
    type: 'Single',
    title: '台式机每次断电后系统时间都被重置，应先更换什么？',
    options: ['电源', '内存', '主板纽扣电池', '硬盘'],
    answer: '主板纽扣电池',
    analysis: '断电后时钟和 BIOS 设置由纽扣电池维持。',
  },
  noDisplay: {
    type: 'Multiple',
    title: '电脑开机后风扇转动但屏幕无显示，应检查哪些项目？',
    options: ['内存是否插紧', '显示器信号线(HDMI,VGA)', '打印机驱动', '显卡供电'],
    answer: '内存是否插紧,显示器信号线(HDMI,VGA),显卡供电',
    analysis: '自检阶段尚未加载任何驱动程序。',
  },
  strap: {
    type: 'Judge',
    title: '更换主板前应断开电源并佩戴防静电手环。',
    answer: '正确',
    analysis: '人体静电足以击穿芯片。',
  },
  ping: {
    type: 'Fill',
    title: '测试两台主机之间网络是否连通，最常用的命令是____。',
    answer: 'ping',
  },
  disk: {
    type: 'Judge',
    title: '换下的客户硬盘可以不经客户同意直接带离现场。',
    answer: '错误',
    analysis: '存储介质含有客户数据，须经客户书面同意才能带离。',
  },
} satisfies Record<string, Omit<Question, 'id'>>

/**
 * Questions come in the order of the arguments. Each is a shallow copy, so its options array is
 * still the one in the bank.
 */
export const paperOf = (...ids: (keyof typeof questions)[]): Question[] =>
  ids.map((id) => ({ id, ...questions[id] }))
