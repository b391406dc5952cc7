import { computed, ref, shallowRef } from 'vue'
import { is, type OrEmpty } from '@/core/values'
import { districtsOf, type AreaDistrict, type AreaNode } from '@/data/home/serviceArea'

/** The marks that the user sets in the area picker, on a copy of the loaded ones. */
export function useAreaChoice() {
  const districts = ref<AreaDistrict[]>([])
  /** The one city whose districts are offered. */
  const city = shallowRef<AreaNode>()
  const offered = computed(() => districts.value.filter((one) => is(city.value?.id, one.city.id)))
  const marked = computed(() => districts.value.filter(({ checked }) => checked))

  function start(tree: OrEmpty<AreaNode[]>): void {
    districts.value = districtsOf(tree)
    city.value = (marked.value[0] ?? districts.value.at(-1))?.city
  }

  const toggle = (district: AreaDistrict) => void (district.checked = !district.checked)
  const clear = () => marked.value.forEach(toggle)

  // The picker has no controls for the search and the province switch yet.

  const search = (keyword: string) =>
    districts.value.filter(
      (one) => keyword && [one, one.city, one.province].some(({ text }) => text.includes(keyword)),
    )

  function chooseResult(district: AreaDistrict): void {
    city.value = district.city
    toggle(district)
  }

  function showProvince(id: string): void {
    city.value = districts.value.find(({ province }) => is(province.id, id))?.city
  }

  return { city, offered, marked, start, toggle, clear, search, chooseResult, showProvince }
}
