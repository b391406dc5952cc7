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

  /**
   * A deletion posts the ids that are shown, so the old range must not outlive a save, even if the
   * reload fails. An unconfirmed write reloads too: its answer may have been lost.
   */
  const reloadAfterWrite = (isSaved: boolean) => (isSaved ? area.reset() : area.reload())

  const remove = (districts: RangeNode[], question: string) =>
    run(async () => {
      if (!area.data || !(await modal({ content: question }))) return
      const idList = listOf(area.data.idList).filter(
        (id) => !districts.some((district) => is(id, district.id)),
      )
      const isSaved = Boolean(await callApi(saveUserReceivingArea, { areaIds: idList.join() }))
      if (isSaved) toast('删除成功')
      await reloadAfterWrite(isSaved)
    })

  return {
    area,
    reloadAfterWrite,
    deleteOneCityEv: (district: RangeNode) =>
      remove([district], `您确定要删除${district.text}这一项吗?`),
    /** Deletes all districts of a city. No control offers it yet. */
    deleteEv: (city: RangeNode) =>
      remove(listOf(city.children), `您确定要删除${city.text}这一列吗?`),
  }
}
