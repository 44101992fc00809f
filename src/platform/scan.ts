import { createCanvas, loadPicture } from './canvas'
import { openSheet } from './sheet'

interface Corner {
  x: number
  y: number
}

export interface FoundCode {
  text: string
  /** Top left, top right, bottom right, bottom left. */
  corners: [Corner, Corner, Corner, Corner]
}

/** Finds a QR code in the pixels of a picture. */
export type CodeReader = (pixels: ImageData) => FoundCode | undefined

/** Fetches what reads QR codes. */
export async function codeReader(): Promise<CodeReader> {
  const { default: read } = await import('jsqr')
  return ({ data, width, height }) => {
    const code = read(data, width, height, { inversionAttempts: 'dontInvert' })
    if (!code) return undefined
    const { topLeftCorner, topRightCorner, bottomRightCorner, bottomLeftCorner } = code.location
    return { text: code.data, corners: [topLeftCorner, topRightCorner, bottomRightCorner, bottomLeftCorner] }
  }
}

/** The stream of the camera at the phone's back; whoever opens it also stops its tracks. */
export function openCamera(): Promise<MediaStream> {
  if (!navigator.mediaDevices) return Promise.reject(new Error('openCamera:fail no camera'))
  return navigator.mediaDevices.getUserMedia({ audio: false, video: { facingMode: 'environment' } })
}

const LONGEST_SIDE = 800

/** The pixels of a picture or of what a camera shows now, made small enough to be read quickly. */
export function pixelsOf(source: HTMLImageElement | HTMLVideoElement): ImageData {
  const [width, height] =
    source instanceof HTMLVideoElement
      ? [source.videoWidth, source.videoHeight]
      : [source.naturalWidth, source.naturalHeight]
  const scale = Math.min(1, LONGEST_SIDE / Math.max(width, height))
  const canvas = createCanvas(width * scale, height * scale)
  const context = canvas.getContext('2d', { willReadFrequently: true })!
  context.drawImage(source, 0, 0, canvas.width, canvas.height)
  return context.getImageData(0, 0, canvas.width, canvas.height)
}

/** The text of the QR code in a picture; nothing when there is none. */
export async function codeOfPicture(path: string): Promise<string | undefined> {
  const [read, picture] = await Promise.all([codeReader(), loadPicture(path)])
  return read(pixelsOf(picture))?.text
}

/** Reads a QR code with the camera, or from a picture; nothing when the user goes back. */
export const scanCode = () => openSheet<string>(() => import('./sheets/ScanCode.vue'))
