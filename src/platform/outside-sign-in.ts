import { phoneShell, type OutsideSignIn, type OutsideUser } from './bridge'

export type { OutsideUser }

/** The phone's own services for signing in with an outside account; nothing where it has none. */
export const outsideSignIn = (): OutsideSignIn | undefined => phoneShell()?.outside

/** A one-time authorisation code of the WeChat mini-program. */
export async function miniProgramCode(): Promise<{ code: string }> {
  const phone = outsideSignIn()
  if (!phone?.miniProgramCode) throw new Error('login:fail not supported')
  return phone.miniProgramCode()
}
