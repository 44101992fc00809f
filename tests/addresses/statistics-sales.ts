/*
 * Builds the sales pages from short paths, two of them rankings that are handed their settings in
 * the query.
 */
import type { Addresses } from '../addresses'

/**
 * Only `rankData` varies; `type` is the same object for both rankings.
 */
const handed = (rankData: object) =>
  `rankData=${encodeURIComponent(JSON.stringify(rankData))}&type=${encodeURIComponent('{"id":1}')}`
/**
 * The 3 in `chosen` matches the id in `list`, not a position.
 */
const followed = { name: '选择指标', list: [{ id: 3, name: '跟进中' }], chosen: [3] }

export default [
  'data-briefing/data-briefing?type=2',
  `client/rank-list?${handed({ title: '成交金额分布', ranking: 'amounts', dateCurrent: 3 })}`,
  `rank-list/rank-list?${handed({ title: '小区线索统计', ranking: 'communities', dateList: [], pickerList: [followed] })}`,
  'seting/seting?module_type=customer&currentIndex=1',
].map(page => `/sub-packages/statistics/pages/${page}`) satisfies Addresses
