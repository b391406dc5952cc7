import { loadedData, useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { is, joinIds, listOf } from '@/core/values'
import { getUserReceivingArea, saveUserReceivingArea } from '@/data/profile/endpoints'
import type { RangeNode } from '@/data/profile/records'

/** The receiving range, and the writes that change it. It loads on `area.reload()`. */
export function useReceivingArea() {
  const area = useLoad(() => callApi(getUserReceivingArea), { lazy: true })
  const storedIds = () => listOf(area.data?.idList)
  const isStored = ({ id }: RangeNode) => storedIds().some((stored) => is(stored, id))

  const { save } = useSave()
  const commonSteps = {
    reload: area.reload,
    accepted: () => void area.reset(),
    leave: false,
  } as const

  const replace = (input: RangeNode[]) =>
    save({
      input,
      send: (districts) =>
        write(saveUserReceivingArea, { areaIds: joinIds(districts) }, { loading: true }),
      isDone: (districts) => districts.length === storedIds().length && districts.every(isStored),
      ...commonSteps,
    })

  const remove = (input: RangeNode[], confirm: string) =>
    save({
      input,
      holds: false,
      // A deletion sends the remaining ids, so it must not start from an outdated range.
      prepare: () => loadedData(area),
      confirm,
      send(districts, { idList }) {
        const remaining = listOf(idList).filter((id) => !districts.some((one) => is(one.id, id)))
        return write(saveUserReceivingArea, { areaIds: remaining.join() })
      },
      isDone: (districts) => !districts.some(isStored),
      notice: '删除成功',
      ...commonSteps,
    })

  return {
    area,
    replace,
    deleteOneCityEv: (district: RangeNode) =>
      remove([district], `您确定要删除${district.text ?? ''}这一项吗?`),
    /** Deletes all districts of a city. No control offers it yet. */
    deleteEv: (city: RangeNode) =>
      remove(listOf(city.children), `您确定要删除${city.text ?? ''}这一列吗?`),
  }
}
