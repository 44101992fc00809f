import { startErrand } from './background'
import { phoneShell } from './bridge'
import { showToast } from './feedback'
import { fileAt, keepFile } from './files'
import { saveImage } from './media'

/** Shares a picture to a chat or the moments feed; where that can't be done, saves it for the user to send. */
export async function shareImage(target: 'chat' | 'moments', path: string): Promise<void> {
  const shell = phoneShell()
  const file = await fileAt(path)
  startErrand()
  if (shell?.shareImage) return shell.shareImage(target, keepFile(file).path)
  const picture = { files: [file] }
  if (!navigator.canShare?.(picture)) {
    if (await saveImage(path)) showToast('图片已保存，请从相册中发送')
    return
  }
  // Closing the phone's share sheet without sharing is no failure.
  await navigator.share(picture).catch((error: DOMException) => {
    if (error.name !== 'AbortError') throw error
  })
}

export async function setClipboardData(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    copyOldWay(text)
  }
}

/** An address without encryption has no clipboard: there a field is needed that holds the text. */
function copyOldWay(text: string): void {
  const field = Object.assign(document.createElement('textarea'), { value: text, readOnly: true })
  field.style.cssText = 'position:fixed;opacity:0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new Error('setClipboardData:fail')
}

/** Opens the phone's dialler with a number. */
export function makePhoneCall(phoneNumber: string | number): void {
  const link = document.createElement('a')
  link.href = `tel:${encodeURIComponent(phoneNumber)}`
  startErrand()
  link.click()
}
