/*
 * Checks the pure functions behind a step form: stored fields plus the user's edits become the
 * fields that are shown, validated and posted. `fieldKeysOf` supplies the keys under which edits
 * are passed to `fieldsOf`, which gives each field its edit or, without one, its stored value.
 * Validation runs on the result of `fieldOf`, because a time is judged by the date and time parts
 * split off there. The last tests cover number input and the path through the fault classification
 * tree.
 */
import { describe, expect, test } from 'vitest'
import type { SysFile } from '../../files/records'
import {
  choiceOf,
  faultClassOf,
  faultColumnsOf,
  faultPathOf,
  validateField,
  fieldKeysOf,
  fieldOf,
  fieldsOf,
  type ActivityField,
  numberText,
} from './activityForm'

/**
 * Every field gets the same name by default, so forms built from several of them also exercise the
 * numbering of repeated names.
 */
const field = (type: string, rest: Partial<ActivityField> = {}): ActivityField => ({
  activityFieldName: '项',
  activityFieldType: type,
  ...rest,
})
const required = { activityFieldRequired: '1' }

describe('the validation of a field', () => {
  // A required "0" counts as filled because only an empty text is missing, while "-." has no digit
  // and is treated as missing. An unknown type such as "signature" is never reported as missing,
  // even when required.
  test.each<[ActivityField, string | undefined]>([
    [field('attachment', required), '请上传 项'],
    [field('remarks', { ...required, activityFieldValue: '' }), '请输入 项'],
    [field('text', { activityFieldRequired: 1 }), '请输入 项'],
    [field('number', required), '请输入 项'],
    [field('select', required), '请选择 项'],
    [field('date', required), '请选择 项'],
    [field('time', required), '请选择 项'],
    [field('number', { ...required, activityFieldValue: '0' }), undefined],
    [field('number', { ...required, activityFieldValue: '-.' }), '请输入 项'],
    [field('text', { activityFieldRequired: '0' }), undefined],
    [field('signature', required), undefined],
    [field('time', { activityFieldValue: '2024-05-06 14:30:00' }), undefined],
    [field('time', { activityFieldValue: '2024-05-06' }), '请完整选择 项时间'],
    [field('text', { activityFieldLength: '4', activityFieldValue: 'SN1' }), undefined],
    [
      field('text', { activityFieldLength: 4, activityFieldValue: 'SN2' }),
      '与报修设备不一致，请取消此工单并重新提交新的报修单，谢谢。',
    ],
  ])('gives the expected message for %o', (given, validationError) => {
    // `fieldOf` must come first: it cuts "2024-05-06" into a date and an empty time, which yields
    // the message about the time. On the raw field both parts would be absent and the date would
    // be reported instead.
    expect(validateField(fieldOf(given), 'SN1')).toBe(validationError)
  })

  test('any serial number is accepted when none was reported', () => {
    const given = field('text', { activityFieldLength: 4, activityFieldValue: 'SN2' })
    expect(validateField(given, '')).toBeUndefined()
  })
})

