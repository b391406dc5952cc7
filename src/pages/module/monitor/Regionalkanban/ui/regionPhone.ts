/*
 * Checks a region's phone number and sends it to the server through the shared save steps. The
 * write counts as done when the region list holds the same id with the same phone. Acceptance
 * reloads that list first and then ends the editing, so the new number is requested before the
 * editor closes.
 */
import type { Load } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { write } from '@/core/request/write'
import { is } from '@/core/values'
import { invalidMobileText, isMobile } from '@/core/values/mobile'
import { upResponsibleUserMobile } from '@/data/coordination/endpoints'
import type { SysRegion } from '@/data/coordination/records'

function validatePhone(phone: string): string | undefined {
  if (!phone) return '请输入手机号'
  return isMobile(phone) ? undefined : invalidMobileText
}

/** Saves a region's phone. `close` ends the editing once the server has accepted it. */
export function useRegionPhone(regions: Load<SysRegion[]>, notice: string) {
  const { isBusy, save } = useSave()
  const savePhone = (id: string, phone: string, close: () => void) =>
    save({
      row: id,
      validate: () => validatePhone(phone),
      send: () => write(upResponsibleUserMobile, { responsibleUserMobile: phone, id }),
      reload: regions.reload,
      // Without loaded regions this gives `undefined` instead of false, which keeps "can't tell"
      // apart from "not stored".
      isDone: () =>
        regions.data?.some(
          (region) => is(region.id, id) && is(region.responsibleUserMobile, phone),
        ),
      notice,
      async accepted() {
        await regions.reload()
        close()
      },
      leave: false,
    })
  return { isBusy, savePhone }
}
