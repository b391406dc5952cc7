import { expect, it } from 'vitest'
import { evFileSize, extensionOf, kindOf } from './kinds'

it.each([
  ['IMG_1.jpg', 'picture'],
  ['IMG_1.JPEG', 'picture'],
  ['图.webp', 'picture'],
  ['a.b.MOV', 'video'],
  ['VID_1.3gp', 'video'],
  ['说明.Pdf', 'document'],
  ['archive.zip', undefined],
  ['jpg', undefined],
])('takes %s for a %s', (name, kind) => {
  expect(kindOf(extensionOf(name))).toBe(kind)
})

it.each([
  [512, '512K'],
  ['1024', '1024K'],
  [2048, '2.00M'],
])('shows %s kilobytes as %s', (fileSize, text) => {
  expect(evFileSize({ fileSize })).toBe(text)
})
