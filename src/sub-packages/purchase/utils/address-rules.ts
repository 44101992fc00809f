import { regionsOf, type Region } from '@/components/address-picker/regions'
import { isMobile } from '@/utils/text'

/** What is too short may still grow, so lengths count only once the user has stopped typing. */
export function consigneeFault(name: string, isTyping: boolean): string | undefined {
  const { length } = [...name.trim()]
  if (!length) return '请输入收货人姓名'
  if (isTyping) return undefined
  if (length < 2) return '收货人至少为两个字'
  return length > 5 ? '字数不超过5个字' : undefined
}

export function phoneFault(phone: string, isTyping: boolean): string | undefined {
  if (!phone) return '请输入手机号'
  if (!isTyping && phone.length < 11) return '手机号码不小于11位'
  return isMobile(phone) ? undefined : '手机号码不正确'
}

/** A wheel was left at "请选择" though it had something to choose: some cities have no districts. */
export function isRegionUnfinished(ids: readonly number[], provinces?: Region[]): boolean {
  if (!ids.includes(0)) return false
  const last = regionsOf(ids, provinces).at(-1)
  return !last || !!last.children?.some(region => region.id)
}
