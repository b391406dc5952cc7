/*
 * Fills the world with sample form tasks, one for each stage a task can be in. Orders come from
 * addApplicantOrder or the incident list, get a filled form and are then put through rejectForm,
 * submitTask and skipForm, so their exceptions arise as in normal use. The order of calls matters,
 * because rejectForm refuses an order that still has an open rejection. The log times are spread
 * out afterwards.
 */
import { minuteText } from '@/core/values/dates'
import { hoursAgo } from '../../time'
import type { World } from '../../world'
import { addApplicantOrder } from '../fees/seed'
import { attach } from '../files/files'
import type { Incident } from '../incident/records'
import { rejectForm, skipForm, submitTask, type FormTask } from './tasks'

export function seedFormTasks(world: World): void {
  world.formTasks = []

  /** Fills the repair form of an order that is to be closed, and rejects its first photo. */
  function rejected(id: string, incident: Incident, reason: string): FormTask {
    // The record before the last one takes the form. rejectForm gets no record here and picks the
    // latest one with values, so the values have to be set before that call.
    const record = incident.records.at(-2)!
    const photos = [
      world.files.addPicture('设备铭牌', 'part'),
      world.files.addPicture('修复后的设备', 'rack'),
    ].map((photo) => attach(photo, incident.id, 'ACT').id)
    record.values = new Map([
      ['现场照片', { value: photos.join() }],
      ['设备序列号', { value: `CNB7K${id}` }],
      ['开始处理时间', { value: minuteText(record.entered) }],
      ['处理说明', { value: `${incident.service.join('、')}已完成，客户试用正常。` }],
    ])
    const rejection = {
      reviewer: incident.coordinator,
      reason,
      fieldNames: ['现场照片'],
      fileIds: photos.slice(0, 1),
    }
    return rejectForm(world, incident, rejection, { id })
  }
  const repaired = (number: number, service: string) =>
    addApplicantOrder(world, number, 'office', service, { step: 5 })

  rejected('8001', world.incidents.find('30033'), '现场照片模糊，看不清设备铭牌')

  // One task that waits for its review, one that was approved, and one that was rejected twice.
  submitTask(rejected('8011', repaired(180, '扫描仪更换搓纸轮'), '缺少故障部位的照片'))

  const approved = rejected('8012', repaired(181, '投影机更换灯泡'), '照片未拍到序列号')
  submitTask(approved)
  // The approval is written onto the task directly; submitTask has already withdrawn the order's
  // exception.
  approved.status = 2
  approved.log.push({ user: 'coordinator', action: '审核通过', time: new Date() })

  const twice = rejected('8013', repaired(182, '台式机更换主板'), '铭牌照片反光')
  submitTask(twice)
  // The resubmitted task has status 1, so this rejection reuses it instead of adding another, and
  // its log grows to three entries.
  rejectForm(world, twice.incident, {
    ...twice.rejection!,
    reason: '铭牌仍看不清，序列号与报修设备不符',
    fieldNames: ['现场照片', '设备序列号'],
  })

  // The calls above all ran at about the same moment, so the entries are set an hour apart: a log
  // of three gets 3, 2 and 1 hours ago. The rejection takes the time of its latest log entry.
  for (const { log, rejection } of world.formTasks) {
    log.forEach((entry, index) => (entry.time = hoursAgo(log.length - index)))
    rejection!.time = log.findLast(({ isRejection }) => isRejection)!.time
  }

  // This has to follow the loop: a skipped task has an empty log and no rejection, on which the
  // loop would fail.
  const patrol = addApplicantOrder(world, 183, 'network', '机房 UPS 月度巡检', { step: 2 })
  skipForm(world, patrol, { id: '8014', record: patrol.records[1] })
}
