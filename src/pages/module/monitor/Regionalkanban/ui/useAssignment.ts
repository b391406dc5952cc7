import { computed, reactive, ref } from 'vue'
import { useScollerSimple } from '@/composables/scollerSimple'
import { useBusy } from '@/composables/useBusy'
import { useDraft } from '@/composables/oldDraft'
import { callApi } from '@/core/request'
import {
  assignmentRecordOf,
  hasNegativeIncome,
  validateAssignment,
  type AssignmentForm,
  type AssignmentSeed,
} from '@/data/coordination/assignment'
import {
  assignIncTask,
  getCoordinateSelectionStation,
  searchEngineer,
} from '@/data/coordination/endpoints'
import { toast } from '@/platform/overlays'

/** The steps of the assignment wizard. `onSent` runs after every request, accepted or not. */
export function useAssignment(incidentId: string, seed: AssignmentSeed, onSent: () => void) {
  const step = ref<'station' | 'engineer' | 'done'>('station')
  const { draft: form } = useDraft<Omit<AssignmentForm, 'engineer'>>(
    `assignment ${incidentId}`,
    { selfSettled: false, money: '', bill: '' },
    { dropOnLeave: true },
  )
  const matchesArea = ref(false)
  const seachname = ref('')
  let keyword = ''
  /** The station whose engineers are listed; empty for the exact search over all stations. */
  const stationId = ref('')
  const incidentCode = ref('')

  const stations = useScollerSimple(getCoordinateSelectionStation, () => ({
    serviceType: seed.serviceType ?? '',
    areaId: matchesArea.value ? seed.areaId : '',
    isSpServiceStation: form.selfSettled ? ('1' as const) : ('0' as const),
    serviceStationName: keyword,
    projectId: seed.projectId,
  }))
  const engineers = useScollerSimple(searchEngineer, () => ({
    isFree: Number(form.selfSettled),
    isSp: Number(form.selfSettled),
    isOpenSslOrder: -1,
    engineer: keyword,
    stationId: stationId.value,
    isAccurateSearch: Number(!stationId.value),
  }))
  const list = computed(() => (step.value === 'station' ? stations : engineers))
  void stations.reset()

  function mark(row: { isSelect: boolean }) {
    const wasMarked = row.isSelect
    for (const one of list.value.scrollerData) one.isSelect = false
    row.isSelect = !wasMarked
  }

  function search() {
    if (!seachname.value.trim()) return toast('搜索不能为空')
    reloadList()
  }

  function reloadList() {
    keyword = seachname.value.trim()
    void list.value.reset()
  }

  function goTo(next: 'station' | 'engineer') {
    seachname.value = keyword = ''
    step.value = next
  }

  function listEngineers(ofStation = '') {
    stationId.value = ofStation
    goTo('engineer')
    reloadList()
  }

  function nextStep() {
    const station = stations.scrollerData.find(({ isSelect }) => isSelect)
    if (station) listEngineers(station.id)
    else toast('请选择网点')
  }

  function toggleArea() {
    matchesArea.value = !matchesArea.value
    if (matchesArea.value) reloadList()
  }

  function toggleSettlement() {
    form.selfSettled = !form.selfSettled
    reloadList()
  }

  const { busy, run } = useBusy()
  async function assign() {
    const entered = { ...form, engineer: engineers.scrollerData.find(({ isSelect }) => isSelect) }
    const validationError = validateAssignment(seed, entered)
    if (hasNegativeIncome(entered)) form.money = ''
    if (validationError) return toast(validationError)

    const answer = await callApi(assignIncTask, assignmentRecordOf(incidentId, seed, entered))
    onSent()
    if (!answer) return
    const incident = answer.incident || {}
    incidentCode.value = incident.incidentCode || incident.incidentCod || ''
    step.value = 'done'
  }

  return reactive({
    step,
    form,
    matchesArea,
    seachname,
    stationId,
    incidentCode,
    stations,
    engineers,
    busy,
    mark,
    search,
    nextStep,
    toggleArea,
    toggleSettlement,
    searchAllEngineers: () => listEngineers(),
    previousStep: () => goTo('station'),
    startOver() {
      goTo('station')
      reloadList()
    },
    confirm: () => run(assign),
  })
}
