/*
 * Answers the app menu count with zero incidents and parts.
 */
import type { Area } from '../api'

export const home: Area = {
  getAppMenuCount: () => ({ incCount: 0, partsCount: 0 }),
}
