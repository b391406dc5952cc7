import { useSave } from '@/composables/oldSave'
import type { HttpResponse } from '@/core/request/http'
import { directAnswerOf, sendDirect } from '@/core/request'
import type { Load } from '@/composables/useLoad'
import { isOn } from '@/core/values'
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

/** What the buttons of the part cards do, and the forms that the parts screen opens. */
export function usePartActions(order: PartDetailRouteParam, parts: Load<IncidentPartsInfo>) {
  const { incidentId, incidentCode, projectId, status, stationId = '' } = order
  const page = usePage()
  const { save } = useSave()

  const remove = (
    confirm: string,
    request: () => Promise<HttpResponse | undefined>,
    notice = '删除成功',
  ) =>
    save({
      confirm,
      notice,
      leave: false,
      async send() {
        const response = await request()
        // After a dropped connection or a gateway's error the server may have done it all the same.
        if (response?.statusCode !== 200) void parts.reload()
        return directAnswerOf(response, '取消失败，请联系管理员')
      },
      accepted: () => void parts.reload(),
    })

  const partApplyFn = (registered?: Partial<PartApplyRouteParam>) =>
    page.open('pages/module/workorder/partWorker/partApply', {
      id: { incidentId, status, stationId, projectId, incidentCode, ...registered },
    })

  function actOnPlatformPart(relation: PartsApplyRelation, action: PlatformAction) {
    const { id: partsApplyId, partsBorrows } = relation
    const bad: Partial<BadPart> = relation.partsReturn || {}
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
        return remove('是否删除当前坏件登记信息?', () =>
          sendDirect(api.deleteReturn, { partsApplyId, returnPartsId: bad.id ?? '' }),
        )
      case 'cancelApply': {
        const fields = { partsBorrowId: partsBorrows && partsBorrows.id, stationId, partsApplyId }
        const request = () => sendDirect(api.cancelApply, fields)
        return remove('是否确认取消当前备件申请?', request, '取消成功')
      }
    }
  }

  const localForm = () => ({ incidentId, isOpenPartsSn: parts.data?.isOpenPartsSn ?? '' })

  const addPart = () =>
    page.open('pages/module/workorder/partWorker/partAdd', {
      id: { ...localForm(), partsBarCode: '' },
    })

  function actOnLocalPart(relation: LocalPartRelation, action: LocalAction) {
    const { id: relationId } = relation
    const { id: borrowId = '', partsBarCode, exchangeUseType } = receiptOf(relation)
    const sent: Partial<LocalReturn> = relation.partsReturn || {}
    const openReturnForm = (returnBarCode?: string) =>
      page.open('pages/module/workorder/partWorker/partReturnModify', {
        id: { ...localForm(), relationId, returnBarCode },
      })
    switch (action) {
      case 'toback':
        return isOn(exchangeUseType) ? openReturnForm(sent.barCode) : toast('请先选择使用类型')
      case 'newApplyLocalReturn':
        return openReturnForm()
      case 'newApplyLocalBorrows':
        return page.open('pages/module/workorder/partWorker/partBorrowModify', {
          id: { ...localForm(), relationId, borrowId, partsBarCode },
        })
      case 'delApplyLocal':
        return remove('是否删除当前收件信息?', () =>
          sendDirect(api.removeLocalBorrow, { relationId, borrowId }),
        )
      case 'delApplyLocalRetuen':
        return remove('是否删除当前退返信息?', () =>
          sendDirect(api.removeLocalReturn, { relationId, borrowId: sent.id ?? '' }),
        )
    }
  }

  return { partApplyFn, addPart, actOnPlatformPart, actOnLocalPart }
}
