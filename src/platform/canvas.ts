import { fileAt, keepFile, type LocalFile } from './files'

/** A drawing surface that nobody sees; its size is the size of the picture in px. */
export function createCanvas(width: number, height: number): HTMLCanvasElement {
  return Object.assign(document.createElement('canvas'), { width, height })
}

/** Fetches a picture for drawing. One of another server is fetched as a file first, else the drawing couldn't be exported. */
export async function loadPicture(path: string): Promise<HTMLImageElement> {
  const picture = new Image()
  const address = URL.createObjectURL(await fileAt(path))
  try {
    picture.src = address
    await picture.decode()
    return picture
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** The drawing as a picture file. */
export async function exportCanvas(
  canvas: HTMLCanvasElement,
  { name = '图片.png', type = 'image/png', quality = 0.85 } = {},
): Promise<LocalFile> {
  const content = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, type, quality))
  if (!content) throw new Error('canvas:fail')
  return keepFile(new File([content], name, { type }))
}
