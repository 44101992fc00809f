import type { Addresses } from '../addresses'

export default [
  '/sub-packages/clues/pages/clues/clues',
  '/sub-packages/clues/pages/clues/clues?type=3&title=公海',
  '/sub-packages/clues/pages/clues/clues-search?type=1',
] satisfies Addresses
