/*
 * Lists the task pages with their ids, modes and titles in the query, all opened by the brand's
 * owner.
 */
import type { Addresses } from '../addresses'

/**
 * Id 15 and 赵三 belong together here as in `sign.ts`.
 */
export default [
  '/sub-packages/get-task/pages/task-detail?id=3&name=跟进线索',
  '/sub-packages/get-task/pages/year-detail?id=15&userName=赵三',
  '/sub-packages/get-task/pages/share-mine?type=6',
  '/sub-packages/get-task/pages/select-tasks?type=1',
  '/sub-packages/get-task/pages/edit-condition-task?setType=add&setName=clue&title=新建条件任务',
  '/sub-packages/get-task/pages/add-drouping?id=101',
  '/sub-packages/get-task/pages/task-select?currentMode=1',
] satisfies Addresses
