/*
 * Builds two read-only views of an order: its service plan as one piece of HTML, and its
 * allocation confirmation with region names. Both start from the incident; the plan also draws on
 * the project's process, and the confirmation on the incident's coordination.
 */
import * as api from '@/data/incident/onSite/endpoints'
import { handle } from '../../../api'
import { html } from '../../../html'
import { regionPath } from '../../regions/regions'
import { incidentOf } from '../records'

const list = (tag: 'ol' | 'ul', items: string[]) =>
  `<${tag}>${items.map((text) => html`<li>${text}</li>`).join('')}</${tag}>`

export const orderInfoRoutes = [
  handle(api.getIncServicePlan, (call) => {
    const { service, project, notes } = incidentOf(call)
    // Steps without a sop count as having no rules.
    const rules = project.process.steps.flatMap(({ sop = [] }) => sop.map(({ text }) => text))
    const sections = [
      ['服务内容', list('ol', service)],
      ['服务范围', project.scope],
      ['操作要求', rules.length && list('ul', rules)],
      ['注意事项', notes && html`<p>${notes}</p>`],
    ]
    // An empty body drops its heading too; with no rules, the length 0 serves as that body.
    const written = sections.map(([title, body]) => (body ? `<h3>${title}</h3>${body}` : ''))
    return { servicePlan: written.join('') }
  }),

  handle(api.getAppIncAdvanceAllocationByIncidentId, (call) => {
    const { confirmation, provideProveState, providePartsState } =
      incidentOf(call).coordination ?? {}
    if (!confirmation) return { data: null }
    // Uses the county when there is one and otherwise the city. Below, a city with the same text
    // as its province becomes null, so the name does not appear twice.
    const [province, city, county] = regionPath(confirmation.county || confirmation.city)
    return {
      data: {
        ...confirmation,
        provideProveState: provideProveState ?? null,
        providePartsState: providePartsState ?? null,
        provinceName: province?.text ?? null,
        cityName: city?.text === province?.text ? null : (city?.text ?? null),
        countyName: county?.text ?? null,
      },
    }
  }),
]
