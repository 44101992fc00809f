import type { ReferrerRecord } from '@/store/records/sources'

const letters = [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ#']

/** The referrers under the letters that occur. Who has none of the index's letters is left out. */
export const byInitial = (referrers: readonly ReferrerRecord[]) =>
  letters
    .map(letter => ({ letter, referrers: referrers.filter(({ initials }) => initials === letter) }))
    .filter(group => group.referrers.length)

/** What is wrong with a new referrer, if anything. */
export function referrerFault(name: string, phone: string): string | undefined {
  if (!name) return phone ? '姓名不能为空' : '未填写姓名和手机号'
  if (!phone) return '手机号不能为空'
  return /^1\d{6,10}$/.test(phone) ? undefined : '请输入正确的手机号'
}
