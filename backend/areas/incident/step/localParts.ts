/*
 * Turns the pending parts of an order into a code and a message for the pages, once with details
 * and once with just the count.
 */
import { getLocalPartVerify, getPendingLocalPartCount } from '@/data/incident/step/endpoints'
import { handle } from '../../../api'
import { partsRulesOf } from '../../parts/catalogue'
import { pendingPartsOf } from '../../parts/lines'
import { incidentOf } from '../records'

/**
 * The keys are the values `parts.code` can take; a further code needs a text here, or the lookup
 * yields no function to call.
 */
const partTexts = {
  10717: (count: number) => `您有 ${count} 件备件待签收，请先签收备件。`,
  10718: (count: number) => `您有 ${count} 件备件未标记换件，请先标记。`,
  10719: (count: number) => `您有 ${count} 件旧件待退返，请及时退返。`,
}

export const localPartRoutes = [
  handle(getLocalPartVerify, (call) => {
    const incident = incidentOf(call)
    const parts = pendingPartsOf(incident)
    if (!parts) return { data: null }
    // Both flags are set when lines of kind 4 and of other kinds wait together.
    return {
      code: parts.code,
      msg: partTexts[parts.code](parts.count),
      data: {
        isLocalParts: parts.lines.some(({ kind }) => kind !== 4) ? 1 : 0,
        isQwPersonalInventoryParts: parts.lines.some(({ kind }) => kind === 4) ? '1' : '0',
        partsMode: partsRulesOf(incident.project).partsMode,
      },
    }
  }),

  handle(getPendingLocalPartCount, (call) => {
    const parts = pendingPartsOf(incidentOf(call))
    if (!parts) return { type: null, content: null, data: 0 }
    const { code, count } = parts
    return { type: String(code), content: partTexts[code](count), data: count }
  }),
]
