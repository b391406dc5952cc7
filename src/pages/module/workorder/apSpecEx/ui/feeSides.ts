import { callApi, directAnswerOf, sendDirect } from '@/core/request'
import { listOf } from '@/core/values'
import * as api from '@/data/fees/endpoints'
import { lacksApprovers, type FeeEntry } from '@/data/fees/feeForm'
import type { FeeReceipt } from '@/data/fees/records'
import { toast } from '@/platform/overlays'

/** The two sides of an order's settlement, each with its own form and history. */
export const feeSides = {
  downstream: {
    config: api.apSpecExPage,
    applications: api.specialFeeApplied,
    historyPage: 'pages/module/workorder/apSpecEx/apSpecExHistory',
  },
  upstream: {
    config: api.apSpecExUpPage,
    applications: api.specialFeeUpApplied,
    historyPage: 'pages/module/workorder/apSpecEx/shangYouapSpecExHistory',
  },
} as const

export type FeeSide = keyof typeof feeSides

export interface AcceptedFee {
  entry: FeeEntry
  /** Empty if the answer was lost, and only the history shows the application. */
  receipt: FeeReceipt
  isApproved: boolean
}

/** What follows an accepted application: a notice, then `next`, or else one page back. */
export interface FeeOutcome {
  notice: string
  next?: () => void
}

export async function loadApplications(side: FeeSide, incidentId: string) {
  const answer = await callApi(feeSides[side].applications, { incidentId })
  return answer && listOf(answer.data)
}

export async function loadConfig(side: FeeSide, order: api.FeeFormQuery) {
  const { groupId, projectId, incidentId } = order
  const response = await sendDirect(feeSides[side].config, { groupId, projectId, incidentId })
  const answer = directAnswerOf(response, '数据获取错误')
  if (!answer) return undefined
  const config = answer.data ?? {}
  if (lacksApprovers(config)) toast('未配置审核人，请联系区域协调')
  return config
}
