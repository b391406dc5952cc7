import { computed, ref, watch } from 'vue'
import { useFileDown } from '@/composables/files/fileDown'
import { useLoad } from '@/composables/useLoad'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { $store } from '@/core/store'
import { joinIds, listOf } from '@/core/values'
import { getServerArea, modifyServerArea } from '@/data/home/endpoints'
import { awaitsApproval, serviceAreaOf, type AreaDistrict } from '@/data/home/serviceArea'
import { serviceBrandsOf } from '@/data/profile/skills'
import { withLoading } from '@/platform/overlays'

/** The engineer's service area and receiving information. `loaded` runs after each successful load. */
export function useHomeMock(loaded: () => unknown) {
  const { fileUrl } = useFileDown()
  // A form that was left unsaved on an earlier home page must not keep this one from loading.
  $store.isProShuaXin = true

  const info = useLoad(async () => (await callApi(getServerArea))?.data || undefined, {
    lazy: true,
  })
  const area = computed(() => serviceAreaOf(info.data?.children))
  const isGated = computed(() => !!info.data && awaitsApproval(info.data))
  /** The receiving form is shown. */
  const isTogFlagClt = ref(false)

  watch(
    () => info.data,
    (data) => {
      const { baoMingAreaId } = area.value
      if (baoMingAreaId !== undefined) $cache.put('baoMingAreaId', baoMingAreaId)
      $store.productLine = serviceBrandsOf(listOf(data?.list), fileUrl)
      isTogFlagClt.value = isGated.value
      loaded()
    },
  )

  const getUserReceivingArea = (showsLoading = false) =>
    showsLoading ? withLoading('加载中...', info.reload) : info.reload()

  /** Resolves to whether the server accepted. It may have saved without answering, so always reload. */
  async function saveDistricts(districts: AreaDistrict[]): Promise<boolean> {
    const isSaved = !!(await callApi(modifyServerArea, { areaIds: joinIds(districts) }))
    void getUserReceivingArea(isSaved)
    return isSaved
  }

  return { info, area, isGated, isTogFlagClt, getUserReceivingArea, saveDistricts }
}
