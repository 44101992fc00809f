/*
 * Supplies the one report address, whose columns travel as encoded JSON.
 */
import type { Addresses } from '../addresses'

/**
 * Stays an array even for one column.
 */
const kinds = encodeURIComponent(JSON.stringify([{ name: '客户', value: 1 }]))

export default [
  `/sub-packages/export/pages/base-report/base-report?from=client&type=1&reportColumns=${kinds}`,
] satisfies Addresses
