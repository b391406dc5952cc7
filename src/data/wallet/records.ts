import type { Amount } from '@/core/values/money'
import type { ServerCode } from '@/core/values'

/** What an engineer enters for the real-name verification. */
export interface RealName {
  username: string
  /** The ID-card number. */
  icard: string
  mobile: string
  /** 1 male, 2 female. Empty counts as 1. */
  sex: ServerCode
  /** File id of the ID card's portrait side. */
  idCardJust: string
  /** File id of its national-emblem side. */
  idCardBack: string
  /** File id of the electronic signature. */
  signature: string
}

/** An engineer's real-name verification. */
export interface SpUser extends RealName {
  idCardJustUrl: string
  idCardBackUrl: string
  signatureUrl: string
  /** 0 or empty not verified, 1 verified, 2 failed, 3 in progress. */
  isCertification: ServerCode
  /** 1: a newly registered engineer. */
  isNewSp: ServerCode
}

export interface BankCardForm {
  /** The holder: the verified name. */
  openAccountName: string
  bankCardNumber: string
  bankName: string
  subBranchName: string
  city: string
  mobile: string
}

export interface BankCard extends BankCardForm {
  id: string
  /** "1" for the bound card. */
  status: ServerCode
}

/** 0 to be confirmed, 1 withdrawable, 2 being paid out, 3 paid out. Also the wallet's tab index. */
export type Stage = 0 | 1 | 2 | 3

/** 0 work-order commissions, 1 incentives. Sent as `tc`. */
export type EarningKind = 0 | 1

/** The commission of one work order. */
export interface SpIncidentRow {
  completionTime: string
  permissionWithdrawalTime: string
  specialExpenses: Amount
  basicCommission: Amount
  /** Reward or penalty. */
  rpMoney: Amount
  /** The total. */
  commission: Amount
  /** The business line. A withdrawal takes commissions of one line only. */
  businessType: ServerCode
  /** 1: may be withdrawn now. */
  isWithdrawal: ServerCode
  /** Only in the items of a batch. */
  withdrawalStatus: ServerCode
}

export interface IncentiveRow {
  createDate: string
  commissionAmount: Amount
  /** 0: the type's name is shown while it is withdrawable. */
  commissionMode: ServerCode
  commissionTypeName: string
  statusName: string
}

/** A commission or an incentive. The same endpoints list both; `tc` decides which fields come. */
export interface Earning extends Partial<SpIncidentRow & IncentiveRow> {
  id: string
  projectName: string
  incidentCode: string
}

/** One withdrawal request. */
export interface WithdrawalBatch {
  id: string
  withdrawalBatchesCode: string
  /** 1 applied, 2 rejected, 3 being paid. */
  withdrawalStatus: ServerCode
  withdrawalStatusName: string
  withdrawalTime: string
  money: Amount
  businessType?: ServerCode
}

/** The sums that are to be confirmed, withdrawable and paid out. */
export interface WalletAmounts {
  dQrMoney: Amount
  dTxMoney: Amount
  yTxMoney: Amount
}

/** The number of entries in each stage. */
export interface WalletCounts {
  dQrCount: ServerCode
  dTxCount: ServerCode
  txzCount: ServerCode
  ytxCount: ServerCode
}
