/*
 * Pins how an entry's HTML is adapted and which file buttons it offers.
 */
import { expect, test } from 'vitest'
import { cleanKnowledgeContent, offeredFiles, type KnowledgeItem } from './records'

// An image without a style stays as it is. The alignment is matched only in lower case and without
// a space, so the last row comes back unchanged.
test.each([
  [
    '<IMG STYLE="width:900px" src="a.png"><img src="b.png">',
    '<IMG style="width:100%;height:auto;" src="a.png"><img src="b.png">',
  ],
  ['<p style="text-align:center">重启&nbsp;设备</p>', '<p style="text-align:left">重启设备</p>'],
  ['text-align: center;TEXT-ALIGN:RIGHT', 'text-align: center;TEXT-ALIGN:RIGHT'],
])('adapts the HTML %s to a phone', (html, cleaned) => {
  expect(cleanKnowledgeContent(html)).toBe(cleaned)
})

const files = ['pdf', 'doc'].map((fileSuffix) => ({ filePath: `a.${fileSuffix}`, fileSuffix }))
// Type 1 offers nothing even when files are present.
test.each<[KnowledgeItem, string[]]>([
  [{ type: '2', files }, ['查看文档pdf', '查看文档doc']],
  [{ type: 3, files }, ['查看视频', '查看视频']],
  [{ type: 1, files }, []],
  [{ type: 2, files: '' }, []],
])('the file buttons of the entry %o', (entry, buttons) => {
  expect(offeredFiles(entry).map(({ text }) => text)).toEqual(buttons)
})
