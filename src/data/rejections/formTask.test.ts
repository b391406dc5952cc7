/*
 * Pins down which missing value a rejected form asks for first, when an attachment field gets
 * tiles, and how log entries map to step styles.
 */
import { expect, it } from 'vitest'
import { formatForm, logStepsOf, validateFormTask } from './formTask'
import type { FormTaskField } from './records'

const field = (fieldType: string, given: Partial<FormTaskField> = {}): FormTaskField => ({
  fieldName: '甲',
  fieldType,
  fieldValue: '',
  required: 1,
  projectId: '1',
  ...given,
})

it.each([
  [field('attachment'), '请上传 甲'],
  [field('number', { required: '1' }), '请输入 甲'],
  [field('time', { fieldValue: undefined }), '请选择 甲'],
  [field('text', { required: 0 }), '请选择 乙'],
  [field('number', { fieldValue: '0' }), '请选择 乙'],
  [field('signature'), '请选择 乙'],
])('asks for the first missing value: %j', (first, message) => {
  // The second field is required and empty, so 乙 is named whenever the first is passed over: it is
  // optional, holds '0', or has a type that `isFieldType` doesn't accept.
  expect(validateFormTask([first, field('select', { fieldName: '乙' })])?.message).toBe(message)
})

it('gives tiles only to an attachment field that has a value', () => {
  const files = [{ id: '9', ossUrl: '', fileType: '.png', oldFileName: '铭牌', fileSize: 1 }]
  const form = formatForm([
    field('attachment', { files }),
    field('attachment', { files, fieldValue: '9' }),
    field('attachment', { files: '', fieldValue: '9' }),
  ])
  // `columnIndex` is the field's position in the form, hence 1 here. The third field has a value,
  // but its `files` of '' yields no tiles.
  expect(form.map(({ uploadPictureList }) => uploadPictureList)).toEqual([
    [],
    [{ ...files[0], columnIndex: 1 }],
    [],
  ])
})

it('shows the newest log entry as current, whatever its type', () => {
  const entry = { currentUserName: '林晓燕', typeName: '驳回', createDate: '' }
  // The first entry's type 1 would give 'bohui', but index 0 takes precedence. Type 3 has no entry
  // in `looks` and ends as ''.
  const steps = logStepsOf([1, '1', 2, 3].map((type) => ({ ...entry, type })))
  expect(steps.map(({ statusCls }) => statusCls)).toEqual(['normal', 'bohui', 'finish', ''])
})
