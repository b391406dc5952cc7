/*
 * Keeps an engineer's real-name data and bank cards, and compares the bound card with the one at
 * the settlement platform. All of it hangs on one `Payee` per username, which `payeeOf` creates on
 * demand. Binding, changing and unbinding go through `cardManager`, which requires a finished
 * real-name check and turns away engineers paid through the platform. Those use `yzSpBank` to
 * compare the numbers and `gxSpBank` to take over the platform's.
 */
import { randomUUID } from 'node:crypto'
import { isMobile } from '../../../src/core/values/mobile'
import * as api from '../../../src/data/wallet/endpoints'
import type { BankCard, BankCardForm, RealName } from '../../../src/data/wallet/records'
import { handle, handleOpen, Refusal, type Call } from '../../api'
import { ossUrlOf } from '../files/files'
import { fileReply } from '../files/objectStore'

/** An engineer's identity and payout details. */
export interface Payee {
  /**
   * `isCertification` is 1 once the check is complete; the card routes accept no other value.
   */
  realName?: RealName & { isCertification: 0 | 1 | 2 | 3 }
  /** 1: newly registered, and not yet asked for the real-name check. */
  isNewSp?: 0 | 1
  /** Unbound cards stay in the list with `status` "0". */
  cards: BankCard[]
  /** The card at the settlement platform, for an engineer who is paid through it. */
  platformCard?: { holder: string; number: string }
}

export function payeeOf({ world, user }: Call): Payee {
  // A new payee is stored straight away, so that what callers change on the returned object is
  // kept.
  const payee = world.wallet.payees.get(user.username) ?? { cards: [] }
  world.wallet.payees.set(user.username, payee)
  return payee
}

/**
 * There is at most one, because `bindBankCard` refuses a second while one is bound.
 */
export const boundCard = ({ cards }: Payee) => cards.find(({ status }) => status === '1')

/** Service providers' engineers must sign. */
const needsSignature = ({ user }: Call) => user.isSpUser

function spUserOf(call: Call) {
  const { realName, isNewSp = 0 } = payeeOf(call)
  if (!realName) return null
  // An empty id, such as that of a signature that wasn't required, gives null without a file
  // lookup.
  const urlOf = (id: string) => (id ? ossUrlOf(call.world.files.find(id), call) : null)
  return {
    ...realName,
    idCardJustUrl: urlOf(realName.idCardJust),
    idCardBackUrl: urlOf(realName.idCardBack),
    signatureUrl: urlOf(realName.signature),
    isNewSp,
  }
}

/** The payee of a call that changes a card in the app. */
function cardManager(call: Call): Payee {
  const payee = payeeOf(call)
  // Tested before the real-name check, so platform engineers get this answer whether or not they
  // have completed it.
  if (payee.platformCard) throw new Refusal('请到汇诚结维护银行卡信息')
  // Having no real-name data at all is refused here too, through `?.`.
  if (payee.realName?.isCertification !== 1) throw new Refusal('请先完成实名认证')
  return payee
}

function cardFrom({ realName }: Payee, fields: BankCardForm): BankCardForm {
  const { openAccountName, bankCardNumber, bankName, subBranchName, city, mobile } = fields
  // The account holder must be the person who passed the real-name check, letter for letter.
  if (openAccountName !== realName?.username) throw new Refusal('户主与实名认证信息不一致')
  // 16 to 19 digits; spaces or dashes between them are refused.
  if (!/^\d{16,19}$/.test(bankCardNumber)) throw new Refusal('银行卡号不正确')
  // Returns just the form's fields, so that `changeBankCard` can assign them without touching the
  // card's `id` or `status`.
  return { openAccountName, bankCardNumber, bankName, subBranchName, city, mobile }
}

