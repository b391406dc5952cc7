/**
 * Adapts HTML from the server's editor to the phone: the word processor's "o:" prefix is removed
 * from tag names, download links of pictures become picture addresses, and the `stretched` elements
 * get the page's width. The result is not sanitised; `RichText` does that.
 */
export function articleHtml(
  html: string,
  pictureUrl: (fileId: string) => string,
  stretched: 'img' | 'img, video',
): string {
  // A parsed document runs no scripts and loads nothing.
  const document = new DOMParser().parseFromString(html, 'text/html')

  for (const element of document.body.querySelectorAll('*')) {
    const name = /^o:([a-z][a-z\d]*)$/.exec(element.localName)?.[1]
    if (!name) continue
    const renamed = document.createElement(name)
    for (const attribute of element.attributes)
      renamed.setAttributeNode(attribute.cloneNode() as Attr)
    renamed.append(...element.childNodes)
    element.replaceWith(renamed)
  }

  for (const picture of document.images) {
    const fileId = /downloadFile\/(.+)/.exec(picture.getAttribute('src') ?? '')?.[1]
    if (fileId) picture.setAttribute('src', pictureUrl(fileId))
  }
  for (const element of document.querySelectorAll<HTMLElement>(stretched))
    element.style.width = '100%'

  return document.body.innerHTML
}
