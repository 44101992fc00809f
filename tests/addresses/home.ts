import type { Addresses } from '../addresses'

export default [
  { address: '/pages/index/bottom-bar', isBare: true },
  '/sub-packages/news/pages/news-list/news-list?type=2',
  '/sub-packages/login/pages/industry?pid=1&id=9',
] satisfies Addresses
