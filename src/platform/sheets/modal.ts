import { closeDialog, showDialog } from 'vant/es/dialog'
import 'vant/es/dialog/style/index'
import type { ModalOptions } from '../feedback'

export function askInDialog(
  { title = '提示', content, confirmText = '确定', cancelText = '取消', showCancel = true }: ModalOptions,
  overlayOpened: (close: () => void) => () => void,
): Promise<boolean> {
  return new Promise(resolve => {
    const end = (confirmed: boolean) => {
      gone()
      resolve(confirmed)
    }
    const gone = overlayOpened(() => {
      closeDialog()
      end(false)
    })
    showDialog({
      title,
      message: content,
      confirmButtonText: confirmText,
      cancelButtonText: cancelText,
      showCancelButton: showCancel,
      closeOnPopstate: false,
    }).then(
      () => end(true),
      () => end(false),
    )
  })
}
