import DOMPurify from 'dompurify'

const tags = `
  a abbr b big blockquote br center cite code del div em font hr i ins kbd mark p pre q s section
  small span strike strong sub sup tt u article aside footer header main
  h1 h2 h3 h4 h5 h6 dd dl dt li ol ul
  caption col colgroup table tbody td tfoot th thead tr
  audio figcaption figure img source video`

/** No `class` and no `id`: they would reach the app's own styles. */
const attributes = `
  align alt bgcolor border cellpadding cellspacing color colspan controls dir face height href lang
  poster rowspan size span src start style title type valign width`

const words = (text: string) => text.trim().split(/\s+/)

DOMPurify.addHook('afterSanitizeAttributes', (element) => {
  // A positioned element could cover the whole page; all other content is clipped to the box.
  if (element instanceof HTMLElement) element.style.removeProperty('position')
  if (element instanceof HTMLMediaElement) element.controls = true
  if (element instanceof HTMLAnchorElement) {
    const href = element.getAttribute('href') ?? ''
    if (!/^(https?|tel|mailto):/i.test(href.trim())) element.removeAttribute('href')
    element.target = '_blank'
    element.rel = 'noopener noreferrer'
  }
})

/** Sanitises HTML from outside. */
export const safeHtml = (html: string): string =>
  DOMPurify.sanitize(html, {
    ALLOWED_TAGS: words(tags),
    ALLOWED_ATTR: words(attributes),
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  })
