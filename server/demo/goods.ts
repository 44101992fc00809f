/*
 * Paints each product from flat boxes, discs and ovals on a canvas handed in by the caller. Later
 * shapes cover earlier ones, so the order of calls is the order of depth: background, shadow,
 * body, then details. `variant` picks a row of a colour table and must be from 0 to 5, as each
 * table has six rows. The functions keep no state of their own, so the same variant gives the same
 * picture.
 */
import type { Canvas } from './canvas'

// Pictures of products, on 640 by 480 pixels. Cards show only the square in the middle, so the product keeps to it.

export const woods = [
  ['#c9a06c', '#bd9260', '#d4ae7d'],
  ['#7b5238', '#6e4830', '#875d41'],
  ['#b3aea6', '#a49f97', '#c0bbb4'],
  ['#e0c9a2', '#d6bd93', '#e8d4b2'],
  ['#a3623f', '#955636', '#b06e49'],
  ['#5c5650', '#514b46', '#68615a'],
] as const

/**
 * Has as many entries as `woods` and `metals`, so one range of variants fits every motif.
 */
const paints = ['#c8473f', '#3d7fc4', '#2f9a7a', '#e0a83c', '#7a68c9', '#5e6e8c']

/** Each with its shade and its shine. */
const metals = [
  ['#b4bac2', '#8d949e', '#dde1e6'],
  ['#3a3d42', '#24262a', '#5c6068'],
  ['#c9a552', '#a07f34', '#e8cf8c'],
  ['#77706a', '#57514c', '#9c958e'],
  ['#bf8566', '#9a6448', '#dfae93'],
  ['#69788c', '#4b586a', '#93a1b3'],
] as const

/**
 * Covers the whole canvas and would wipe out anything drawn before it, so it comes first. It
 * returns the canvas so that calls can be chained.
 */
const studio = (canvas: Canvas) => canvas.box('#f2f3f5', 0, 0, 640, 480).box('#e4e6ea', 0, 380, 640, 100)

/**
 * Draws one line of pixels per row, as wide as the ellipse is there. With `across` 10 and `high`
 * 5, the middle row is 20 wide and the row 3 below it 16, since 10 × √(1 − 0.36) is 8. `high` must
 * be above 0: it is a divisor, and 0 would draw nothing.
 */
function oval(canvas: Canvas, colour: string, x: number, y: number, across: number, high: number): void {
  for (let down = -high; down <= high; down++) {
    const half = Math.round(across * Math.sqrt(1 - (down / high) ** 2))
    canvas.box(colour, x - half, y + down, half * 2, 1)
  }
}

/** A box with round ends. */
function bar(canvas: Canvas, colour: string, left: number, top: number, width: number, height: number): void {
  // Half the shorter side, so the discs fit the ends: a bar of 280 by 40 gets radius 20 and a box
  // of 240 between the disc centres.
  const radius = Math.floor(Math.min(width, height) / 2)
  canvas.disc(colour, left + radius, top + radius, radius)
  canvas.disc(colour, left + width - radius, top + height - radius, radius)
  // A disc of radius 20 is 40 columns wide but is centred on a row, reaching 20 rows either way.
  // The extra row keeps the middle even about that centre; an upright bar needs no extra column.
  if (width > height) canvas.box(colour, left + radius, top, width - 2 * radius, height + 1)
  else canvas.box(colour, left, top + radius, width, height - 2 * radius)
}

