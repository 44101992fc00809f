/*
 * Supplies the target ranking, whose picker and chosen figure travel in `rankData`.
 */
import type { Addresses } from '../addresses'

const amount = { id: 0, name: '合同金额', field: 'contract_money', type: 1, obj_id: '' }
/**
 * The chosen 0 is the id of `amount`, a valid id although it is falsy.
 */
const rankData = { title: '排名', pickerList: [{ name: '选择指标', list: [amount], chosen: [0] }] }

export default [
  `/sub-packages/statistics/pages/target/rank-list?rankData=${encodeURIComponent(JSON.stringify(rankData))}`,
] satisfies Addresses
