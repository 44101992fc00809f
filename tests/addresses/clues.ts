/*
 * Lists the pages for clues and for their rules and tags, several of them more than once because
 * the query changes what they are asked to show.
 */
import type { Addresses } from '../addresses'

/**
 * `in-plan` and `cooperation` are opened with and without `type=view`, and `clues-detail` pairs id
 * 101 with `listType=2` but id 103 with `listType=3`. The clue is passed as `id`, `objId` or
 * `cluesId`, depending on the page, so these names can't be exchanged.
 */
export default [
  '/sub-packages/clues/pages/clues/clues',
  '/sub-packages/clues/pages/clues/clues?type=3&title=公海',
  '/sub-packages/clues/pages/clues/clues-search?type=1',
  '/sub-packages/clues/pages/clues/clues-detail?id=101&listType=2',
  '/sub-packages/clues/pages/clues/clues-detail?id=103&listType=3',
  '/sub-packages/clues/pages/clues/clues-follow?id=101',
  '/sub-packages/clues/pages/clues/clues-remind?objId=101&type=1&title=陈一',
  '/sub-packages/clues/pages/clues/add-collaborator?id=101&type=2',
  '/sub-packages/clues/pages/clues/clues-designate?cluesId=101',
  '/sub-packages/clues/pages/clues-rule/in-plan',
  '/sub-packages/clues/pages/clues-rule/in-plan?type=view',
  '/sub-packages/clues/pages/clues-rule/cooperation',
  '/sub-packages/clues/pages/clues-rule/cooperation?type=view',
  '/sub-packages/clues/pages/clues-rule/cooperation-edit',
  '/sub-packages/clues/pages/clues-rule/cooperation-edit?type=2',
  '/sub-packages/clues/pages/clues-rule/tag-two?id=1',
  '/sub-packages/clues/pages/clues-rule/tag-three?id=1&name=急&groupId=1',
  '/sub-packages/clues/pages/clues-rule/tag-list?type=1',
  '/sub-packages/clues/pages/clues-rule/tag-list-second?pid=32',
  '/sub-packages/clues/pages/clues-rule/tag-list-second?type=6',
] satisfies Addresses
