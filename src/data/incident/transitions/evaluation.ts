import type { OrderId } from '../order/incidentDetail'

type ScoreField =
  | 'technicalDifficulty'
  | 'timeLength'
  | 'coordinateDegree'
  | 'professionalDegree'
  | 'receivingOrderAspiration'

/** A score that the page doesn't ask for is "". */
export interface EvaluationRecord extends OrderId, Record<ScoreField, number | ''> {
  projectId: string
  engineerUserId: string
  coordinateUserId: string
  type: EvaluationType
  /** The comment. */
  label: string
}

/** 1 rates the free agent. 2 is the coordinator's rating, with a comment. */
export type EvaluationType = 1 | 2

export type Scores = Partial<Record<ScoreField, number>>

export interface Rating {
  scores: Scores
  comment: string
}

const commonRows = [
  ['technicalDifficulty', '技术难度:'],
  ['timeLength', '耗时长度:'],
] as const

export const ratingRows: Record<EvaluationType, (readonly [ScoreField, caption: string])[]> = {
  1: [
    ...commonRows,
    ['professionalDegree', '人员专业度:'],
    ['receivingOrderAspiration', '接单意愿:'],
  ],
  2: [...commonRows, ['coordinateDegree', '抢单工程师配合度:']],
}

/** What both rating pages read of their route records. */
export interface RatedOrder extends OrderId {
  projectId?: string
  engineer?: string
  responsibleUser?: string
}

/** A row that was never touched counts as 0. */
export function evaluationBody(
  type: EvaluationType,
  order: RatedOrder,
  scores: Scores,
  label: string,
): EvaluationRecord {
  const scoreOf = (field: ScoreField) =>
    ratingRows[type].some(([asked]) => asked === field) ? (scores[field] ?? 0) : ''
  return {
    incidentId: order.incidentId,
    projectId: order.projectId ?? '',
    engineerUserId: order.engineer ?? '',
    coordinateUserId: order.responsibleUser ?? '',
    type,
    label,
    technicalDifficulty: scoreOf('technicalDifficulty'),
    timeLength: scoreOf('timeLength'),
    coordinateDegree: scoreOf('coordinateDegree'),
    professionalDegree: scoreOf('professionalDegree'),
    receivingOrderAspiration: scoreOf('receivingOrderAspiration'),
  }
}
