import { localRoleIds } from './session/localRoleIds'

/**
 * The installation's build settings, documented in `.env.example`. Without any, the app uses the
 * local back end on the page's own origin.
 */
const env = import.meta.env as Partial<Record<string, string>>

// In the phone app the page's origin is the device itself.
const page = env.MODE === 'phone' ? env.VITE_API_URL : globalThis.location?.origin
const own = new URL('/', page || 'http://localhost').href

export const settings = {
  apiUrl: env.VITE_API_URL || own,
  appUrl: env.VITE_APP_URL || own,
  assistantUrl: env.VITE_ASSISTANT_URL || `${own}assistant/`,
  /** Has no final "/". */
  shareUrl: env.VITE_SHARE_URL || own.slice(0, -1),
  socketUrl: env.VITE_SOCKET_URL || `${own.replace(/^http/, 'ws')}webSocket/xxx/`,
  previewUrl: env.VITE_PREVIEW_URL || own,
  /** Where files go when not to the object store's own host. */
  uploadUrl: env.VITE_UPLOAD_URL || (env.VITE_API_URL ? '' : `${own}oss/`),
  /** Map tiles in gcj02, with `{z}`, `{x}` and `{y}`. */
  tileUrl: env.VITE_TILE_URL || `${own}map/tiles/{z}/{x}/{y}`,
  /** The service that finds the address at a point, and the dotted path to it in the answer. */
  addressUrl: env.VITE_ADDRESS_URL || `${own}map/address?latitude={latitude}&longitude={longitude}`,
  addressField: env.VITE_ADDRESS_FIELD || 'address',
  /** What the signing service expects from this app. */
  appToken: env.VITE_APP_TOKEN || 'LOCALAPPTOKEN00001',
  /** What the back end accepts as the sign of the anonymous fault-repair form. */
  repairFormSign: env.VITE_REPAIR_FORM_SIGN || 'LOCALREPAIR1',
  /** What the signing service issued to the learning system. */
  learningKey: env.VITE_LEARNING_KEY || '',
  /**
   * Whether the phone projects contain the push configuration. Without it, the push plugin crashes
   * the app.
   */
  hasPush: env.VITE_PUSH === '1',
  /** The authorisation page of WeChat and enterprise WeChat. */
  authorizeUrl: env.VITE_AUTHORIZE_URL || `${own}connect/oauth2/authorize`,
  /** WeChat's id of our official account. */
  weChatAppId: env.VITE_WECHAT_APP_ID || 'wx-local',
  /** Enterprise WeChat's ids of the company and of its app. */
  corpId: env.VITE_CORP_ID || 'corp-local',
  agentId: env.VITE_AGENT_ID || '1000001',
  /**
   * The partner platform's registration code, and the default contact if the back end names none.
   */
  registerPicture: env.VITE_REGISTER_PICTURE || `${env.VITE_APP_URL || own}ad/register.png`,
  registerContact: env.VITE_REGISTER_CONTACT || '',
  /** Shown on the wallet's customer-service page. */
  serviceHotline: env.VITE_SERVICE_HOTLINE || '010-55500100',
  serviceMailbox: env.VITE_SERVICE_MAILBOX || 'service@example.com',
  /** The operating company, as the privacy policy names it. */
  operator: {
    name: env.VITE_OPERATOR_NAME || '为您开通账号的服务企业',
    address: env.VITE_OPERATOR_ADDRESS || '',
    contact: env.VITE_OPERATOR_CONTACT || '可通过您所属的服务站转达',
  },
  /** Where invited people get the app: the Android package, and the page in the iOS store. */
  androidUrl: env.VITE_ANDROID_URL || own,
  iosUrl: env.VITE_IOS_URL || own,
  /** The host of the emoji pictures in chat bubbles; empty for the app's own pictures. */
  emojiUrl: env.VITE_EMOJI_URL || '',
  /** The product-line report: its third tab until the answer names it, and the head of its totals. */
  reportTabCaption: env.VITE_REPORT_TAB_CAPTION || '远航&云帆',
  reportDirector: env.VITE_REPORT_DIRECTOR || '何国强',
  /** The roles that open the boards, as the back end names them at sign-in. */
  roleIds: {
    R1: env.VITE_ROLE_R1 || localRoleIds.R1,
    R2: env.VITE_ROLE_R2 || localRoleIds.R2,
    R3: env.VITE_ROLE_R3 || localRoleIds.R3,
    R4: env.VITE_ROLE_R4 || localRoleIds.R4,
    R5: env.VITE_ROLE_R5 || localRoleIds.R5,
  },
} as const

/** The build, as the update check sends it, and as users see it. */
export const buildNumber = 20250211
export const versionText = 'V1.0.7'
