import { onBack, usePage } from '@/platform/pages'

/** Makes "back" replace the page with a freshly loaded order list. */
export function backToOrderList(): void {
  const page = usePage()
  onBack(() => {
    page.replace('pages/module/warrantyOrder/orderList')
    return true
  })
}
