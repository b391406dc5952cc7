import { onBack, usePage } from '@/platform/pages'

/** Makes "back" lead to the order list, which reloads, over the forms in between. */
export function backToOrderList(): void {
  const page = usePage()
  onBack(() => {
    page.returnTo('pages/module/warrantyOrder/orderList')
    return true
  })
}
