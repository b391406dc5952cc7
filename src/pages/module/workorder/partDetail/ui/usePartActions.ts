/*
 * Turns taps on the part cards into either a form page or a confirmed write. Each of the two
 * `actOn` functions takes the relation that a card shows and the name of an action. Form actions
 * open a page with the ids it needs, while deletions and cancellations go through one shared
 * helper. The checks given to that helper look the relation up again in `parts.data`, so they
 * judge the reloaded list and not the relation that was tapped.
 */
import type { Load } from '@/composables/useLoad'
import { useSave } from '@/composables/useSave'
import { write, type Outcome, type Reading } from '@/core/request/write'
import { is, isOn, listOf } from '@/core/values'
import type { LocalAction, PlatformAction } from '@/data/parts/order/blocks'
import * as api from '@/data/parts/order/endpoints'
import { receiptOf } from '@/data/parts/order/localCard'
import type {
  BadPart,
  IncidentPartsInfo,
  LocalPartRelation,
  LocalReturn,
  PartsApplyRelation,
} from '@/data/parts/order/records'
import type { PartApplyRouteParam, PartDetailRouteParam } from '@/data/parts/order/routes'
import { toast } from '@/platform/overlays'
import { usePage } from '@/platform/pages'

/**
 * Shared by all four writes below, so a changed text here shows up in each of them.
 */
const reading: Reading = { direct: true, texts: { refused: '取消失败，请联系管理员' } }

/** What the buttons of the part cards do, and the forms that the parts screen opens. */
export function usePartActions(order: PartDetailRouteParam, parts: Load<IncidentPartsInfo>) {
  const { incidentId, incidentCode, projectId, status, stationId = '' } = order
  const page = usePage()
  const { save } = useSave()

  // `isDone` must read the list at the time of the call, because `reload` may have replaced it
  // since the tap. After acceptance the list reloads without anything waiting for it.
  const remove = (
    confirm: string,
    send: () => Promise<Outcome>,
    isDone: () => boolean,
    notice = '删除成功',
  ) =>
    save({
      confirm,
      send,
      reload: parts.reload,
      isDone,
      notice,
      accepted: () => void parts.reload(),
      leave: false,
    })

  // The spread comes last, so a field in `registered` wins over the order's own. Without an
  // argument the form gets just the order's fields.
  const partApplyFn = (registered?: Partial<PartApplyRouteParam>) =>
    page.open('pages/module/workorder/partWorker/partApply', {
      id: { incidentId, status, stationId, projectId, incidentCode, ...registered },
    })

  function actOnPlatformPart(relation: PartsApplyRelation, action: PlatformAction) {
    const { id: partsApplyId, partsBorrows } = relation
    // Without a registered return this is an empty object, so the fields read from it below are
    // undefined instead of throwing.
    const bad: Partial<BadPart> = relation.partsReturn || {}
    const reloaded = () =>
      listOf(parts.data?.partsApplyRelations).find(({ id }) => is(id, partsApplyId))
    switch (action) {
      case 'newApply':
        return partApplyFn({
          partsApplyId,
          oldPartCode: bad.partsCode,
          oldBarCode: bad.barCode,
          oldPartsName: bad.partsName,
          oldApplyRemarks: bad.remarks,
        })
      case 'delApply':
        return remove(
          '是否删除当前坏件登记信息?',
          () => write(api.deleteReturn, { partsApplyId, returnPartsId: bad.id ?? '' }, reading),
          () => !reloaded(),
        )
      // Three results count as cancelled: the relation is gone, it has lost its `partsBorrows`, or
      // its `borrowState` is 10. A relation that is still listed with any other state doesn't.
      case 'cancelApply': {
        const fields = { partsBorrowId: partsBorrows && partsBorrows.id, stationId, partsApplyId }
        const send = () => write(api.cancelApply, fields, reading)
        const isCancelled = () => {
          const good = reloaded()?.partsBorrows
          return !good || is(good.borrowState, 10)
        }
        return remove('是否确认取消当前备件申请?', send, isCancelled, '取消成功')
      }
    }
  }

  // A function, so that `isOpenPartsSn` is read at the tap. Until the parts have loaded it is an
  // empty string.
  const localForm = () => ({ incidentId, isOpenPartsSn: parts.data?.isOpenPartsSn ?? '' })

  const addPart = () =>
    page.open('pages/module/workorder/partWorker/partAdd', {
      id: { ...localForm(), partsBarCode: '' },
    })

  function actOnLocalPart(relation: LocalPartRelation, action: LocalAction) {
    const { id: relationId } = relation
    const { id: borrowId = '', partsBarCode, exchangeUseType } = receiptOf(relation)
    const sent: Partial<LocalReturn> = relation.partsReturn || {}
    const reloaded = () =>
      listOf(parts.data?.partsLocalRelations).find(({ id }) => is(id, relationId))
    const openReturnForm = (returnBarCode?: string) =>
      page.open('pages/module/workorder/partWorker/partReturnModify', {
        id: { ...localForm(), relationId, returnBarCode },
      })
    switch (action) {
      case 'toback':
        // Passes the bar code of the return already registered, if there is one.
        // `newApplyLocalReturn` opens the same form without a bar code.
        return isOn(exchangeUseType) ? openReturnForm(sent.barCode) : toast('请先选择使用类型')
      case 'newApplyLocalReturn':
        return openReturnForm()
      case 'newApplyLocalBorrows':
        return page.open('pages/module/workorder/partWorker/partBorrowModify', {
          id: { ...localForm(), relationId, borrowId, partsBarCode },
        })
      case 'delApplyLocal':
        // With a borrow id, the relation may stay and only its `partsBorrows` has to go. Without
        // one, the relation itself must disappear.
        return remove(
          '是否删除当前收件信息?',
          () => write(api.removeLocalBorrow, { relationId, borrowId }, reading),
          () => (borrowId ? !reloaded()?.partsBorrows : !reloaded()),
        )
      case 'delApplyLocalRetuen':
        // The id of the return is sent in the field named `borrowId`. The check also passes when
        // the whole relation has gone.
        return remove(
          '是否删除当前退返信息?',
          () => write(api.removeLocalReturn, { relationId, borrowId: sent.id ?? '' }, reading),
          () => !reloaded()?.partsReturn,
        )
    }
  }

  return { partApplyFn, addPart, actOnPlatformPart, actOnLocalPart }
}
