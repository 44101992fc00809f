import { overlayOpened } from './pages/shell'

// Toast and loading indicator are drawn by hand: they must be there when nothing else can be fetched.
// They share one place, so the later one takes it.

let toast: HTMLElement | undefined
let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Shows a short message without an icon. */
export function showToast(text: string, duration = 1500): void {
  clearTimeout(toastTimer)
  toast?.remove()
  toast = undefined
  hideLoading()
  if (!text) return
  toast = document.createElement('div')
  toast.className = 'app-toast'
  toast.setAttribute('role', 'status')
  toast.textContent = text
  document.body.append(toast)
  toastTimer = setTimeout(() => toast?.remove(), duration)
}

let loading: HTMLElement | undefined

/** Shows the loading indicator; with a mask nothing below it can be touched. */
export function showLoading(text = '加载中', mask = false): void {
  toast?.remove()
  if (!loading) {
    loading = document.createElement('div')
    loading.setAttribute('role', 'status')
    loading.append(document.createElement('i'), document.createElement('span'))
    document.body.append(loading)
  }
  loading.className = mask ? 'app-loading masked' : 'app-loading'
  loading.lastElementChild!.textContent = text
}

export function hideLoading(): void {
  loading?.remove()
  loading = undefined
}

export interface ModalOptions {
  title?: string
  content: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
}

const fetchDialog = () => import('./sheets/modal').catch(() => undefined)

/** Fetches what dialogs need, so that they open at once and without a network. */
export const prepareDialogs = () => void fetchDialog()

/** Asks the user; true when he confirmed. */
export async function showModal(options: ModalOptions): Promise<boolean> {
  const dialog = await fetchDialog()
  if (dialog) return dialog.askInDialog(options, overlayOpened)
  showToast('打开失败，请检查网络后重试')
  return false
}
