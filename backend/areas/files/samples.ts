/*
 * Produces sample files without storing any pictures or documents: a subject paints boxes and
 * ovals into a pixel buffer, which `drawPng` wraps as a PNG, and `samplePdf` writes a PDF as text.
 * Shapes are painted in order, later ones over earlier ones. Finished pictures are cached by
 * subject, while the video is read from disk once, when the module loads.
 */
import { readFileSync } from 'node:fs'
import { crc32, deflateSync } from 'node:zlib'

/* Media for seeded records. Pictures and documents are generated; the video is a small file. */

/** A silent WebM video that shows its own running time. */
export const sampleVideo = readFileSync(new URL('sample.webm', import.meta.url))
/**
 * Set by hand and not read from the video, so it has to be checked whenever that file is replaced.
 */
export const SAMPLE_VIDEO_SECONDS = 20

const WIDTH = 480
const HEIGHT = 360

/**
 * `x` and `y` are the top left corner in pixels, and `colour` is 0xRRGGBB.
 */
type Shape = (x: number, y: number, width: number, height: number, colour: number) => void
interface Brush {
  box: Shape
  oval: Shape
}

const times = (count: number, draw: (index: number) => void) => {
  for (let index = 0; index < count; index++) draw(index)
}

const subjects = {
  /** Cabinets in a server room. */
  rack({ box, oval }) {
    box(0, 0, WIDTH, HEIGHT, 0xd5dbe1)
    box(0, 310, WIDTH, 50, 0x9aa3ad)
    times(3, (cabinet) => {
      // The cabinets start at 24, 172 and 320; the last ends at 456, inside the width of 480.
      const x = 24 + cabinet * 148
      box(x, 28, 136, 300, 0x1d2228)
      times(9, (unit) => {
        const y = 38 + unit * 31
        // The lighter units differ by cabinet: 0, 4 and 8 in the first, 1 and 5 in the second.
        box(x + 8, y, 120, 26, unit % 4 === cabinet ? 0x7b858f : 0x39424c)
        times(4, (disk) => box(x + 14 + disk * 22, y + 6, 18, 14, 0x14181c))
        oval(x + 112, y + 9, 8, 8, unit === 4 && cabinet === 1 ? 0xff9f1a : 0x3ddc84)
      })
    })
  },
  /** A circuit board on a desk. */
  part({ box, oval }) {
    box(0, 0, WIDTH, HEIGHT, 0xcbb89d)
    box(60, 70, 360, 210, 0x1f6b45)
    box(48, 50, 12, 260, 0xb9bec4)
    box(190, 110, 100, 100, 0x9aa1a8)
    times(9, (fin) => box(196 + fin * 10, 110, 4, 100, 0x636a71))
    times(4, (chip) => box(320, 92 + chip * 42, 70, 30, 0x16191c))
    times(4, (capacitor) => oval(110, 98 + capacitor * 40, 26, 26, 0xc9ced3))
    times(24, (pin) => box(130 + pin * 10, 262, 6, 26, 0xd9ae3a))
  },
  /** A stamped paper: an invoice, a waybill or a certificate. */
  receipt({ box, oval }) {
    box(0, 0, WIDTH, HEIGHT, 0x8d7b68)
    box(50, 30, 380, 300, 0xfbfaf5)
    box(170, 54, 140, 14, 0x3c3c3c)
    times(6, (row) => {
      // The remainder varies the line widths without randomness: 90, 143, 196, 139, 192 and 135.
      // They stay clear of the column at 350.
      box(80, 100 + row * 32, 90 + ((row * 53) % 110), 8, 0x8c8c8c)
      box(350, 100 + row * 32, 50, 8, 0x8c8c8c)
      box(80, 118 + row * 32, 320, 1, 0xcfcfcf)
    })
    oval(300, 240, 104, 72, 0xd8453c)
    // A smaller oval in the paper's colour covers the middle of the red one, leaving a ring 5
    // pixels wide.
    oval(305, 245, 94, 62, 0xfbfaf5)
    box(322, 272, 60, 8, 0xd8453c)
  },
  portrait({ oval, box }) {
    box(0, 0, WIDTH, HEIGHT, 0x6fa8dc)
    // Reaches down to 510, past the picture's edge at 360; the part below is clipped.
    oval(110, 250, 260, 260, 0x2d4059)
    box(216, 210, 48, 56, 0xe3b48f)
    oval(168, 56, 144, 140, 0x26211e)
    oval(176, 88, 128, 146, 0xf0c6a2)
  },
  signature({ box, oval }) {
    box(0, 0, WIDTH, HEIGHT, 0xffffff)
    times(1500, (step) => {
      const turn = step / 45
      const x = 80 + step * 0.21 + 26 * Math.cos(turn)
      const y = 180 + (45 + 30 * Math.sin(turn * 0.37)) * Math.sin(turn * 1.3)
      // Overlapping dots form the pen stroke. Rounding is needed because the coordinates become
      // byte offsets in the pixel buffer.
      oval(Math.round(x), Math.round(y), 5, 5, 0x1a1a1a)
    })
  },
} satisfies Record<string, (brush: Brush) => void>

