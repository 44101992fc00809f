import type { Named } from '@/store/records/common'

/** Names with the ids 1, 2, 3 … */
export const numbered = (...names: string[]): Named[] => names.map((name, index) => ({ id: index + 1, name }))
