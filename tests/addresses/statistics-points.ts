/*
 * Builds the points pages from short paths, with nested settings passed as encoded JSON.
 */
import type { Addresses } from '../addresses'

const json = (value: object) => encodeURIComponent(JSON.stringify(value))
const lastMonth = { dateCurrent: 5 }

/**
 * `rank-list` gets `dateCurrent` beside its `rankList`, whereas `rank-details` gets it one level
 * deeper, under `rankData`.
 */
export default [
  'team-task?doneType=1',
  `rank-list?rankData=${json({ ...lastMonth, rankList: { api: 'getPersonalRankingListApi' } })}&type=${json({ id: 1 })}`,
  `rank-details?info=${json({ rankData: lastMonth })}&id=3`,
].map(page => `/sub-packages/statistics/pages/integral/${page}`) satisfies Addresses
