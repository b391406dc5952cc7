import { readDate } from '@/core/values/dates'
import { isMobile } from '@/core/values/mobile'
import { troubleRepair } from '@/data/incident/onSite/endpoints'
import { handleOpen, Refusal, type Route } from '../../../api'

/** Anybody may report a fault. The form's sign is valid for this route only. */
export const faultRepairRoute: Route = {
  ...handleOpen(troubleRepair, ({ world, fields }) => {
    const { address, userName, mobile, outline, repairTime } = fields
    if (!address || !userName || !outline || !isMobile(mobile)) throw new Refusal('报修信息不完整')
    if (!readDate(repairTime)) throw new Refusal('日期格式不正确')
    world.faultRepairs.push({ address, userName, mobile, outline, repairTime })
  }),
  fixedSign: 'LOCALREPAIR1',
}
