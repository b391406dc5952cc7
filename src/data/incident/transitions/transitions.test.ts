/*
 * Pins the input rules of the reason forms, the reasons offered for a step back, and the barcode
 * text in a transfer request.
 */
import { expect, it } from 'vitest'
import {
  cancelForm,
  noteForm,
  refuseForm,
  stepBackFormOf,
  stepBackReasonsOf,
  validateReason,
} from './reasonForms'
import { transferBody, type TransferPageInfo } from './transfer'

/**
 * Also the expected result of `stepBackReasonsOf` below, which turns an `id` and `text` into this
 * `value` and `name`.
 */
const choice = { value: '1', name: '操作失误' }

// An undefined message means the input is accepted. `noteForm` asks for the type before the text,
// and a step back needs either a choice or a text, depending on `showRollbackReason`, which may
// arrive as "1" or 1.
it.each([
  [refuseForm, { text: '  ' }, undefined],
  [cancelForm, { choice, text: '' }, undefined],
  [noteForm, { text: '' }, '请选择类型'],
  [noteForm, { choice, text: '' }, '请输入随手记内容'],
  [stepBackFormOf({ showRollbackReason: '1' }), { text: '点错了' }, '请选择回退原因'],
  [stepBackFormOf({ showRollbackReason: 1 }), { choice, text: '' }, undefined],
  [stepBackFormOf({}), { text: '' }, '请填写原因'],
])(
  'validates the input of the form $0.textLabel with the text $1.text',
  (form, entered, message) => {
    expect(validateReason(form, entered)).toBe(message)
  },
)

it('a step back offers only first-level reasons, and closes two pages if the record says so', () => {
  const children = [{ id: '1', text: '操作失误', children: [{ id: '11', text: '点错' }] }]
  const rollbackReasonOption = { id: '0', text: '', children }
  expect(stepBackReasonsOf({ rollbackReasonOption })).toEqual([choice])
  expect(stepBackReasonsOf({ rollbackReasonOption: '' })).toEqual([])
  expect(stepBackFormOf({}, '1').pagesBack).toBe(2)
})

const part = (id: string, barcodeId: number) => ({ id, barcodeId, partsCode: '', partsName: '' })

// Part A occurs twice, and its later barcode 11 replaces 10. An empty list still sends "{}" for
// type 3, while type 1 sends an empty text even with parts.
it.each([
  ['3', [part('A', 10), part('B', 12), part('A', 11)], '{"A":11,"B":12}'],
  [3, '', '{}'],
  [1, [part('A', 11)], ''],
])('sends the barcodes of action type %j', (actionType, selectBarCodePartList, sent) => {
  const info = { actionType, selectBarCodePartList } as TransferPageInfo
  const step = { incidentId: '1', currentActivityId: '2', activityId: '3' }
  expect(transferBody(step, info, 'zhaolei').selectedBarcode).toBe(sent)
})
