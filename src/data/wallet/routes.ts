import type { EarningKind, WithdrawalBatch } from './records'

declare module '@/platform/pages/routes' {
  interface RouteQueries {
    /** `param` is the tab to show first, 0 to 3. */
    'pages/module/mine/judge/wallets/mywallet': { param?: number }
    'pages/module/mine/judge/goDinadanMingPage': { param: WithdrawalBatchRouteParam }
    /** `param` is the batch's order number as JSON text. */
    'pages/module/mine/judge/tixianScuess': { param: string }
    /** `tabIndex` 2 opens the bank-card tab. */
    'pages/module/mine/judge/yinXingKa': { tabIndex?: number }
    /** `param` edits the bound card, which is handed over in the store. `a` adds a card. */
    'pages/module/mine/judge/addBankCardPage': {
      param?: { id: string }
      a?: { openAccountName: string }
    }
  }
}

export interface WithdrawalBatchRouteParam {
  detaileData: WithdrawalBatch
  tabIndex: 2 | 3
  swichTab: EarningKind
}