export const identityRoutes = [
  handle(api.getSpUserInfo, (call) => ({ spUser: spUserOf(call) })),
  handle(api.spUserInfo, (call) => ({
    spUser: spUserOf(call),
    openElectronicSignature: needsSignature(call),
  })),

  handle(api.certification, (call) => {
    const { id, username, icard, mobile, sex, idCardJust, idCardBack, signature } = call.fields
    if (!call.world.service.isLiving(id)) throw new Refusal('接口签名已失效', 70001)
    const payee = payeeOf(call)
    // Only a completed check blocks another attempt; with any other value the new data replaces
    // the old.
    if (payee.realName?.isCertification === 1) throw new Refusal('您已完成实名认证')
    if (!username || !isMobile(mobile)) throw new Refusal('认证信息不完整')
    // 18 characters, the last of which may be an X in either case.
    if (!/^\d{17}[\dX]$/i.test(icard)) throw new Refusal('身份证号码不正确')
    if (needsSignature(call) && !signature) throw new Refusal('请完成电子签名')
    // The lookups precede the assignment below, so one that throws leaves the payee unchanged.
    for (const file of [idCardJust, idCardBack]) call.world.files.find(file)
    if (signature) call.world.files.find(signature)
    const entered = { username, icard, mobile, sex, idCardJust, idCardBack, signature }
    // The check counts as passed immediately, which opens the card routes to this engineer.
    payee.realName = { ...entered, isCertification: 1 }
  }),

  handleOpen(api.spShowPic, ({ world, fields }) => {
    const { bytes, extension } = world.files.find(fields.id)
    return fileReply(bytes, `file${extension}`)
  }),

  handle(api.spUserBankCard, (call) => ({ data: payeeOf(call).cards })),
  handle(api.beforeBindingBankCard, (call) => void cardManager(call)),

  handle(api.bindBankCard, (call) => {
    const payee = cardManager(call)
    if (boundCard(payee)) throw new Refusal('您已绑定银行卡，请先解绑')
    // Cards unbound earlier remain in the list beside the new one.
    payee.cards.push({ ...cardFrom(payee, call.fields), id: randomUUID(), status: '1' })
  }),

  handle(api.changeBankCard, (call) => {
    const payee = cardManager(call)
    const card = boundCard(payee)
    if (!card) throw new Refusal('没有绑定银行卡')
    // Changes the card in place, keeping its id. `cardFrom` does its checks first, so invalid
    // input alters nothing.
    Object.assign(card, cardFrom(payee, call.fields))
  }),

  handle(api.unbindBankCard, (call) => {
    const card = boundCard(cardManager(call))
    // Covers the case of no bound card too: the id is then undefined and doesn't equal the one
    // sent.
    if (card?.id !== call.fields.id) throw new Refusal('银行卡不存在或已解绑')
    card.status = '0'
  }),

  // The sign-in page asks without a user, to learn where new engineers register.
  handleOpen(api.isHuichengjie, (call) => {
    // Without a user the general registration setting is returned; otherwise the answer depends on
    // whether the caller has a platform card.
    if (!call.fields.userId) return { data: call.world.registration.isHuichengjie }
    return { data: payeeOf(call).platformCard ? 1 : 0 }
  }),

  // Serves the signed form of the request too.
  handle(api.yzSpBank, (call) => {
    const payee = payeeOf(call)
    const { platformCard, realName } = payee
    if (!platformCard) throw new Refusal('您不是汇诚结用户')
    // A different holder is reported in the reply instead of being refused.
    if (platformCard.holder !== realName?.username) return { msg: 'err' }
    const { number } = platformCard
    // "ok" if the numbers agree. If they differ, or no card is bound, the platform's number is
    // sent back, which is the one `gxSpBank` accepts.
    return { msg: number === boundCard(payee)?.bankCardNumber ? 'ok' : number }
  }),

  handle(api.gxSpBank, (call) => {
    // Uses `payeeOf` directly, since `cardManager` would refuse the very engineers this is for.
    const payee = payeeOf(call)
    const card = boundCard(payee)
    const { bankCardNumber } = call.fields
    if (!card) throw new Refusal('没有绑定银行卡')
    if (bankCardNumber !== payee.platformCard?.number) throw new Refusal('卡号与汇诚结不一致')
    // Only the number changes; holder, bank and the other details of the bound card stay.
    card.bankCardNumber = bankCardNumber
  }),
]
