/*
 * Turns a motif and a variant into PNG bytes, and a length in seconds into WAV bytes, wholly in
 * memory. The motifs from `./goods` and those below form one table; `drawPicture` looks up a
 * painter there, lets it fill a new canvas and encodes the result. Nothing is random, so equal
 * arguments draw the same picture or sound.
 */
import { Canvas } from './canvas'
import { goodsMotifs, woods } from './goods'

// Pictures and sound for the demonstration rows, drawn here so that the project carries no photos.

const WIDTH = 640
const HEIGHT = 480

const accents = ['#3d7fc4', '#2f9a7a', '#d9803a', '#7a68c9', '#c9566e', '#5e6e8c']

/**
 * Fills everything below `top` with the dark joint colour first. Each plank is then one pixel
 * smaller than its cell, which leaves the joints showing.
 */
function planks(canvas: Canvas, top: number, height: number, variant: number): void {
  canvas.box('#4a3a2c', 0, top, WIDTH, HEIGHT - top)
  for (let row = 0; top + row * height < HEIGHT; row++)
    for (let place = 0; place < 4; place++) {
      // Neighbours in a row differ, as the index moves by 1 or 2 modulo 3: row 0 takes shades 0,
      // 1, 2, 0 and row 1 takes 2, 1, 0, 2.
      const shade = woods[variant]![(row * 2 + place * (1 + (row % 2))) % 3]!
      // Shifts each row to stagger the ends, by 97 in row 1 and 31 in row 3. Four planks still
      // reach past the right edge at the largest shift, and the canvas clips the rest.
      canvas.box(shade, place * 260 - ((row * 97) % 260), top + row * height, 259, height - 1)
    }
}

const motifs = {
  ...goodsMotifs,
  /** A sample of flooring. */
  floor: (canvas, variant) => planks(canvas, 0, 60, variant),
  room(canvas, variant) {
    canvas.box('#efebe4', 0, 0, WIDTH, 320).box('#ffffff', 0, 306, WIDTH, 14)
    // Paints down to the bottom edge, so the furniture has to come after it.
    planks(canvas, 320, 23, variant)
    canvas.box('#ffffff', 400, 60, 180, 180).box('#c3e0f5', 408, 68, 78, 164).box('#c3e0f5', 494, 68, 78, 164)
    canvas.box('#8a7b68', 150, 80, 120, 84).box('#f8f4ea', 156, 86, 108, 72).disc('#e8b04f', 210, 122, 20)
    canvas.box(accents[variant]!, 80, 230, 260, 120).box(accents[variant]!, 56, 270, 308, 80)
    canvas.box('#f8f4ea', 104, 256, 52, 44).box('#f8f4ea', 264, 256, 52, 44)
    canvas.box('#4a3a2c', 72, 350, 12, 16).box('#4a3a2c', 336, 350, 12, 16)
  },
  /** The front of a store. */
  shop(canvas, variant) {
    canvas.box('#d5e8f7', 0, 0, WIDTH, HEIGHT).box('#b9bdc4', 0, 420, WIDTH, 60)
    canvas.box('#ece7de', 50, 50, 540, 370).box(accents[variant]!, 50, 80, 540, 90)
    canvas.disc('#ffffff', 200, 125, 26).box('#ffffff', 246, 108, 200, 14).box('#ffffff', 246, 132, 130, 9)
    canvas.box('#3d4450', 76, 200, 488, 220)
    for (const left of [82, 202, 322, 442]) canvas.box('#a9cbe0', left, 206, 116, 208)
    canvas.box('#3d4450', 304, 296, 5, 44).box('#3d4450', 331, 296, 5, 44)
  },
  /** A contract, a receipt or an invoice, with its stamp. */
  paper(canvas, variant) {
    canvas.box(woods[variant]![0]!, 0, 0, WIDTH, HEIGHT).box('#fdfdfb', 150, 24, 340, 432)
    canvas.box('#3d4450', 250, 58, 140, 14)
    for (let line = 0; line < 10; line++)
      canvas.box('#c4c8cf', 182, 106 + line * 24, 276 - (((line + variant) * 53) % 110), 7)
    canvas.disc('#d9453d', 408, 392, 40).disc('#fdfdfb', 408, 392, 35).disc('#d9453d', 408, 392, 11)
  },
  portrait(canvas, variant) {
    // The centre of the disc lies below the picture, so only its top shows, as shoulders.
    canvas.box('#e6edf5', 0, 0, WIDTH, HEIGHT).disc(accents[variant]!, 320, 510, 190)
    canvas.disc('#3a3330', 320, 186, 104).disc('#f0cdb0', 320, 218, 92)
  },
} satisfies Record<string, (canvas: Canvas, variant: number) => unknown>

/**
 * Derived from the table, so a new motif there becomes a valid name by itself.
 */
export type Motif = keyof typeof motifs

/** A PNG; there are six variants of each motif. */
export function drawPicture(motif: Motif, variant: number): Buffer {
  const canvas = new Canvas(WIDTH, HEIGHT)
  motifs[motif](canvas, variant)
  return canvas.toPng()
}

const SAMPLE_RATE = 8000
const notes = [523, 659, 784, 659]

/** A WAV of soft chimes. */
export function drawRecording(seconds: number): Buffer {
  const samples = Buffer.alloc(seconds * SAMPLE_RATE)
  for (let place = 0; place < samples.length; place++) {
    const time = place / SAMPLE_RATE
    // A new note every half second, so the four repeat after two seconds.
    const pitch = notes[Math.floor(time * 2) % notes.length]!
    // 128 is silence in unsigned bytes, and a swing of 40 stays between 88 and 168. The fade
    // restarts with each note and ends near 0.7, so the change makes no click.
    samples[place] = 128 + 40 * Math.exp(-8 * (time % 0.5)) * Math.sin(2 * Math.PI * pitch * time)
  }
  // The underscores hold places for the numbers written below. The header is 44 bytes, and its
  // first size leaves out the first 8, hence 36 plus the samples: 16,036 for two seconds.
  const head = Buffer.from('RIFF____WAVEfmt ____________________data____')
  head.writeUInt32LE(36 + samples.length, 4)
  head.writeUInt32LE(16, 16)
  // Uncompressed, one channel, one byte for each sample.
  head.writeUInt16LE(1, 20)
  head.writeUInt16LE(1, 22)
  head.writeUInt32LE(SAMPLE_RATE, 24)
  head.writeUInt32LE(SAMPLE_RATE, 28)
  head.writeUInt16LE(1, 32)
  head.writeUInt16LE(8, 34)
  head.writeUInt32LE(samples.length, 40)
  return Buffer.concat([head, samples])
}
