import { signedIn, state } from '@/store'
import type { DataRight, Right } from '@/store/records/rights'
import { DECORATION_INDUSTRY, PLATFORM_COMPANY } from './contract-codes'

/** Whether the user may hold a right: as long as his rights aren't known, nothing is kept from him. */
export const todoAuth = (right: Right): boolean => state.my.authList?.includes(right) ?? true

export const isAdmin = (): boolean => [1, 2, 3].includes(Number(signedIn.value.role))

/** Whether the user sees the data of others: as an administrator, or because he leads a department. */
export const isLeader = (): boolean => isAdmin() || Number(signedIn.value.is_manage) === 1

/** Whether the user's company is a brand, not a dealer or store. */
export const isBrand = (): boolean => Number(signedIn.value.user.company.type) === 1

/** Whether a company, the user's by default, is the platform's own. */
export const isPlatform = ({ id }: { id: number } = signedIn.value.user.company): boolean =>
  id === PLATFORM_COMPANY

/** Decorators have contract types of their own, and know a contract by its customer, not by a title. */
export const isDecorator = (
  { industry_id }: { industry_id?: number } = signedIn.value.user.company,
): boolean => industry_id === DECORATION_INDUSTRY

/** Whether the user's company may call leads and customers through the cloud. */
export const hasCloudCall = (): boolean => isPlatform()

/** The views of a menu that the user may open, of those the server offers, in the server's order. */
export function privilegeMenu<T extends { auth: string }>(
  items: readonly T[],
  auths: readonly string[],
  dataKey: DataRight,
): T[] {
  const mayOpen = (auth: string) =>
    !['team', 'region'].includes(auth) || isLeader() || (auth === 'team' && todoAuth(dataKey))
  return auths.filter(mayOpen).flatMap(auth => items.filter(item => item.auth === auth))
}