export const goodsMotifs = {
  /** Three floorboards, side by side. */
  boards(canvas, variant) {
    const [face, grain, light] = woods[variant]!
    studio(canvas)
    // Boards 114 wide start at 136, 262 and 388, leaving gaps of 12. The last ends at 502, inside
    // the middle square, which ends at 560.
    for (const [place, top] of [96, 52, 124].entries()) {
      const left = 136 + place * 126
      canvas
        .box('#d3d6db', left + 8, top + 8, 114, 420 - top)
        .box(place === 1 ? light : face, left, top, 114, 420 - top)
      // The remainders scatter the grain without random numbers. A line starts at most 129 below
      // the top and is at most 159 long, so it ends within 288 and fits even the shortest board,
      // which is 296 high.
      for (let line = 0; line < 9; line++)
        canvas.box(
          grain,
          left + 6 + line * 12,
          top + ((line * 67 + place * 41) % 130),
          2,
          90 + ((line * 37) % 70),
        )
      oval(canvas, grain, left + 34 + place * 22, top + 190, 9, 20)
      canvas.box('#8a7b68', left, 412, 114, 8)
    }
  },
  /** A bucket of paint. */
  paint(canvas, variant) {
    const colour = paints[variant]!
    studio(canvas)
    oval(canvas, '#d3d6db', 330, 404, 150, 24)
    oval(canvas, '#fdfdfb', 320, 392, 124, 24)
    canvas.box('#fdfdfb', 196, 120, 248, 272)
    // The coloured oval rounds the lower edge of the label. The white one at 180 must follow the
    // coloured box, as it cuts the upper edge into the same curve.
    oval(canvas, colour, 320, 336, 124, 24)
    canvas.box(colour, 196, 180, 248, 156)
    oval(canvas, '#fdfdfb', 320, 180, 124, 24)
    oval(canvas, '#8d949e', 320, 122, 134, 30)
    oval(canvas, '#dde1e6', 320, 112, 134, 30)
    oval(canvas, colour, 320, 112, 114, 21)
    canvas.disc('#ffffff', 264, 278, 26).box('#ffffff', 306, 260, 100, 14).box('#ffffff', 306, 286, 68, 8)
  },
  /** A door's handle with its keyhole. */
  lock(canvas, variant) {
    const [metal, shade, shine] = metals[variant]!
    canvas.box('#e8d4b2', 0, 0, 640, 480).box('#f2f3f5', 0, 0, 130, 480).box('#bd9260', 130, 0, 10, 480)
    // The same bar, 8 pixels right and down, serves as shadow and so has to be drawn before the
    // metal.
    bar(canvas, '#d6bd93', 198, 68, 100, 360)
    bar(canvas, metal, 190, 60, 100, 360)
    canvas.disc(shade, 240, 176, 36)
    bar(canvas, shade, 218, 162, 280, 40)
    bar(canvas, metal, 218, 154, 280, 38)
    bar(canvas, shine, 236, 161, 240, 6)
    canvas.disc(shine, 240, 326, 26).disc('#24262a', 240, 319, 8).box('#24262a', 236, 322, 8, 20)
  },
  hinge(canvas, variant) {
    const [metal, shade, shine] = metals[variant]!
    studio(canvas).box('#d3d6db', 178, 104, 300, 300).box(metal, 170, 96, 300, 300)
    bar(canvas, shade, 298, 76, 44, 340)
    canvas.box(shine, 308, 96, 8, 300)
    for (let joint = 1; joint < 5; joint++) canvas.box(metal, 298, 94 + joint * 60, 44, 4)
    // The inner discs repeat the background colour, which makes them look like holes through the
    // plate.
    for (const x of [228, 412])
      for (const y of [146, 246, 346]) canvas.disc(shade, x, y, 18).disc('#f2f3f5', x, y, 10)
  },
  /** A skirting board between wall and floor. */
  skirting(canvas, variant) {
    const [face, grain, light] = woods[variant]!
    canvas.box('#efebe4', 0, 0, 640, 480).box('#d6bd93', 0, 330, 640, 150)
    for (const top of [356, 392, 438]) canvas.box('#bd9260', 0, top, 640, 2)
    canvas.box(face, 0, 190, 640, 140).box(light, 0, 190, 640, 16).box(grain, 0, 214, 640, 8)
    canvas.box('#4a3a2c', 0, 328, 640, 4)
    // The starts run 0, 173, 346, 99, 272, 25. As they stay below 420, a line of 220 never passes
    // the right edge.
    for (let line = 0; line < 6; line++) canvas.box(grain, (line * 173) % 420, 238 + line * 14, 220, 2)
  },
  /** A roll of underlay or film. */
  roll(canvas, variant) {
    const colour = paints[variant]!
    studio(canvas).box('#c4c8cf', 170, 300, 290, 116).box(colour, 170, 150, 290, 190)
    oval(canvas, colour, 170, 245, 44, 95)
    canvas.box('#fdfdfb', 250, 150, 96, 190).box(colour, 268, 224, 60, 12).box(colour, 268, 248, 40, 7)
    // From the largest ring inwards, because each one covers the middle of the last. The
    // half-heights run 95, 80, 65, 50, 35.
    for (let turn = 0; turn < 5; turn++)
      oval(canvas, turn % 2 ? '#b4bac2' : '#fdfdfb', 460, 245, 44 - turn * 7, 95 - turn * 15)
    oval(canvas, '#57514c', 460, 245, 10, 22)
  },
  /** A paint roller. */
  roller(canvas, variant) {
    const colour = paints[variant]!
    studio(canvas)
    bar(canvas, '#8d949e', 420, 112, 56, 12)
    bar(canvas, '#8d949e', 464, 112, 12, 118)
    bar(canvas, '#8d949e', 314, 218, 162, 12)
    bar(canvas, '#8d949e', 314, 218, 12, 80)
    bar(canvas, '#3a3d42', 298, 276, 44, 150)
    canvas.box(colour, 298, 300, 44, 14)
    oval(canvas, colour, 180, 118, 18, 48)
    // 97 rows, from 70 to 166, match the ovals at both ends, which reach 48 either way from row
    // 118.
    canvas.box(colour, 180, 70, 254, 97).box('#fdfdfb', 196, 86, 206, 8)
    oval(canvas, '#dde1e6', 434, 118, 18, 48)
    canvas.disc('#8d949e', 434, 118, 8)
  },
  /** A flat paintbrush. */
  brush(canvas, variant) {
    studio(canvas)
    bar(canvas, '#c9a06c', 296, 48, 48, 200)
    canvas.disc('#f2f3f5', 320, 76, 9)
    // Only the upper half stays visible as the shoulder of the handle; the metal band drawn next
    // covers the rest.
    oval(canvas, '#c9a06c', 320, 236, 100, 36)
    canvas.box('#b4bac2', 220, 236, 201, 60).box('#8d949e', 220, 252, 201, 4).box('#8d949e', 220, 276, 201, 4)
    canvas.box('#e8d4b2', 220, 296, 201, 80).box(paints[variant]!, 220, 376, 201, 44)
    for (let left = 232; left < 420; left += 16) canvas.box('#d6bd93', left, 296, 2, 80)
  },
  /** A toolbox, for the tools that have no picture of their own. */
  toolbox(canvas, variant) {
    studio(canvas).box('#d3d6db', 158, 196, 340, 216).box(paints[variant]!, 150, 186, 340, 216)
    bar(canvas, '#3a3d42', 250, 120, 140, 22)
    // The posts end at 186, exactly where the box begins, so the handle seems to stand on it.
    canvas.box('#3a3d42', 250, 131, 20, 55).box('#3a3d42', 370, 131, 20, 55).box('#3a3d42', 150, 254, 340, 8)
    for (const left of [206, 398])
      canvas.box('#dde1e6', left, 232, 36, 56).box('#8d949e', left + 10, 266, 16, 8)
  },
} satisfies Record<string, (canvas: Canvas, variant: number) => unknown>
