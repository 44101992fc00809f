/*
 * Supplies the industry page with both a `pid` and an `id`.
 */
import type { Addresses } from '../addresses'

export default ['/sub-packages/login/pages/industry?pid=1&id=9'] satisfies Addresses
