import { startErrand } from './background'
import { phoneShell } from './bridge'
import { createCanvas, exportCanvas, loadPicture } from './canvas'
import { hideLoading, showLoading, showToast } from './feedback'
import { fileAt, keepFile, openDocument, releaseFile, type LocalFile } from './files'
import { openSheet } from './sheet'
import { getSystemInfoSync } from './system'

export type MediaSource = 'album' | 'camera'

interface MediaChoice {
  count?: number
  from?: readonly MediaSource[]
}

/** Lets the user choose files of a kind. The answer is empty when he goes back without any. */
async function choose(kind: 'image' | 'video', { count = 9, from = ['album', 'camera'] }: MediaChoice) {
  const files = await new Promise<File[]>(resolve => {
    const input = Object.assign(document.createElement('input'), {
      type: 'file',
      accept: `${kind}/*`,
      multiple: count > 1,
    })
    if (!from.includes('album')) input.capture = 'environment'
    // Android offers its camera beside the album only where other kinds of files are allowed too.
    else if (from.includes('camera') && getSystemInfoSync().platform === 'android')
      input.accept += ',android/force-camera-workaround'
    const end = () => {
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.onchange = end
    input.oncancel = end
    // Older browsers don't tell of a cancelled chooser: there the next touch ends it, unless files are on their way.
    addEventListener('pointerdown', () => setTimeout(end, 500), { once: true, capture: true })
    // Some phones forget a chooser that stands nowhere.
    input.hidden = true
    document.body.append(input)
    startErrand()
    input.click()
  })
  const fitting = files.filter(file => file.type.startsWith(`${kind}/`))
  if (fitting.length < files.length) showToast(kind === 'image' ? '只能添加图片' : '只能添加视频')
  return fitting
}

/**
 * Pictures from the album or the camera. Those of a phone's camera are made small enough for a weak network, and
 * for `maxSize` bytes; only what the phone can't draw may stay larger.
 */
export async function chooseImages({ maxSize, ...choice }: MediaChoice & { maxSize?: number } = {}): Promise<
  LocalFile[]
> {
  const files = await choose('image', choice)
  if (!files.length) return []
  const pictures: LocalFile[] = []
  // Nobody should save a form while its pictures are on their way into it.
  showLoading('加载中', true)
  // One after the other: an unpacked photo takes some 50 MB.
  for (const file of files) pictures.push(await smaller(keepFile(file), maxSize))
  hideLoading()
  return pictures
}

export async function chooseVideos(choice: MediaChoice = {}): Promise<LocalFile[]> {
  return (await choose('video', choice)).map(keepFile)
}

const LONGEST_SIDE = 2560

async function smaller(file: LocalFile, maxSize = Infinity): Promise<LocalFile> {
  const picture = await loadPicture(file.path).catch(() => undefined)
  if (!picture) return file
  const { naturalWidth, naturalHeight } = picture
  const type = file.type === 'image/png' ? file.type : 'image/jpeg'
  let scale = Math.min(1, LONGEST_SIDE / Math.max(naturalWidth, naturalHeight))
  if (scale === 1 && file.size <= maxSize) return file
  let kept = file
  do {
    const canvas = createCanvas(naturalWidth * scale, naturalHeight * scale)
    canvas.getContext('2d')?.drawImage(picture, 0, 0, canvas.width, canvas.height)
    const made = await exportCanvas(canvas, { name: file.name, type }).catch(() => undefined)
    if (!made) return kept
    const [better, spare] = made.size < kept.size ? [made, kept] : [kept, made]
    releaseFile(spare.path)
    kept = better
    scale *= 0.8
  } while (kept.size > maxSize)
  return kept
}

/** Shows pictures over the whole screen, with one of them in front. */
export async function previewImages(urls: readonly string[], current = 0): Promise<void> {
  await openSheet(() => import('./sheets/PicturePreview.vue'), { urls, current })
}

/** Saves a picture to the phone's album; where no album can be reached, as a download. False as `openDocument`. */
export async function saveImage(path: string): Promise<boolean> {
  const picture = keepFile(await fileAt(path))
  const shell = phoneShell()
  if (!shell?.saveToAlbum) return openDocument(picture)
  await shell.saveToAlbum(picture.path)
  return true
}

export interface AudioEvents {
  /** The position has changed. */
  timeUpdate?(): void
  /** The length is known. */
  ready?(): void
  ended?(): void
  failed?(): void
}

/** A player for one recording. Position and length are in seconds, 0 while unknown. */
export function createAudio(url: string, events: AudioEvents = {}) {
  const player = new Audio()
  player.preload = 'metadata'
  const known = (seconds: number) => (Number.isFinite(seconds) ? seconds : 0)
  player.ontimeupdate = () => events.timeUpdate?.()
  player.ondurationchange = () => known(player.duration) && events.ready?.()
  player.onended = () => events.ended?.()
  player.onerror = () => events.failed?.()
  player.src = url
  return {
    get currentTime() {
      return known(player.currentTime)
    },
    get duration() {
      return known(player.duration)
    },
    play(): void {
      // A recording that can't be played is told as failed; one stopped before it began is no failure.
      player.play().catch((error: DOMException) => error.name !== 'AbortError' && events.failed?.())
    },
    pause: () => player.pause(),
    /** Ends the player for good. */
    destroy(): void {
      events = {}
      player.pause()
      player.removeAttribute('src')
      player.load()
    },
  }
}
