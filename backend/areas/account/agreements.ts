/*
 * Serves two fixed sets of agreements, one for sign-in and one for registration, to users without
 * a login. `agreement` turns each set of headings and paragraphs into an HTML string once, when
 * the module loads, and later calls send those same objects.
 */
import * as api from '../../../src/data/account/endpoints'
import type { ProtocolItem } from '../../../src/data/account/records'
import { handleOpen } from '../../api'

/** Writes the sections of an agreement, each a heading with its paragraphs. */
export const agreement = (title: string, sections: Record<string, string[]>): ProtocolItem => ({
  title,
  content: Object.entries(sections)
    .map(
      ([heading, texts]) => `<h3>${heading}</h3>${texts.map((text) => `<p>${text}</p>`).join('')}`,
    )
    .join(''),
})

/**
 * Sections appear in the order written here, because text keys keep their insertion order; a bare
 * number as heading would move to the front. The texts go into the HTML unescaped, so a literal
 * ampersand or angle bracket has to be written as an entity.
 */
const signInAgreements = [
  agreement('用户服务协议', {
    '一、服务内容': [
      '青梧云修为维修工程师和协调人员提供工单接收、上门预约、现场服务记录、备件申领与结算等功能。',
      '您使用本应用处理工单，即表示您已阅读并同意本协议的全部内容。',
    ],
    '二、账号使用': [
      '账号仅限本人使用，请妥善保管密码，不得转借、出租或与他人共用。',
      '发现账号被他人使用时，请立即修改密码并通知服务站管理员。',
    ],
    '三、服务规范': [
      '请按约定时间上门，如实填写服务过程，并由客户本人签字确认。',
      '上传的照片和视频应与所处理的工单相符，不得含有客户的保密信息。',
    ],
    '四、协议变更': ['协议内容调整后将在登录页面更新，您继续使用即视为接受更新后的协议。'],
  }),
  agreement('隐私政策', {
    '一、我们收集的信息': [
      '账号信息：姓名、手机号、所属服务站，用于识别身份和派发工单。',
      '位置信息：仅在您出发、到场打卡或查看附近工单时获取，用于核实上门服务。',
      '照片与视频：仅在您主动拍摄或选择后上传，作为服务凭证保存。',
    ],
    '二、信息的使用': [
      '上述信息仅用于完成维修服务、结算费用和改进服务质量，不会出售给第三方。',
      '客户只能看到您的姓名、联系电话和本次服务记录。',
    ],
    '三、您的权利': [
      '您可以在“我的”中查看和修改个人资料，也可以随时注销账号。',
      '注销后我们将删除您的个人资料，依法需要保留的服务记录除外。',
    ],
  }),
]

/**
 * A section with a single paragraph still needs an array, since `agreement` maps over it.
 */
const registrationAgreements = [
  agreement('平台入驻协议', {
    '一、入驻条件': [
      '申请人应年满十八周岁，具备办公或信息技术设备维修经验，并提供真实有效的身份信息。',
      '平台在收到申请后三个工作日内完成审核，结果以短信通知。',
    ],
    '二、接单与结算': [
      '审核通过后，您可以在所选城市接收工单，并按平台公布的标准结算服务费。',
      '因个人原因多次爽约或被客户有效投诉的，平台可以暂停派单。',
    ],
  }),
  agreement('信息安全承诺书', {
    '一、保密义务': [
      '不复制、不留存、不传播在服务过程中接触到的客户数据。',
      '更换下来的存储介质一律交还客户或按要求退返，不得自行处置。',
    ],
    '二、违约责任': ['违反承诺给客户或平台造成损失的，由本人依法承担责任。'],
  }),
]

/**
 * The two answers differ in shape: the first names its list `protocolList` and adds a version
 * name, the second puts the list in `data`.
 */
export const agreementRoutes = [
  handleOpen(api.getYsProtocolList, () => ({
    protocolList: signInAgreements,
    appVersionName: 'V1.0.7',
  })),
  handleOpen(api.getSysProtocolList, () => ({ data: registrationAgreements })),
]
