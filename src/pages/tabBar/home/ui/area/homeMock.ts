/*
 * Loads the engineer's service area once a caller asks for it, and saves a new choice of
 * districts. `area` and `isGated` are computed from the loaded answer, while a watcher copies
 * parts of it to the cache and the store before it calls `loaded`. A save ends in a reload, so the
 * districts shown come from the server and not from the picker.
 */
import { computed, ref, watch } from 'vue'
import { useFileDown } from '@/composables/files/fileDown'
import { useLoad } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { $cache } from '@/core/cache'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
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

  // Empty data becomes undefined, the same as a failed call.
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
      // `area` is computed from the same answer, so it is already up to date here. Without an id
      // in the answer, the cached one stays.
      const { baoMingAreaId } = area.value
      if (baoMingAreaId !== undefined) $cache.put('baoMingAreaId', baoMingAreaId)
      $store.productLine = serviceBrandsOf(listOf(data?.list), fileUrl)
      isTogFlagClt.value = isGated.value
      loaded()
    },
  )

  const getUserReceivingArea = (showsLoading = false) =>
    showsLoading ? withLoading('加载中...', info.reload) : info.reload()

  const { save } = useSave()
  const saveDistricts = (districts: AreaDistrict[]) =>
    save({
      input: joinIds(districts),
      // No chosen district joins to an empty string, which is refused with this message.
      validate: (areaIds) => (areaIds ? undefined : '选择服务区域'),
      send: (areaIds) => write(modifyServerArea, { areaIds }),
      reload: info.reload,
      // `area` follows `info`, so after a reload this compares the server's districts with the ids
      // that were sent.
      isDone: (areaIds) => joinIds(area.value.districts) === areaIds,
      accepted: (answer) => void (answer && getUserReceivingArea(true)),
      leave: false,
    })

  return { info, area, isGated, isTogFlagClt, getUserReceivingArea, saveDistricts }
}
