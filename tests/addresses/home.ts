/*
 * Supplies the bottom bar, marked bare since nothing stands below a title bar.
 */
import type { Addresses } from '../addresses'

export default [{ address: '/pages/index/bottom-bar', isBare: true }] satisfies Addresses
