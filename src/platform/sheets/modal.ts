import { closeDialog, showDialog } from 'vant/es/dialog'
import 'vant/es/dialog/style/index'
import type { ModalOptions } from '../feedback'
import type { OverlayOpened } from '../pages/shell'

/** There is room for one dialog: a later question takes the place of the one before. */
let endLast = () => {}

/** The second of two quick taps on a button is no tap outside the dialog that the first one has opened. */
const QUICK = 400

export function askInDialog(
  {
    title = '提示',
    content,
    confirmText = '确定',
    cancelText = '取消',
    showCancel = true,
    isDanger,
  }: ModalOptions,
  overlayOpened: OverlayOpened,
): Promise<boolean> {
  endLast()
  const opened = Date.now()
  return new Promise(resolve => {
    const end = (confirmed: boolean) => {
      gone()
      resolve(confirmed)
    }
    const cancel = () => {
      closeDialog()
      end(false)
    }
    const gone = overlayOpened(cancel)
    endLast = () => end(false)
    const outside = { onClickOverlay: () => showCancel && Date.now() - opened > QUICK && cancel() }
    showDialog({
      title,
      message: content,
      confirmButtonText: confirmText,
      confirmButtonColor: isDanger ? 'var(--c-bad-ink)' : undefined,
      cancelButtonText: cancelText,
      showCancelButton: showCancel,
      closeOnPopstate: false,
      ...outside,
    }).then(
      () => end(true),
      () => end(false),
    )
  })
}
