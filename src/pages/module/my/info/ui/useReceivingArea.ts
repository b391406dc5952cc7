import { useBusy } from '@/composables/useBusy'
import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { is, listOf } from '@/core/values'
import { getUserReceivingArea, saveUserReceivingArea } from '@/data/profile/endpoints'
import type { RangeNode } from '@/data/profile/records'
import { modal, toast } from '@/platform/overlays'

/** The receiving range, and the deletion of districts from it. It loads on `area.reload()`. */
export function useReceivingArea() {
  const area = useLoad(() => callApi(getUserReceivingArea), { lazy: true })
  const { run } = useBusy()

  const remove = (districts: RangeNode[], question: string) =>
    run(async () => {
      if (!area.data || !(await modal({ content: question }))) return
      const idList = listOf(area.data.idList).filter(
        (id) => !districts.some((district) => is(id, district.id)),
      )
      if (await callApi(saveUserReceivingArea, { areaIds: idList.join() })) {
        toast('删除成功')
        // Should the reload fail, the next deletion must not bring these districts back.
        area.data = { ...area.data, idList }
      }
      await area.reload()
    })

  return {
    area,
    deleteOneCityEv: (district: RangeNode) =>
      remove([district], `您确定要删除${district.text}这一项吗?`),
    /** Deletes all districts of a city. No control offers it yet. */
    deleteEv: (city: RangeNode) =>
      remove(listOf(city.children), `您确定要删除${city.text}这一列吗?`),
  }
}
