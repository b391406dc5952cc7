import { ref } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { callApi } from '@/core/request'
import { settings } from '@/core/settings'
import { listOf } from '@/core/values'
import { getProProductLineStatisticsInfosToWeChat } from '@/data/reports/endpoints'
import { sectionsOf } from '@/data/reports/productLines'
import { taskRowsOf } from '@/data/reports/tasks'

export const taskTab = 3

/** The four tabs of the product-line statistics. The first loads at once. */
export function useStatistics(date: string) {
  const captions = ref(['智能服务', 'KTR战略', settings.reportTabCaption, '任务情况'])
  /** The marked tab. The shown one is `load.data.tab`, which follows when the answer arrives. */
  const marked = ref(0)

  async function loadTab() {
    const tab = marked.value
    const answer = await callApi(getProProductLineStatisticsInfosToWeChat, {
      date,
      statisticType: tab + 1,
    })
    if (!answer) return undefined
    const blocks = listOf(answer.data)
    captions.value = captions.value.map((old, index) => blocks[index]?.businessTypeName || old)
    return {
      tab,
      businessType: blocks[tab]?.businessType,
      sections: tab === taskTab ? [] : sectionsOf(blocks[tab], tab),
      tasks: tab === taskTab ? taskRowsOf(blocks, settings.reportDirector) : [],
    }
  }
  const load = useLoad(loadTab)

  async function choose(tab: number) {
    marked.value = tab
    await load.reload()
    // After a failure the former tab is still shown.
    if (marked.value === tab) marked.value = load.data?.tab ?? tab
  }

  return { captions, marked, load, choose }
}
