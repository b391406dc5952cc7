import type { HttpResponse } from '@/core/http'
import { $store } from '@/core/store'
import { postFault } from '@/data/incident/requests'
import { modal, toast } from '@/platform/overlays'
import { frontPath, usePage } from '@/platform/pages'

interface StepEnd {
  /** What the server's yes changes elsewhere. It does so at once, also when the user has left. */
  accepted?: () => void
  notice: string
  /** Where the page leads when the notice has been read. */
  leave: () => void
}

/** For the pages on which a step of an order ends: what follows what they post. */
export function useStepEnd() {
  const page = usePage()
  /** Who has gone back to the order meanwhile doesn't stay there either. */
  const isHere = () => page.isOpen() || frontPath() === 'pages/module/workorder/detail'

  /** Tells whether the server has accepted. If not, the user has read why and can try again. */
  return async (
    answer: Promise<HttpResponse | undefined>,
    { accepted, notice, leave }: StepEnd,
  ): Promise<boolean> => {
    const fault = postFault(await answer)
    // An answer that was lost may have been a yes: the order and the lists are read anew anyway.
    $store.flagImgAppGenXin = true
    $store.isWrokerGenXiin = true
    if (fault) {
      toast(fault, 3000)
      return false
    }
    accepted?.()
    await modal({ content: notice, cancel: false })
    if (isHere()) leave()
    return true
  }
}
