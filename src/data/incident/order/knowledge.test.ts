/*
 * Compares rewritten HTML as exact strings; an image without a style stays untouched, and centred
 * text moves left.
 */
import { expect, test } from 'vitest'
import { fitToPhone } from './knowledge'

test.each([
  [
    '<img style="width:900px" src="a.png"><img src="b.png">',
    '<img style="width:100%;height:auto;" src="a.png"><img src="b.png">',
  ],
  ['<p style="text-align:center">重启&nbsp;设备</p>', '<p style="text-align:left">重启设备</p>'],
])('%s', (html, fitted) => {
  expect(fitToPhone(html)).toBe(fitted)
})
