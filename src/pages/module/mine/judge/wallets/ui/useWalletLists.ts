/*
 * Loads four lists on creation and keeps the selection as `isSelect` flags on the rows of the
 * second one. `selected` is derived from those flags, so `toggle`, `selectAll` and `select` only
 * write flags. `footer.allSelect` outlasts a single call: while it is set, rows that arrive later
 * pass through `applySelectAll` too.
 */
import { computed, reactive } from 'vue'
import { useScollerSimple, type ListOptions } from '@/composables/scollerSimple'
import type { Endpoint, Rows } from '@/core/request/endpoint'
import { readDirect } from '@/core/request'
import { is } from '@/core/values'
import * as api from '@/data/wallet/endpoints'
import type { Earning, EarningKind, Stage } from '@/data/wallet/records'
import { canSelect, isOtherLine, type Selectable } from '@/data/wallet/withdrawal'
import { toast } from '@/platform/overlays'

export type WalletLists = ReturnType<typeof useWalletLists>

/** The four lists of the commissions or of the incentives, and the selection to withdraw. */
export function useWalletLists(kind: EarningKind) {
  function useList<Row extends { id: string }>(
    endpoint: Endpoint<api.WalletListFields, Rows<Row>, 'form'>,
    type: Stage,
    options?: ListOptions<Row>,
  ) {
    // Eight lists load at once, so a failure shows in its list and not as a toast.
    const list = useScollerSimple<Row>(
      async (page) => {
        // Kind 0 turns into `undefined`, so `tc` has a value only for other kinds.
        const answer = await readDirect(endpoint, { ...page, type, tc: kind || undefined })
        return answer as Rows<Row> | undefined
      },
      undefined,
      { uniqueBy: ({ id }) => String(id), ...options },
    )
    // Starts before `footer` and `selected` exist, which works because rows arrive only after an
    // awaited request.
    void list.reset()
    return list
  }

  const lists = [
    useList(api.getSpIncidentList2, 0),
    useList(api.getSpIncidentList2, 1, { arrived: applySelectAll }),
    useList(api.getSpWithdrawalBatchesList, 2),
    useList(api.getSpWithdrawalBatchesList, 3),
  ] as const
  const [, withdrawable, inProgress] = lists

  const footer = reactive({
    allSelect: false,
    highlighted: 'selectAll',
  })
  const selected = computed((): Earning[] =>
    withdrawable.scrollerData.filter((row) => row.isSelect),
  )

  function applySelectAll(rows: Selectable[]): void {
    if (!footer.allSelect) return
    // Taken once, since `selected` can change as flags are written and each row must be judged
    // against the same selection.
    const before = selected.value
    for (const row of rows) row.isSelect = canSelect(kind, row, before)
  }

  function toggle(row: Selectable): void {
    // Otherwise the next rows to arrive would be selected as well.
    footer.allSelect = false
    if (isOtherLine(kind, row, selected.value)) toast('请选择同一个类型工单')
    else if (canSelect(kind, row, selected.value)) row.isSelect = !row.isSelect
  }

  function selectAll(): void {
    footer.highlighted = 'selectAll'
    // For kind 0 a row that is already selected has to settle the type first.
    if (kind === 0 && !selected.value.length) return toast('请选择一种类型工单')
    // Must precede the call, which does nothing while the flag is off.
    footer.allSelect = true
    applySelectAll(withdrawable.scrollerData)
  }

  /** Selects exactly these rows, as far as they are listed and can be withdrawn. */
  function select(rows: readonly Earning[]): void {
    // The empty list below makes `canSelect` ignore the current selection. Given ids 3 and 9 while
    // 3 and 4 are listed, at most 3 ends up selected; given no rows, the selection is cleared.
    footer.allSelect = false
    for (const row of withdrawable.scrollerData)
      row.isSelect = canSelect(kind, row, []) && rows.some(({ id }) => is(id, row.id))
  }

  return { kind, lists, withdrawable, inProgress, footer, selected, toggle, selectAll, select }
}
