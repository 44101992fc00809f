import { setStorageSync } from '@/platform/storage'
import { getSystemInfoSync } from '@/platform/system'

export interface OsName {
  /** The phone's system, such as "iOS". */
  system: string
  /** Its major version. */
  lev: number
}

/** Keeps the phone's system for the outside sign-in, which differs from version to version. */
export function rememberSystem(): OsName {
  const [system = '', version = ''] = getSystemInfoSync().system.split(' ')
  const osName = { system, lev: Number.parseInt(version) }
  setStorageSync('osName', osName)
  return osName
}
