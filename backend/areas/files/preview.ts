/*
 * Answers a preview request with a small HTML page for the address in `url`. A seeded document is
 * shown from its paragraphs, a video gets a player, and anything else is embedded in a frame.
 */
import { outsideRoute, Refusal, Reply } from '../../api'
import { html } from '../../html'
import type { StoredFile } from './files'

/** Stands in for the server that turns a document into a web page. */
export const previewRoute = outsideRoute<'url'>('preview', 'get', 'onlinePreview', (call) => {
  const { url } = call.fields
  if (!/^https?:\/\//.test(url)) throw new Refusal('文件地址不正确')
  // A file is recognised by its id within the address. Without a match, `contentOf` gets no file
  // and frames the address.
  const file = call.world.files.list.find(({ id }) => url.includes(id))
  const head = html`<!doctype html>
    <meta name="viewport" content="width=device-width" />
    <title>文档预览</title>
    <body style="margin: 16px; line-height: 1.8"></body>`
  return new Reply(head + contentOf(url, file), 'text/html; charset=utf-8')
})

function contentOf(url: string, file?: StoredFile): string {
  if (file?.paragraphs) {
    const paragraphs = file.paragraphs.map((text) => html`<p>${text}</p>`)
    return html`<h2>${file.name}</h2>` + paragraphs.join('')
  }
  const fill = 'position: fixed; inset: 0; width: 100%; height: 100%; border: 0'
  return /\.(mp4|mov|webm)$/i.test(file?.extension ?? '')
    ? html`<video src="${url}" style="${fill}" controls></video>`
    : html`<iframe src="${url}" style="${fill}"></iframe>`
}