describe('the fields with the user’s values', () => {
  const form = (...activityFieldInfoList: ActivityField[]) => ({
    activityId: 'step1',
    processInstanceId: 'i1',
    activityFieldInfoList,
  })

  test('unknown properties are posted back, and equal names keep their own values', () => {
    // The three fields share a name, so their keys are "项", "项#2" and "项#3". The first gets no
    // edit and falls back to its stored value.
    const fields = form(field('text', { extra: 7 } as object), field('text'), field('select'))
    const keys = fieldKeysOf(fields)
    const edits = {
      [keys[1] ?? '']: { value: '二' },
      [keys[2] ?? '']: choiceOf([
        { label: '打印机', value: 'p' },
        { label: '卡纸', value: 'j' },
      ]),
    }
    expect(fieldsOf(fields, edits)).toMatchObject([
      { extra: 7 },
      { activityFieldValue: '二' },
      { activityFieldValue: 'p,j', selectValueName: '打印机/卡纸' },
    ])
  })

  test('a picked time is split like a stored one', () => {
    const stored = field('time', { activityFieldValue: '2024-05-06 14:30:00' })
    expect(fieldOf(stored)).toMatchObject({
      activityFieldValueDate: '2024-05-06',
      activityFieldValueTime: '14:30',
    })
    // A picked time lacks seconds, but characters 0 to 10 and 11 to 16 hold the date and HH:mm in
    // both formats.
    expect(fieldOf(stored, { value: '2024-05-07 09:05' })).toMatchObject({
      activityFieldValue: '2024-05-07 09:05',
      activityFieldValueDate: '2024-05-07',
      activityFieldValueTime: '09:05',
    })
  })

  type Id = string | number
  const file = (id: Id) =>
    ({ id, ossUrl: '', fileType: '.jpg', oldFileName: '', fileSize: 1 }) as SysFile
  // The value and the file list are set independently, so a case can hold an id whose file is
  // absent.
  const files = (value: string, ...ids: Id[]) =>
    field('attachment', { activityFieldValue: value, sysFileList: ids.map(file) })

  // Each row gives the stored field, the files after editing, the posted value and the files
  // shown. In the last row "x" has no file, so it is posted but not shown; a removed "a" is still
  // in the stored file list, which is how the two are told apart.
  test.each<[string, ActivityField, Id[] | undefined, string, Id[]]>([
    ['stored files', files('a,b', 'a', 'b'), undefined, 'a,b', ['a', 'b']],
    ['files of an empty value', files('', 'a'), undefined, '', []],
    ['an added file', files('a', 'a'), ['a', 'b'], 'a,b', ['a', 'b']],
    ['a removed file', files('a,b', 'a', 'b'), ['b'], 'b', ['b']],
    ['a removed file with a numeric id', files('11,12', 11, 12), [12], '12', [12]],
    ['no file left', files('a', 'a'), [], '', []],
    ['an id without its file', files('x'), ['b'], 'x,b', ['b']],
  ])('posted value: %s', (_, given, kept, value, shown) => {
    // Undefined selects the stored files through the default parameter, whereas an empty array
    // means that the user removed them all.
    const result = fieldOf(given, kept?.map(file))
    expect(result.activityFieldValue).toBe(value)
    expect(result.uploadPictureList?.map(({ id }) => id)).toEqual(shown)
  })

  test('a form without fields gives an empty list', () => {
    expect(fieldsOf('', {})).toEqual([])
    expect(fieldsOf({ ...form(), activityFieldInfoList: '' }, {})).toEqual([])
  })
})

// Other characters are stripped first, then the longest numeric start is kept: "1.2.3" stops at
// its second point and leaves "1.2".
test.each([
  ['12abc', '12'],
  ['-1.5', '-1.5'],
  ['1.2.3', '1.2'],
  ['约 1,200 米', '1200'],
])('a number field turns %s into %s', (typed, kept) => expect(numberText(typed)).toBe(kept))

test('the fault classification opens the children of each chosen node', () => {
  const jam = { id: '11', name: '卡纸', children: '' as const }
  const printer = { id: '1', name: '打印机', children: [jam] }
  const tree = [printer, { id: '2', name: '交换机' }]
  expect(faultColumnsOf(tree, [])).toEqual([tree])
  // The chosen leaf has no children, so it adds no empty third column.
  expect(faultColumnsOf(tree, ['1', '11'])).toEqual([tree, [jam]])
  expect(faultColumnsOf(tree, ['2'])).toEqual([tree])
  // The walk ends at the first unknown id, so "11" is not looked up although it is a child of the
  // first node.
  expect(faultPathOf(tree, ['1', 'gone', '11'])).toEqual([printer])
  expect(faultClassOf([printer, jam])).toEqual({ faultId: '1,11', faultName: '打印机/卡纸' })
})