export type PictureSubject = keyof typeof subjects

/**
 * Files of the same subject share one buffer, so its bytes must not be changed.
 */
const drawn = new Map<PictureSubject, Buffer>()

/** A PNG file of the subject. */
export function samplePicture(subject: PictureSubject): Buffer {
  const picture = drawn.get(subject) ?? drawPng(subjects[subject])
  drawn.set(subject, picture)
  return picture
}

function drawPng(draw: (brush: Brush) => void): Buffer {
  // Each row begins with its filter type, 0.
  const rowLength = 1 + WIDTH * 3
  // Starts filled with zeros, so the filter byte of each row is already right and no shape writes
  // to it.
  const rows = Buffer.alloc(rowLength * HEIGHT)
  const shape =
    (covers: (across: number, down: number) => boolean): Shape =>
    (left, top, width, height, colour) => {
      // Shapes are clipped at the right and bottom edges only, so `left` and `top` must not be
      // negative.
      for (let y = top; y < Math.min(top + height, HEIGHT); y++) {
        for (let x = left; x < Math.min(left + width, WIDTH); x++) {
          // Tests the pixel's centre as a fraction of the shape. In an 8 by 8 oval the corner
          // pixel lies at 0.0625 each way, about 0.62 from the middle, and is skipped.
          if (!covers((x - left + 0.5) / width, (y - top + 0.5) / height)) continue
          // Three big-endian bytes put red, green and blue in order. With rows of 1441 bytes,
          // pixel (2, 1) starts at 1441 + 1 + 6 = 1448.
          rows.writeUIntBE(colour, y * rowLength + 1 + x * 3, 3)
        }
      }
    }
  draw({
    box: shape(() => true),
    oval: shape((across, down) => Math.hypot(across - 0.5, down - 0.5) <= 0.5),
  })

  const uint32 = (value: number) => Buffer.from(value.toString(16).padStart(8, '0'), 'hex')
  const chunk = (type: string, ...data: Buffer[]) => {
    const body = Buffer.concat([Buffer.from(type), ...data])
    // The length leaves out the four bytes of the type, but the checksum includes them.
    return [uint32(body.length - 4), body, uint32(crc32(body))]
  }
  const eightBitRgb = Buffer.from([8, 2, 0, 0, 0])
  return Buffer.concat([
    Buffer.from('89504e470d0a1a0a', 'hex'),
    ...chunk('IHDR', uint32(WIDTH), uint32(HEIGHT), eightBitRgb),
    ...chunk('IDAT', deflateSync(rows)),
    ...chunk('IEND'),
  ])
}

/** A one-page PDF file. It names a standard Chinese font, which the viewer supplies. */
export function samplePdf(title: string, paragraphs: readonly string[]): Buffer {
  // Two-byte big-endian codes match the font's UCS2 encoding, so `A` becomes 0041. Writing them as
  // hex also avoids escaping and keeps the file ASCII.
  const line = (text: string) => `<${Buffer.from(text, 'utf16le').swap16().toString('hex')}> Tj T*`
  // Wraps at 34 characters: 80 become lines of 34, 34 and 12. At 14 points each, a full line is
  // 476 wide and fits the page. An empty paragraph yields no line.
  const lines = paragraphs.flatMap((paragraph) => paragraph.match(/.{1,34}/g) ?? [])
  const content = `BT 60 770 Td /F 20 Tf 40 TL ${line(title)} /F 14 Tf 26 TL ${lines.map(line).join(' ')} ET`
  const objects = [
    '<</Type/Catalog/Pages 2 0 R>>',
    '<</Type/Pages/Kids[3 0 R]/Count 1>>',
    '<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F 5 0 R>>>>>>',
    `<</Length ${content.length}>>\nstream\n${content}\nendstream`,
    '<</Type/Font/Subtype/Type0/BaseFont/STSong-Light/Encoding/UniGB-UCS2-H/DescendantFonts[6 0 R]>>',
    '<</Type/Font/Subtype/CIDFontType0/BaseFont/STSong-Light/W[1 95 500]/FontDescriptor 7 0 R' +
      '/CIDSystemInfo<</Registry(Adobe)/Ordering(GB1)/Supplement 2>>>>',
    '<</Type/FontDescriptor/FontName/STSong-Light/Flags 6/FontBBox[-25 -254 1000 880]' +
      '/ItalicAngle 0/Ascent 880/Descent -120/CapHeight 880/StemV 93>>',
  ]
  let pdf = '%PDF-1.4\n'
  let table = `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n`
  // Each offset is noted before its object is appended, so the first is 9, the length of the
  // header. String length equals the byte offset only while all the text is ASCII.
  objects.forEach((object, index) => {
    table += `${String(pdf.length).padStart(10, '0')} 00000 n \n`
    pdf += `${index + 1} 0 obj\n${object}\nendobj\n`
  })
  // `pdf.length` is where the table will begin, since the table is joined on right after the
  // objects.
  const trailer = `trailer\n<</Size ${objects.length + 1}/Root 1 0 R>>\nstartxref\n${pdf.length}\n%%EOF\n`
  return Buffer.from(pdf + table + trailer)
}
