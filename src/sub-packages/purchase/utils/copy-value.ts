import { showToast } from '@/platform/feedback'
import { copyText } from '@/utils/copy'

/** What a link 复制 beside a value does. */
export const copyValue = (text: string) => (text ? copyText(text, '复制成功') : showToast('没有可复制内容'))
