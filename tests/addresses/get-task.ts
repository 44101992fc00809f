import type { Addresses } from '../addresses'

export default [
  '/sub-packages/get-task/pages/task-detail?id=3&name=跟进线索',
  '/sub-packages/get-task/pages/year-detail?id=15&userName=赵三',
  '/sub-packages/get-task/pages/share-mine?type=6',
] satisfies Addresses
