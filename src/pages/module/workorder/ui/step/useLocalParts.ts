import { $cache } from '@/core/cache'
import { send } from '@/core/request'
import type { OrEmpty } from '@/core/values'
import { partsEntryOf } from '@/data/incident/order/footEntries'
import type { IncidentDetail } from '@/data/incident/order/incidentDetail'
import { getLocalPartVerify } from '@/data/incident/step/endpoints'
import {
  partTargetOf,
  verificationPrompt,
  type LocalPartPrompt,
  type LocalPartVerify,
  type PartTarget,
} from '@/data/incident/step/localParts'
import { loadPendingPrompt } from '@/data/incident/step/pendingParts'
import { toast, waitFor } from '@/platform/overlays'
import { switchTab, usePage } from '@/platform/pages'

/** How the engineer answers a prompt about local parts: by its right or its left button. */
export type PartsAnswer = 'sure' | 'cannel' | undefined

/** The checks of an order's local parts before a step. Each tells whether the step may go on. */
export function useLocalParts(askParts: (prompt: LocalPartPrompt) => Promise<PartsAnswer>) {
  const page = usePage()
  /** The loaded order for which the engineer agreed to return the parts later. */
  let partsKnown: IncidentDetail | undefined
  /** From the last verification. It also decides where a prompt of the pending count leads. */
  let beiPathData: OrEmpty<LocalPartVerify>

  /** With `mayContinue`, agreeing to return the parts later continues the same tap. */
  async function partsVerified(detail: IncidentDetail, mayContinue = false): Promise<boolean> {
    if (partsKnown === detail) return true
    const { incidentId } = detail.incBaseInfo
    const result = await waitFor(() => send(getLocalPartVerify, { incidentId }))
    if (!result) return false
    const [, response] = result
    if (!response) {
      toast('加载失败')
      return false
    }
    const { code, msg, data } = response.data
    beiPathData = data
    const prompt = verificationPrompt(code, msg)
    return !prompt || ((await partsCanWait(detail, prompt)) && mayContinue)
  }

  async function nonePending(detail: IncidentDetail): Promise<boolean> {
    const prompt = await loadPendingPrompt(detail.incBaseInfo.incidentId)
    return !prompt || partsCanWait(detail, prompt)
  }

  async function partsCanWait(detail: IncidentDetail, prompt: LocalPartPrompt): Promise<boolean> {
    const answer = page.isInFront() && (await askParts(prompt))
    if (answer === 'sure') openParts(detail, partTargetOf(prompt.code, beiPathData))
    if (answer !== 'cannel' || prompt.code !== 10719) return false
    partsKnown = detail
    return true
  }

  function openParts(detail: IncidentDetail, target: PartTarget): void {
    if (!target) return
    const isOnOrder = target === 'orderParts'
    // A part that is marked on the order then appears in the parts tab, in the list to return.
    $cache.put('cachePartInfo', {
      workOrderNum: detail.incBaseInfo.incidentCode,
      subscriptIndex: isOnOrder ? 1 : target.list,
    })
    if (!isOnOrder) return void switchTab('pages/tabBar/parts/parts')
    const { link, refusal = '' } = partsEntryOf(detail, false)
    if (link) page.open(link)
    else toast(refusal)
  }

  return { partsVerified, nonePending }
}
