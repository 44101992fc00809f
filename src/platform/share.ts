import { phoneShell } from './bridge'
import { showToast } from './feedback'
import { fileAt, keepFile } from './files'
import { saveImage } from './media'

/** Hands something to the phone's own share sheet; false when the phone has none for it. */
async function shareByPhone(data: ShareData): Promise<boolean> {
  if (!navigator.canShare?.(data)) return false
  // Closing the sheet without sharing is no failure.
  await navigator.share(data).catch((error: DOMException) => {
    if (error.name !== 'AbortError') throw error
  })
  return true
}

/** Shares a picture to a chat or the moments feed; where that can't be done, saves it for the user to send. */
export async function shareImage(target: 'chat' | 'moments', path: string): Promise<void> {
  const shell = phoneShell()
  const file = await fileAt(path)
  if (shell?.shareImage) return shell.shareImage(target, keepFile(file).path)
  if (await shareByPhone({ files: [file] })) return
  await saveImage(path)
  showToast('图片已保存，请从相册中发送')
}

/** Shares a text; where that can't be done, copies it. */
export async function shareText(text: string): Promise<void> {
  if (await shareByPhone({ text })) return
  await setClipboardData(text)
  showToast('已复制，请粘贴后发送')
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
  link.click()
}
