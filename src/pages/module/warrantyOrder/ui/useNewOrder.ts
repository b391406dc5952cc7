import { computed, nextTick, watch } from 'vue'
import { useDraft } from '@/composables/oldDraft'
import { loadedData, useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/oldSave'
import { callApi } from '@/core/request'
import { is, listOf, type ServerCode } from '@/core/values'
import * as api from '@/data/paidOrders/endpoints'
import { blankOrder, linesOf, noPayee, orderBody, validateOrder } from '@/data/paidOrders/newOrder'
import { loadPayee } from '@/data/paidOrders/payee'
import { isDiscountTooHigh, pricesOf, settleDiscount } from '@/data/paidOrders/prices'
import type { WarrantyOrderAddRouteParam } from '@/data/paidOrders/routes'
import { modal, toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'

/** The state and the actions of the new-order page. */
export function useNewOrder(param: WarrantyOrderAddRouteParam) {
  const page = usePage()
  const isFreeSale = !is(param.type, 2)
  const { draft } = useDraft(`保外订单 ${param.incidentId ?? ''}`, blankOrder(param))

  // ---- Project and payee ------------------------------------------------------------------------

  const projects = useLoad(async () => {
    const answer = await callApi(api.getBwProjects)
    return answer && listOf(answer.data)
  })

  const payeeLoad = useLoad(
    () => {
      const { projectId } = draft.source
      return loadPayee(projectId, () => projectId === draft.source.projectId)
    },
    { lazy: true },
  )
  const payee = computed(() => payeeLoad.data ?? noPayee)
  let payeeLoaded = payeeLoad.reset()

  function chooseProject(projectId: ServerCode): void {
    const project = projects.data?.find(({ id }) => is(id, projectId))
    if (!project) return
    if (project.id !== draft.source.projectId)
      Object.assign(draft, { partList: [], serviceList: [] })
    Object.assign(draft.source, { projectId: project.id, projectName: project.projectShortname })
    payeeLoaded = payeeLoad.reset()
  }

  // ---- Prices and payment -----------------------------------------------------------------------

  const prices = computed(() => pricesOf(linesOf(draft), draft.discount))

  function limitDiscount(): void {
    if (isDiscountTooHigh(draft.discount, prices.value.totalPrice)) draft.discount = '0'
  }
  watch(() => prices.value.totalPrice, limitDiscount)

  async function typeDiscount(typed: string): Promise<void> {
    draft.discount = typed
    if (!isDiscountTooHigh(typed, prices.value.totalPrice)) return
    toast('折扣金额需小于当前价格')
    // The field must first take the typed text, or it would not show the change back to "0".
    await nextTick()
    limitDiscount()
  }

  /** Returns whether the typed discount had to be corrected. */
  function leaveDiscount(): boolean {
    const { discount, notice } = settleDiscount(draft.discount)
    draft.discount = discount
    limitDiscount()
    if (notice) toast(notice, 2500)
    return !!notice
  }

  const optionsLoad = useLoad(() => callApi(api.getPaymentOptions))
  const options = computed(() => ({
    modes: listOf(optionsLoad.data?.payment),
    subTypes: listOf(optionsLoad.data?.payment2Type),
    invoiceContents: listOf(optionsLoad.data?.bwTnvoiceContent),
  }))
  const payment = computed({
    get: () => (draft.payment === '' ? (options.value.modes[0]?.value ?? '') : draft.payment),
    set(mode) {
      if (!is(mode, payment.value)) Object.assign(draft, { payment: mode, payment2Type: '' })
    },
  })
  const offersSubTypes = computed(() => {
    const second = options.value.modes[1]
    return !!second && is(payment.value, second.value)
  })

  // ---- Submission -------------------------------------------------------------------------------

  async function sendOrder() {
    await payeeLoaded
    // A payee that a lost connection has withheld is asked for again, never sent empty.
    if (!(await loadedData(payeeLoad))) return undefined
    if (leaveDiscount()) return undefined
    const form = { ...draft, payment: payment.value }
    const validationError = validateOrder(form, payee.value, isFreeSale)
    if (validationError) return void toast(validationError)
    if (prices.value.totalPrice <= 0) return undefined

    const answer = await callApi(api.saveBwOrder, orderBody(form, payee.value))
    if (!answer) return undefined
    const isStored = is(answer.sts, 1) || is(answer.sts, 2)
    if (isStored) {
      // The page stays below the order's detail; emptied, it can't send the same order again.
      Object.assign(draft, blankOrder(param))
      if (isFreeSale) payeeLoaded = payeeLoad.reset()
    }
    if (!is(answer.sts, 1)) await modal({ content: answer.msg, cancel: false })
    return isStored && answer
  }

  const { busy, save } = useSave()
  function addBw() {
    let stored = { id: '', sts: '' as ServerCode }
    return save({
      send: sendOrder,
      accepted: ({ id, sts }) => (stored = { id, sts }),
      leave: () =>
        page.open('pages/module/warrantyOrder/orderDetail', { param: { ...stored, type: 0 } }),
    })
  }

  return {
    draft,
    isFreeSale,
    projects,
    chooseProject,
    payee,
    prices,
    typeDiscount,
    leaveDiscount,
    options,
    payment,
    offersSubTypes,
    busy,
    addBw,
  }
}
