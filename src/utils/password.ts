/** 8 to 16 letters and digits, at least one of each. */
const rule = /^(?=.*[a-z])(?=.*\d)[a-z\d]{8,16}$/i

/** What is wrong with a new password that was typed twice; nothing when it can be sent. */
export function passwordFault(password: string, again: string): string | undefined {
  if (!rule.test(password)) return '密码为8～16个字符，且包括字母和数字'
  if (password !== again) return '两次输入密码应该保持一致'
  return undefined
}
