import {
  getDocument,
  PDFWorker,
  type PDFDocumentProxy,
  type RenderTask,
} from 'pdfjs-dist/legacy/build/pdf.mjs'
import './masks'

interface PdfOptions {
  /** Scrolls, and receives the pages. */
  host: HTMLElement
  /** Ends the drawing and frees its memory. */
  signal: AbortSignal
  /** Something that the document needs has not arrived, also later, while the user scrolls. */
  onFailure: (error: unknown) => void
}

/** Sharp enough for small print that the user zooms into, whatever the screen. */
const LEAST_WIDTH = 1600
/** iOS draws nothing on a larger canvas. */
const MOST_PIXELS = 16_000_000

/** Without these, texts whose font isn't in the document are missing, as in many Chinese ones. */
const fontData = import.meta.glob<string>(
  '/node_modules/pdfjs-dist/{cmaps/*.bcmap,standard_fonts/*.{pfb,ttf}}',
  { eager: true, import: 'default', query: '?url&no-inline' },
)

/** Shows all pages of a PDF below each other. Resolves once the document is open. */
export async function drawPdf(
  content: ArrayBuffer,
  { host, signal, onFailure }: PdfOptions,
): Promise<void> {
  async function fetchFontData(name: string): Promise<Uint8Array> {
    try {
      const answer = await fetch(fontData[`/node_modules/pdfjs-dist/${name}`] ?? '')
      if (!answer.ok) throw new Error(`HTTP ${answer.status}, ${name}`)
      return new Uint8Array(await answer.arrayBuffer())
    } catch (error) {
      // The library would go on and leave the text out.
      onFailure(error)
      throw error
    }
  }

  const worker = new Worker(new URL('./worker.ts', import.meta.url), { type: 'module' })
  worker.onerror = onFailure
  const opening = getDocument({
    data: content,
    worker: PDFWorker.fromPort({ port: worker }) as PDFWorker,
    // It would run code from the document.
    isEvalSupported: false,
    CMapReaderFactory: class {
      fetch = async ({ name }: { name: string }) => ({
        cMapData: await fetchFontData(`cmaps/${name}.bcmap`),
        isCompressed: true,
      })
    },
    StandardFontDataFactory: class {
      fetch = ({ filename }: { filename: string }) => fetchFontData(`standard_fonts/${filename}`)
    },
  })
  signal.addEventListener('abort', () => {
    void opening.destroy().finally(() => worker.terminate())
  })
  const pdf = await opening.promise
  const { width, height } = (await pdf.getPage(1)).getViewport({ scale: 1 })

  const sheets = Array.from({ length: pdf.numPages }, (): HTMLElement => {
    const sheet = document.createElement('div')
    sheet.style.aspectRatio = `${width} / ${height}`
    return sheet
  })
  host.replaceChildren(...sheets)

  const removals = new Map<Element, () => void>()
  const approaches = new IntersectionObserver(
    (changes) => {
      for (const { target, isIntersecting } of changes) {
        removals.get(target)?.()
        removals.delete(target)
        if (!isIntersecting) continue
        const sheet = target as HTMLElement
        removals.set(sheet, drawPage(pdf, sheets.indexOf(sheet) + 1, sheet))
      }
    },
    { root: host, rootMargin: '50% 0px' },
  )
  for (const sheet of sheets) approaches.observe(sheet)
  signal.addEventListener('abort', () => {
    approaches.disconnect()
    for (const remove of removals.values()) remove()
  })
}

/** Draws a page on its sheet, and returns what removes the drawing. */
function drawPage(pdf: PDFDocumentProxy, number: number, sheet: HTMLElement): () => void {
  const canvas = document.createElement('canvas')
  let isRemoved = false
  let drawing: RenderTask | undefined

  async function draw() {
    const page = await pdf.getPage(number)
    if (isRemoved) return
    const { width, height } = page.getViewport({ scale: 1 })
    sheet.style.aspectRatio = `${width} / ${height}`
    const scale = Math.min(
      Math.max(sheet.clientWidth * devicePixelRatio, LEAST_WIDTH) / width,
      Math.sqrt(MOST_PIXELS / (width * height)),
    )
    const viewport = page.getViewport({ scale })
    canvas.width = viewport.width
    canvas.height = viewport.height
    sheet.append(canvas)
    drawing = page.render({ canvasContext: canvas.getContext('2d')!, viewport })
    await drawing.promise
    // The decoded pictures of a scanned page take more memory than its drawing.
    page.cleanup()
  }
  draw().catch((error) => isRemoved || console.error(error))

  return () => {
    isRemoved = true
    drawing?.cancel()
    canvas.remove()
    // iOS frees the memory of a canvas only then.
    canvas.width = 0
  }
}
