import { form, type Data } from '@/core/endpoint'
import type { TaskCounts } from './records'

/** `loginUser` is the user's `itCode`. */
export const getMyTaskCount = form<{ loginUser: string }, Data<TaskCounts>>('getMyTaskCount')
