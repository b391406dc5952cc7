/*
 * Pins how a file's kind and size text are derived from its name, type, address or kilobytes.
 */
import { expect, it } from 'vitest'
import { evFileSize, extensionOf, kindOf, shownKindOf } from './kinds'

it.each([
  ['IMG_1.jpg', 'picture'],
  ['IMG_1.JPEG', 'picture'],
  ['图.webp', 'picture'],
  ['a.b.MOV', 'video'],
  ['VID_1.3gp', 'video'],
  ['clip.AVI', 'video'],
  ['说明.Pdf', 'document'],
  ['archive.zip', undefined],
  ['jpg', undefined],
])('takes %s for a %s', (name, kind) => {
  expect(kindOf(extensionOf(name))).toBe(kind)
})

// 1024 itself stays in K, because only a larger size is divided.
it.each([
  [512, '512K'],
  ['1024', '1024K'],
  [2048, '2.00M'],
  [undefined, ''],
])('shows %s kilobytes as %s', (fileSize, text) => {
  expect(evFileSize({ fileSize })).toBe(text)
})

// The second address yields the extension '.25_9f', which has no kind, so it falls back to a
// picture. A named type such as '.zip' gets no fallback.
it.each([
  [{ id: '1' }, 'picture'],
  [{ fileType: '', ossUrl: 'https://files.example/A1_riLi_17.25_9f' }, 'picture'],
  [{ fileType: '', ossUrl: 'https://files.example/a.mp4?v=1' }, 'video'],
  [{ fileType: '.zip' }, undefined],
])('shows the file %o as a %s', (row, kind) => {
  expect(shownKindOf(row)).toBe(kind)
})
