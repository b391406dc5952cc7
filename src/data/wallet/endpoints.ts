import { form, get, loading, sign, userId } from '@/core/request/endpoint'
import type { Data, EndpointOptions, NoFields, PageFields, Rows } from '@/core/request/endpoint'
import type { ServerCode } from '@/core/values'
import type {
  BankCard,
  BankCardForm,
  Earning,
  EarningKind,
  RealName,
  SpUser,
  Stage,
  WalletAmounts,
  WalletCounts,
  WithdrawalBatch,
} from './records'

const spUserId: EndpointOptions = { user: 'spUserId' }

// ---- Real-name verification -------------------------------------------------------------------

export const getSpUserInfo = get<NoFields, { spUser: SpUser }>('QW_API_getSpUserInfo', sign, userId)
export const spUserInfo = get<NoFields, { spUser: SpUser; openElectronicSignature: ServerCode }>(
  'spUserInfo',
  sign,
  userId,
)
/** `id` carries the sign key. */
export const certification = form<RealName & { id: string; isCertification: 1 }>(
  'certification',
  loading,
)
/** Answers with the picture itself. */
export const spShowPic = get<{ id: string }>('QW_API_spShowPic', { path: '/:id' })

// ---- Bank card and settlement platform --------------------------------------------------------

/** These endpoints name the user by `itCode`, not by the sign-in name. */
export interface CardOwner {
  userId: string
}

export const spUserBankCard = form<CardOwner, Data<BankCard[]>>('spUserBankCard')
export const beforeBindingBankCard = form('beforSpUserBindingBankCard')
export const bindBankCard = form<CardOwner & BankCardForm>('QW_API_spUserBindingBankCard', loading)
export const changeBankCard = form<CardOwner & BankCardForm>('QW_API_spUserChangeBankCard', loading)
export const unbindBankCard = form<{ id: string }>('QW_API_spUserUnbundLingBankCard', loading)

/** `data` 1: the engineer is paid through the settlement platform. */
export const isHuichengjie = form<CardOwner, Data<ServerCode>>('isHuichengjie')
/** Compares the platform's card with ours. `msg` is "ok", "err" or the platform's card number. */
export const yzSpBank = form<CardOwner>('yzSpBank')
/** The same check as the bank-card tab sends it. */
export const yzSpBankSigned = form('yzSpBank', sign)
export const gxSpBank = form<CardOwner & { bankCardNumber: string }>('gxSpBank')

// ---- Wallet -----------------------------------------------------------------------------------

export const getAmountCount = form<NoFields, Data<WalletAmounts>>('getAmountCount', spUserId)
export const getWithdrawalCount = form<{ spUserId: string }, Data<WalletCounts>>(
  'getWithdrawalCount',
  sign,
  userId,
)

export interface WalletListFields extends PageFields {
  type: Stage
  tc?: EarningKind
}

export const getSpIncidentList2 = form<WalletListFields, Rows<Earning>>(
  'getSpIncidentList2',
  spUserId,
)
export const getSpWithdrawalBatchesList = form<WalletListFields, Rows<WithdrawalBatch>>(
  'getSpWithdrawalBatchesList',
  spUserId,
)
export const getBatchItems = form<
  WalletListFields & { withdrawalBatchesId: string },
  Rows<Earning>
>('QW_API_getSpIncidentList', spUserId)

export interface WithdrawalFields {
  /** Each id is followed by a comma. */
  spIncidentIds: string
  /** Commissions only. */
  businessType?: ServerCode
  /** Incentives only. */
  tc?: 1
}

export const toWithdrawal = form<WithdrawalFields, Data<{ withdrawalBatchesCode: string }>>(
  'toWithdrawal',
  spUserId,
  loading,
)
