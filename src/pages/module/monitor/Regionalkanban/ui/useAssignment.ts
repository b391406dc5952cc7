/*
 * Leads the user from a station list to an engineer list and, once the assignment is accepted, to
 * the step 'done'. Both lists build their requests from shared state: the search keyword, the
 * settlement switch and the chosen station. The functions therefore change that state first and
 * reset the list of the current step afterwards. The selection lives in the rows themselves, as
 * `isSelect`, and is read from there when the user goes on or confirms.
 */
import { computed, reactive, ref } from 'vue'
import { untick, useScollerSimple } from '@/composables/scollerSimple'
import { useDraft } from '@/composables/useDraft'
import { useSave } from '@/composables/useSave'
import { callApi } from '@/core/request'
import { write } from '@/core/request/write'
import { is, listOf } from '@/core/values'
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
  getIncList,
  searchEngineer,
} from '@/data/coordination/endpoints'
import { toAssign } from '@/data/coordination/toDo'
import { toast } from '@/platform/overlays'

/** The steps of the assignment wizard. `onSent` runs when the order may have been assigned. */
export function useAssignment(
  order: { incidentId: string; incidentCode: string },
  seed: AssignmentSeed,
  onSent: () => void,
) {
  const { incidentId } = order
  const step = ref<'station' | 'engineer' | 'done'>('station')
  // The key joins the order and its current activity, so the same order gets a separate draft in
  // another activity. The engineer is left out because it comes from the marked row.
  const { draft: form } = useDraft<Omit<AssignmentForm, 'engineer'>>(
    `assignment ${incidentId} ${seed.currentActivity}`,
    { selfSettled: false, money: '', bill: '' },
  )
  const matchesArea = ref(false)
  const seachname = ref('')
  // The trimmed text that requests send. A change to `seachname` has no effect on them until
  // `reloadList` copies it here.
  let keyword = ''
  /** The user has skipped the stations, and must type an engineer's whole name or account. */
  const isAccurateSearch = ref(false)
  /** Limits the engineers to the station of step 1, until a search or a switch widens the list. */
  let wangdianid = ''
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
    stationId: wangdianid,
    isAccurateSearch: Number(isAccurateSearch.value),
  }))
  // The step 'done' gives the engineers too.
  const list = computed(() => (step.value === 'station' ? stations : engineers))
  void stations.reset()

  // Reads the old mark before `untick` runs on the list, then inverts it. Tapping a marked row
  // therefore unmarks it instead of marking it again.
  function mark(row: { isSelect: boolean }) {
    const wasMarked = row.isSelect
    untick(list.value.scrollerData)
    row.isSelect = !wasMarked
  }

  function search() {
    wangdianid = ''
    if (!seachname.value.trim()) return toast('搜索不能为空')
    reloadList()
  }

  function reloadList() {
    keyword = seachname.value.trim()
    void list.value.reset()
  }

  // Empties the search text, which both steps share, and loads nothing. `previousStep` thus
  // returns to the stations as they were loaded, while `startOver` and `listEngineers` reload
  // afterwards.
  function goTo(next: 'station' | 'engineer') {
    seachname.value = keyword = ''
    step.value = next
  }

  // With a station id such as '7', the request carries that station and `isAccurateSearch: 0`.
  // Without one it carries an empty station and 1. The step must change before `reloadList`, which
  // resets the list of the current step.
  function listEngineers(ofStation = '') {
    wangdianid = ofStation
    isAccurateSearch.value = ofStation === ''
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
    wangdianid = ''
    reloadList()
  }

  /** Whether the order has left the to-do list; `undefined` if that can't be loaded. */
  async function isAssigned(): Promise<boolean | undefined> {
    // Searches by the order's code but decides by its id, so another order in the answer doesn't
    // count as this one.
    const answer = await callApi(getIncList, {
      pageNo: 1,
      pageSize: 10,
      searchType: '我的待办',
      searchValue: toAssign,
      search: order.incidentCode,
    })
    return answer && !listOf(answer.rows).some(({ id }) => is(id, incidentId))
  }

  const { busy, save } = useSave()
  const confirm = () =>
    save({
      input: { ...form, engineer: engineers.scrollerData.find(({ isSelect }) => isSelect) },
      draft: form,
      // `entered` is a copy of the form, so emptying the field here doesn't hide the negative
      // amount from the check that follows.
      validate(entered) {
        if (hasNegativeIncome(entered)) form.money = ''
        return validateAssignment(seed, entered)
      },
      send: (entered) => write(assignIncTask, assignmentRecordOf(incidentId, seed, entered)),
      changed: onSent,
      reload: false,
      isDone: isAssigned,
      // The answer or its incident may be absent. The code shown at the end then falls back to the
      // one that the wizard was opened with.
      accepted(answer) {
        const { incidentCode: code, incidentCod } = answer?.incident || {}
        incidentCode.value = code || incidentCod || order.incidentCode
        step.value = 'done'
      },
      leave: false,
    })

  return reactive({
    step,
    form,
    matchesArea,
    seachname,
    isAccurateSearch,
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
    confirm,
  })
}
