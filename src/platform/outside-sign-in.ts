import { phoneShell } from './bridge'

/** A one-time authorisation code of the WeChat mini-program. */
export async function miniProgramCode(): Promise<{ code: string }> {
  const ask = phoneShell()?.outside?.miniProgramCode
  if (!ask) throw new Error('login:fail not supported')
  return ask()
}
