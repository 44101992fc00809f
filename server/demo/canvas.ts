import { deflateSync, gzipSync } from 'node:zlib'

const SIGNATURE = Buffer.from('89504e470d0a1a0a', 'hex')

/** A gzip stream ends with the checksum that PNG uses too; `zlib.crc32` is newer than the oldest Node supported. */
const crc32 = (bytes: Buffer): number => gzipSync(bytes, { level: 0 }).subarray(-8).readUInt32LE()

function chunk(type: string, content: Buffer): Buffer {
  const whole = Buffer.concat([Buffer.alloc(4), Buffer.from(type), content, Buffer.alloc(4)])
  whole.writeUInt32BE(content.length)
  whole.writeUInt32BE(crc32(whole.subarray(4, -4)), whole.length - 4)
  return whole
}

/** Flat shapes in up to 256 colours, written as "#rrggbb". */
export class Canvas {
  private readonly palette: string[] = []
  /** A byte for each pixel, and one before each line, as PNG wants them. */
  private readonly lines: Buffer

  constructor(
    private readonly width: number,
    private readonly height: number,
  ) {
    this.lines = Buffer.alloc((width + 1) * height)
  }

  box(colour: string, left: number, top: number, width: number, height: number): this {
    if (!this.palette.includes(colour)) this.palette.push(colour)
    const index = this.palette.indexOf(colour)
    const [from, to] = [Math.max(0, left), Math.min(this.width, left + width)]
    for (let y = Math.max(0, top); from < to && y < Math.min(this.height, top + height); y++) {
      const start = y * (this.width + 1) + 1
      this.lines.fill(index, start + from, start + to)
    }
    return this
  }

  disc(colour: string, x: number, y: number, radius: number): this {
    for (let down = -radius; down <= radius; down++) {
      const half = Math.round(Math.sqrt(radius ** 2 - down ** 2))
      this.box(colour, x - half, y + down, half * 2, 1)
    }
    return this
  }

  toPng(): Buffer {
    // Width and height, then eight bits for each pixel and colours from a palette.
    const head = Buffer.from([0, 0, 0, 0, 0, 0, 0, 0, 8, 3, 0, 0, 0])
    head.writeUInt32BE(this.width)
    head.writeUInt32BE(this.height, 4)
    return Buffer.concat([
      SIGNATURE,
      chunk('IHDR', head),
      chunk('PLTE', Buffer.from(this.palette.join('').replaceAll('#', ''), 'hex')),
      chunk('IDAT', deflateSync(this.lines, { level: 1 })),
      chunk('IEND', Buffer.alloc(0)),
    ])
  }
}
