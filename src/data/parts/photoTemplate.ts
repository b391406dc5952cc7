import { is, type ServerCode } from '@/core/values'
import type { SysFile } from '../files/records'

type Slot = 1 | 2 | 3

/**
 * A project's rules for returns. Each of its three photo slots has a switch (`tfmbqy`), a required
 * flag (`tfmbbt`), a name (`tfmbmc`) and the file id of a sample photo (`tfmbzp`).
 */
export type ReturnPhotoTemplate = Partial<
  { isPartReturnDesc: ServerCode; partReturnDesc: string } & Record<
    `tfmbqy${Slot}` | `tfmbbt${Slot}`,
    ServerCode
  > &
    Record<`tfmbmc${Slot}` | `tfmbzp${Slot}`, string>
>

/** The name (`tfzpmc`) and the photo id (`tfzp`) of each slot, as a return sends them. */
export type SlotFields = Record<`tfzpmc${Slot}` | `tfzp${Slot}`, string>

/** The photos by slot number; each list holds at most one. */
export type SlotPhotos = Record<Slot, SysFile[]>

export const noSlotPhotos = (): SlotPhotos => ({ 1: [], 2: [], 3: [] })

export const usesTemplate = (template: ReturnPhotoTemplate): boolean =>
  is(template.isPartReturnDesc, 1)

/** The slots that a return form shows, in order. */
export const slotsOf = (template: ReturnPhotoTemplate) =>
  ([1, 2, 3] as const)
    .filter((slot) => usesTemplate(template) && is(template[`tfmbqy${slot}`], 1))
    .map((slot) => ({
      slot,
      name: template[`tfmbmc${slot}`] ?? '',
      required: is(template[`tfmbbt${slot}`], 1),
      sample: template[`tfmbzp${slot}`] ?? '',
    }))

export function validateSlots(template: ReturnPhotoTemplate, photos: SlotPhotos) {
  const empty = slotsOf(template).find(({ slot, required }) => required && !photos[slot].length)
  return empty && `${empty.name}不能为空`
}

/** The names are sent for all slots, also for those that are switched off. */
export const slotFieldsOf = (template: ReturnPhotoTemplate, photos: SlotPhotos): SlotFields => ({
  tfzpmc1: template.tfmbmc1 ?? '',
  tfzpmc2: template.tfmbmc2 ?? '',
  tfzpmc3: template.tfmbmc3 ?? '',
  tfzp1: photos[1][0]?.id ?? '',
  tfzp2: photos[2][0]?.id ?? '',
  tfzp3: photos[3][0]?.id ?? '',
})
