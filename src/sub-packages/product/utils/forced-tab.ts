import { getStorageSync, setStorageSync } from '@/platform/storage'

// A save leaves a note of the tab under which the product list will find the product.

const KEY = 'proGrounding'
const NO_TAB = 11

export const forceTabOf = (salesStatus: number): void => setStorageSync(KEY, salesStatus === 1 ? 0 : 1)

export const clearForcedTab = (): void => setStorageSync(KEY, NO_TAB)

/** 0 on the shelf, 1 off it. */
export const forcedTab = (): 0 | 1 | undefined => ([0, 1] as const).find(tab => tab === getStorageSync(KEY))
