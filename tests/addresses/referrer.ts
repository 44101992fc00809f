/*
 * Supplies the referrer pages, both for record 1.
 */
import type { Addresses } from '../addresses'

export default [
  '/sub-packages/referrer/pages/referrer/my-recommend?id=1&name=8栋楼长',
  '/sub-packages/referrer/pages/referrer/referrer-config-details?id=1',
] satisfies Addresses
