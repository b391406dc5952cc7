/*
 * Derives the buttons below an order's parts from the parts mode, the adding switch, the order
 * state and isBack, listed in display order.
 */
import { is } from '@/core/values'
import { offered } from './blocks'
import type { IncidentPartsInfo } from './records'
import type { PartDetailRouteParam } from './routes'

export type PartsButton = '坏件登记' | '添加前置备件' | '添加备件' | '去退返' | '申请备件'

/** The buttons below the parts of an order. The last one is the main action. */
export function partsButtonsOf(
  { partsMode, isAddLocalParts }: Pick<IncidentPartsInfo, 'partsMode' | 'isAddLocalParts'>,
  { isBack, stateName }: Pick<PartDetailRouteParam, 'isBack' | 'stateName'>,
): PartsButton[] {
  // This comes before the mode checks, so even mode 4, which ignores the order state, offers
  // nothing.
  if (is(isBack, 1)) return []
  const isOpen = stateName !== '已关单' && stateName !== '撤单'
  const canAdd = isOpen && is(isAddLocalParts, 1)
  // Mode 3 with adding on gives 添加前置备件 and 添加备件, mode 2 only 添加备件.
  return offered<PartsButton>({
    坏件登记: isOpen && is(partsMode, 0),
    添加前置备件: canAdd && is(partsMode, 3),
    添加备件: canAdd && (is(partsMode, 2) || is(partsMode, 3)),
    去退返: is(partsMode, 4),
    申请备件: is(partsMode, 4),
  })
}
