/*
 * Checks how a settlement preview becomes a flat list of anomalies and up to two sides to show,
 * including how empty or malformed JSON texts from the server are taken.
 */
import { expect, test } from 'vitest'
import { anomaliesOf, sidesOf, type BillPreview } from './billPreview'

const bill = (given: Partial<BillPreview>): BillPreview => ({
  incCode: 'GD1',
  settlementStatus: 0,
  ...given,
})

test('the anomalies keep their order and leave out empty ones', () => {
  expect(anomaliesOf(bill({ settlementErrorMsg: '', upErrorMsg: '' }))).toEqual([])
  // The doubled separator in the first message must not leave an empty entry between its two
  // parts.
  const given = bill({ settlementErrorMsg: '甲；；乙', upErrorMsg: '丙', downErrorMsg: '丁' })
  expect(anomaliesOf(given)).toEqual(['甲', '乙', '丙', '丁'])
})

test('only a side with status 0 is shown, and only upstream lists the special fees', () => {
  const up = { upTotalMoney: 0, upField: '{"城市":"上海","里程":null}', upDetail: '[{"money":5}]' }
  const feeTypes = [{ name: '路桥费', remarks: '凭票。限一次。' }, { name: '搬运费' }]
  // An empty status must not pass for 0, although `Number('')` is 0.
  expect(sidesOf(bill({ upStatus: '', downStatus: 1, up }), feeTypes)).toEqual([])
  // A total of 0 shows as an empty text, and a null field keeps its label.
  expect(sidesOf(bill({ upStatus: 0, downStatus: 0, up, down: '' }), feeTypes)).toEqual([
    {
      title: '上游结费',
      total: '',
      fields: ['城市:上海', '里程:'],
      entries: [{ money: 5 }],
      feeTypes: ['1.路桥费,凭票限一次。；', '2.搬运费；'],
    },
    { title: '下游结费', total: '', fields: [], entries: [] },
  ])
})

test.each(['', '{}', '{broken', 'null', '"text"', '[null]'])(
  'the JSON text %j is treated as empty',
  (text) => {
    // The text serves as both fields and details; `[null]` shows that null entries are dropped
    // too.
    const [side] = sidesOf(bill({ downStatus: 0, down: { downField: text, downDetail: text } }), '')
    expect(side).toMatchObject({ fields: [], entries: [] })
  },
)
