/*
 * Draws a described poster on a canvas, view by view. Pictures are awaited in the middle of the
 * loop, so that the order of the views stays the order of the layers. Rectangles and rounded views
 * share one outline, and texts are first broken into lines by a function that gets its measure
 * from outside and so needs no canvas. A missing picture is passed over, but any other error ends
 * the painting and reaches the caller.
 */
import { loadPicture } from '@/platform/canvas'

/** What a poster shows. Positions and sizes are px of the picture; later views lie over earlier ones. */
export interface Painting {
  width: number
  height: number
  /** "same" draws nothing, and says nothing, when the description hasn't changed. */
  mode?: string
  views: View[]
}

type View = ImageView | TextView | RectView | RoundedView

interface Box {
  left?: number
  top?: number
  width?: number
  height?: number
}

export interface ImageView extends Box {
  type: 'image'
  url: string
}

/**
 * Lines break only when both `breakWord` and `width` are given. `lineHeight` is 20 unless given,
 * whatever the font size, and at most two lines are kept unless `MaxLineNumber` says otherwise.
 */
export interface TextView {
  type: 'text'
  content?: string
  fontSize?: number
  color?: string
  /** The point at which the text is aligned. */
  left?: number
  top?: number
  textAlign?: 'left' | 'center' | 'right'
  lineHeight?: number
  /** Where lines break, with `breakWord`. */
  width?: number
  breakWord?: boolean
  MaxLineNumber?: number
  bolder?: boolean
  textDecoration?: 'none' | 'underline' | 'line-through'
}

export interface RectView extends Box {
  type: 'rect'
  background: string
  radius?: number
}

interface RoundedView extends Box {
  type: 'roundedReact'
  strokeStyle: string
  background: string
  radius?: number
}

/** The canvas can't tell how wide a text is. */
export class UnmeasurableText extends Error {}

/** Draws the views in their order. A picture that can't be fetched is told and left out. */
export async function paint(
  canvas: HTMLCanvasElement,
  { width, height, views }: Painting,
  isMissing: (url: string) => void,
): Promise<void> {
  // Setting the size also wipes the canvas and resets its context, so nothing of an earlier poster
  // shows through.
  canvas.width = width
  canvas.height = height
  const context = canvas.getContext('2d')
  if (!context) throw new Error('no drawing context')
  // Holds the promises by address, so that a picture used twice is fetched once, and told only
  // once when it is missing.
  const pictures = new Map<string, Promise<HTMLImageElement | undefined>>()

  const fetchPicture = (url: string) =>
    loadPicture(url).catch(() => {
      isMissing(url)
      return undefined
    })

  for (const view of views) {
    if (view.type === 'image') {
      const picture = pictures.get(view.url) ?? fetchPicture(view.url)
      pictures.set(view.url, picture)
      const drawn = await picture
      // A size left out counts as 0, not as the picture's own size, so a view has to give both to
      // be seen.
      const { left = 0, top = 0, width = 0, height = 0 } = view
      if (drawn) context.drawImage(drawn, left, top, width, height)
    } else if (view.type === 'text') drawText(context, view)
    else if (view.type === 'rect') drawRect(context, view)
    else if (view.type === 'roundedReact') drawRounded(context, view)
  }
}

function drawRect(context: CanvasRenderingContext2D, view: RectView): void {
  const { background, left = 0, top = 0, width = 0, height = 0, radius } = view
  context.fillStyle = background
  if (!radius) return context.fillRect(left, top, width, height)
  outline(context, { left, top, width, height }, radius)
  context.fill()
}

function drawRounded(context: CanvasRenderingContext2D, view: RoundedView): void {
  const { strokeStyle, background, left = 0, top = 0, width = 0, height = 0, radius = 0 } = view
  // Without a width or a height the view is a circle, and `left` and `top` are then its centre
  // instead of its corner.
  if (width > 0 && height > 0) outline(context, { left, top, width, height }, radius)
  else {
    context.beginPath()
    context.arc(left, top, radius, 0, 2 * Math.PI)
  }
  context.lineWidth = 1
  context.strokeStyle = strokeStyle
  context.stroke()
  context.fillStyle = background
  context.fill()
}

/**
 * Only lays the path; the caller fills or strokes it. It starts behind the top left corner, and
 * each `arcTo` draws the straight edge up to the next corner along with its curve.
 */
function outline(context: CanvasRenderingContext2D, box: Required<Box>, radius: number): void {
  const { left, top } = box
  const right = left + box.width
  const bottom = top + box.height
  context.beginPath()
  context.moveTo(left + radius, top)
  context.arcTo(right, top, right, bottom, radius)
  context.arcTo(right, bottom, left, bottom, radius)
  context.arcTo(left, bottom, left, top, radius)
  context.arcTo(left, top, right, top, radius)
  context.closePath()
}

function drawText(context: CanvasRenderingContext2D, view: TextView): void {
  const { fontSize = 16, color = 'black', left = 0, top = 0, textAlign = 'left', lineHeight = 20 } = view
  context.font = `${fontSize}px sans-serif`
  context.textBaseline = 'top'
  context.textAlign = textAlign
  context.fillStyle = color
  // Called only for breaking and for decoration, so a plain text can still be drawn where the
  // canvas has no `measureText`.
  const widthOf = (text: string) => {
    if (!context.measureText) throw new UnmeasurableText()
    return context.measureText(text).width
  }
  const lines = linesOf(view, widthOf)
  const draw = (shift: number) =>
    lines.forEach((line, row) => context.fillText(line, left + shift, top + row * lineHeight + shift))

  draw(0)
  const { textDecoration = 'none' } = view
  if (textDecoration !== 'none') {
    // Measured from the top of the line, as the baseline is "top": at a font size of 20 an
    // underline lies 24 px down and a strike 12 px.
    const below = fontSize * (textDecoration === 'underline' ? 1.2 : 0.6)
    lines.forEach((line, row) =>
      context.fillRect(left - 1, top + row * lineHeight + below, widthOf(line) + 3, 1),
    )
  }
  // A second drawing, moved 0.3 px right and down, thickens the strokes without changing the
  // measured width.
  if (view.bolder) draw(0.3)
}

/** Breaks a text into lines. A line ends with the character that made it too wide; the last one with "...". */
export function linesOf(
  { content = '', breakWord = false, width, MaxLineNumber = 2 }: Omit<TextView, 'type'>,
  widthOf: (text: string) => number,
): string[] {
  if (!breakWord || !width) return [content]
  const lines: string[] = []
  let line = ''
  // Goes by whole code points, so a character made of two code units, such as an emoji, isn't torn
  // apart.
  for (const character of content) {
    const longer = line + character
    // With 10 px a character, a width of 30 and two lines, nine characters give one line of four,
    // then three with "...". The dots aren't measured, so the last line may be wider than `width`.
    if (widthOf(longer) <= width) line = longer
    else if (lines.length + 1 >= MaxLineNumber) return [...lines, `${line}...`]
    else {
      lines.push(longer)
      line = ''
    }
  }
  // An empty content still gives one empty line, but no empty line follows a text that ended just
  // at a break.
  return line || !lines.length ? [...lines, line] : lines
}
