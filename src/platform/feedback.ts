import { askOverPage } from './pages/shell'

// Toast and loading indicator are drawn by hand: they must be there when nothing else can be fetched.
// A toast ends the indicator; an indicator, which stands lower, leaves a toast its time.

let toast: HTMLElement | undefined
let toastTimer: ReturnType<typeof setTimeout> | undefined
let showWaiting: (() => void) | undefined

export interface ToastOptions {
  /** In ms. */
  duration?: number
  icon?: 'success' | 'error'
  /** Comes after the toast that is shown: what can't be read after a save mustn't hide that it was saved. */
  waits?: boolean
  /** Isn't told at all while another toast is shown. */
  yields?: boolean
}

/** Shows a short message; a number in place of the options is its duration. */
export function showToast(text: string, options: ToastOptions | number = {}): void {
  const given: ToastOptions = typeof options === 'number' ? { duration: options } : options
  const { duration = 1500, icon, waits, yields } = given
  if (yields && toast?.isConnected) return
  hideLoading()
  if (waits && toast?.isConnected && toast.textContent !== text) {
    // What was done has an icon, and goes before what can't be read.
    if (icon || !showWaiting) showWaiting = () => showToast(text, { duration, icon })
    return
  }
  if (!waits) showWaiting = undefined
  clearTimeout(toastTimer)
  toast?.remove()
  toast = undefined
  if (!text) return
  toast = document.createElement('div')
  toast.className = 'app-toast'
  if (icon) toast.dataset.icon = icon
  toast.setAttribute('role', 'status')
  toast.textContent = text
  document.body.append(toast)
  toastTimer = setTimeout(() => {
    toast?.remove()
    showWaiting?.()
  }, duration)
}

let loading: HTMLElement | undefined

/** Shows the loading indicator; with a mask nothing below it can be touched. */
export function showLoading(text = '加载中', mask = false): void {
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
  /** Confirming destroys something. */
  isDanger?: boolean
  /** The question is the app's and no page's: it stays when the pages change. */
  isAppWide?: boolean
}

const fetchDialog = () => import('./sheets/modal').catch(() => undefined)

/** Fetches what dialogs and the wheels of sheets need, so that they open at once and without a network. */
export function prepareDialogs(): void {
  void fetchDialog()
  import('./sheets/wheels').catch(() => {})
}

/** Asks the user; true when he confirmed. The question goes with its page, and a closed page gets no answer. */
export async function showModal(options: ModalOptions): Promise<boolean> {
  const confirmed = await askOverPage(
    fetchDialog,
    (dialog, overlayOpened) =>
      dialog ? dialog.askInDialog(options, overlayOpened) : void showToast('打开失败，请检查网络后重试'),
    options.isAppWide,
  )
  return confirmed ?? false
}
