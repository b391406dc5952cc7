import { computed, nextTick, watch } from 'vue'
import { useDraft } from '@/composables/useDraft'
import { loadedData, useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { is, listOf, type ServerCode } from '@/core/values'
import * as api from '@/data/paidOrders/endpoints'
import { blankOrder, linesOf, noPayee, orderBody, validateOrder } from '@/data/paidOrders/newOrder'
import type { OrderForm } from '@/data/paidOrders/newOrder'
import { loadPayee } from '@/data/paidOrders/payee'
import { isDiscountTooHigh, pricesOf, settleDiscount } from '@/data/paidOrders/prices'
import type { WarrantyOrderAddRouteParam } from '@/data/paidOrders/routes'
import { modal, toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import { refuseBySts } from './refuseBySts'

/** The state and the actions of the new-order page. */
export function useNewOrder(param: WarrantyOrderAddRouteParam) {
  const page = usePage()
  const isFreeSale = !is(param.type, 2)
  const { draft, drop } = useDraft(`保外订单 ${param.incidentId ?? ''}`, blankOrder(param))

  // ---- Project and payee ------------------------------------------------------------------------

  const projects = useLoad(async () => {
    const answer = await callApi(api.getBwProjects)
    return answer && listOf(answer.data)
  })

  const payeeLoad = useLoad(
    () => {
      const { projectId } = draft.source
      return loadPayee(projectId, () => is(projectId, draft.source.projectId))
    },
    { lazy: true },
  )
  const payee = computed(() => payeeLoad.data ?? noPayee)
  watch(() => draft.source, payeeLoad.reset, { immediate: true, flush: 'sync' })

  function chooseProject(projectId: ServerCode): void {
    const project = projects.data?.find(({ id }) => is(id, projectId))
    if (!project) return
    if (!is(project.id, draft.source.projectId)) {
      Object.assign(draft, { partList: [], serviceList: [] })
    }
    draft.source = { ...draft.source, projectId: project.id, projectName: project.projectShortname }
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
  /** Until the user chooses, the first mode counts. */
  const paymentOf = ({ payment }: OrderForm) =>
    payment === '' ? (options.value.modes[0]?.value ?? '') : payment
  const payment = computed({
    get: () => paymentOf(draft),
    set(mode) {
      if (!is(mode, payment.value)) Object.assign(draft, { payment: mode, payment2Type: '' })
    },
  })
  const offersSubTypes = computed(() => {
    const second = options.value.modes[1]
    return !!second && is(payment.value, second.value)
  })

  // ---- Submission -------------------------------------------------------------------------------

  /** Completes the order with its payee and payment mode; what has failed to load is asked again. */
  async function bodyOf(entered: OrderForm) {
    const [loadedPayee, hasOptions] = await Promise.all([
      loadedData(payeeLoad),
      optionsLoad.current(),
    ])
    if (!loadedPayee || !hasOptions || !page.isInFront()) return undefined
    const form = { ...entered, payment: paymentOf(entered) }
    const validationError = is(entered.source.projectId, draft.source.projectId)
      ? validateOrder(form, loadedPayee, isFreeSale)
      : '项目已更改，请重新提交'
    if (validationError) return void toast(validationError)
    const body = orderBody(form, loadedPayee)
    return Number(body.totalPrice) > 0 && body
  }

  const { busy, save } = useSave()
  async function addBw(): Promise<void> {
    if (busy.value || leaveDiscount()) return
    let stored = { id: '', sts: '' as ServerCode }
    const isStored = await save({
      input: draft,
      prepare: bodyOf,
      creates: true,
      send: async (_, body) => refuseBySts(await write(api.saveBwOrder, body), [1, 2]),
      reload: false,
      async accepted({ id, sts, msg }) {
        stored = { id, sts }
        if (is(sts, 2)) await modal({ content: msg, cancel: false })
        else if (!page.isOpen()) toast('提交成功')
      },
      leave: () =>
        page.open('pages/module/warrantyOrder/orderDetail', { param: { ...stored, type: 0 } }),
    })
    // The page stays below the order's detail, so changes made after the tap must go too.
    if (isStored) drop()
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
    optionsLoad,
    options,
    payment,
    offersSubTypes,
    busy,
    addBw,
  }
}
