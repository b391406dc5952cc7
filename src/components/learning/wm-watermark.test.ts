/*
 * Renders the watermark to an HTML string and counts its tiles for a text, for a picture and for
 * neither.
 */
import { expect, test } from 'vitest'
import { createSSRApp } from 'vue'
import { renderToString } from 'vue/server-renderer'
import WmWatermark from './wm-watermark.vue'

test.each([
  [{ text: '陈志远' }, { texts: 30, pictures: 0, opacity: '0.6' }],
  [
    { imgUrl: 'logo.png', num: 4, opacity: '0.2' },
    { texts: 0, pictures: 4, opacity: '0.2' },
  ],
  [{}, { texts: 0, pictures: 0, opacity: '0.6' }],
])('computes the watermark tiles for %o', async (props, expected) => {
  const html = await renderToString(createSSRApp(WmWatermark, props))
  // Splitting at n occurrences gives n + 1 pieces, hence the minus one.
  expect({
    texts: html.split('陈志远').length - 1,
    pictures: html.split('<img').length - 1,
    opacity: /opacity:([\d.]+)/.exec(html)?.[1],
  }).toEqual(expected)
})
