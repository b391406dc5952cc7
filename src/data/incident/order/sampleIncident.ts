import type { IncidentDetail } from './incidentDetail'

type Parts = Partial<{ [Part in keyof IncidentDetail]: Partial<IncidentDetail[Part]> }>

/** For tests: a live order in a plain step, except for what is given. */
export function sampleIncident(given: Parts = {}): IncidentDetail {
  return {
    ...(given as Partial<IncidentDetail>),
    incBaseInfo: {
      incidentId: 'inc1',
      incidentCode: 'GD1',
      projectId: 'p1',
      isBack: 0,
      ...given.incBaseInfo,
    },
    incActivityInfo: { activityId: 'step1', activityRecordId: 'record1', ...given.incActivityInfo },
    incCusInfo: { ...given.incCusInfo },
  }
}
