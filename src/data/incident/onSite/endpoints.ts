import { form, loading } from '@/core/endpoint'
import type { StepIds } from '../order/incidentDetail'
import type { Position } from '../step/stepEngine'

/** `source` 1 replaces an earlier clock-in. Code 500: too far from the customer. */
export const activityClockIn = form<
  StepIds & Position & { address: ''; source: 0 | 1 },
  { address?: string }
>('QW_API_activityClockIn', loading)
