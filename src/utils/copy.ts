import { showToast } from '@/platform/feedback'
import { setClipboardData } from '@/platform/share'

/** Puts a text on the clipboard, and tells the user whether that worked. */
export const copyText = (text: string, success: string): Promise<void> =>
  setClipboardData(text).then(
    () => showToast(success),
    () => showToast('复制失败'),
  )
