import { computed, type Ref } from 'vue'
import { useSave } from '@/composables/useSave'
import { write } from '@/core/request/write'
import { coordinatorMobileOf, type IncidentDetail } from '@/data/incident/order/incidentDetail'
import { midNumBind } from '@/data/incident/order/endpoints'
import { openLocation } from '@/platform/map'
import { toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'
import { phoneCall } from '@/platform/phoneCall'

/** A button of a card; without an action it is drawn inactive. */
export interface CardButton {
  text: string
  icon: string
  act?: () => unknown
}

/** The contact buttons of an order's cards. */
export function useContact(detail: Readonly<Ref<IncidentDetail | undefined>>) {
  const page = usePage()
  const { busy, save } = useSave()

  /** Calls the coordinator; no button without a phone number. */
  const titleButtons = computed<CardButton[]>(() => {
    const number = detail.value && coordinatorMobileOf(detail.value)
    return number ? [{ text: '联系协调', icon: 'service-o', act: () => phoneCall(number) }] : []
  })

  const customerButtons = computed<CardButton[]>(() => {
    const { latitude, longitude, address: name = '', mobile } = detail.value?.incCusInfo ?? {}
    return [
      { text: '导航', icon: 'guide-o', act: () => openLocation({ latitude, longitude, name }) },
      { text: '联系', icon: 'phone-o', act: mobile ? () => phoneCall(mobile) : undefined },
    ]
  })

  /**
   * Calls the creator of the technical upgrade. The back end connects the call and hides both
   * numbers.
   */
  function makeCall() {
    const sayCalling = () => toast('正在拨打,请稍后', 3000)
    if (busy.value) return sayCalling()
    void save({
      row: 'call',
      input: detail.value?.incBaseInfo.incidentId ?? '',
      send: (incidentId) => write(midNumBind, { incidentId }),
      reload: false,
      async accepted() {
        sayCalling()
        // The call takes a moment to arrive, and a second request would ring twice.
        await new Promise<void>((resolve) => page.later(5000, resolve))
      },
      leave: false,
    })
  }
  const creatorButtons: CardButton[] = [{ text: '联系', icon: 'phone-o', act: makeCall }]

  return { titleButtons, customerButtons, creatorButtons }
}
