/** What is wrong with the phone of a carrier, which is a mobile number, a landline with its area code, or none. */
export function carrierPhoneFault(phone: string): string | undefined {
  if (/[^\d-]/.test(phone)) return '号码为数字类型'
  const [first = '', landline] = phone.split('-')
  if (landline === undefined) return phone && phone.length !== 11 ? '请正确输入手机号码' : undefined
  if (first.length < 3 || first.length > 5) return '请正确填写区号(3至5位)'
  if (landline.length < 7 || landline.length > 9) return '请正确填写座机号(7至9位)'
  return undefined
}
