import type { Addresses } from '../addresses'

export default ['/sub-packages/sign/pages/clock-details?id=1&type=outSide'] satisfies Addresses
