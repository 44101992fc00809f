/** What is wrong with the name of a dealer, a company or a store. */
export function nameFault(name: string, whenEmpty: string): string | undefined {
  if (!name) return whenEmpty
  if (name.length > 64) return '字数不超过64个字'
  if (!/^[\u4e00-\u9fa5a-zA-Z\d]+$/.test(name)) return '只能输入中英文或数字'
}

export function phoneFault(phone: string): string | undefined {
  if (!phone) return '请输入手机号码'
  if (phone.length < 11) return '手机号码不小于11位'
  if (phone.length > 11) return '手机号码不大于11位'
  if (!/^1[3-9]\d{9}$/.test(phone)) return '请输入正确的手机号码'
}
