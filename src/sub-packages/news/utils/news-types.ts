import type { NewsItem } from '@/store/records/home'
import type { Right } from '@/store/records/rights'

/** The kinds of messages, and the right without which their pages stay closed. */
export const newsTypes: Record<number, { title: string; right?: Right }> = {
  1: { title: '通知' },
  2: { title: '预约提醒' },
  3: { title: '线索/扫楼', right: 'clue_use' },
  4: { title: '服务' },
  5: { title: '打卡', right: 'workon_use' },
  6: { title: '审批', right: 'examine_use' },
  7: { title: '客户', right: 'customer_use' },
  8: { title: '合同', right: 'contract_use' },
  9: { title: '回款', right: 'money_back_use' },
  10: { title: '采购供货' },
  11: { title: '企业管理' },
}

/** Business events whose message leads to a lead, a customer or a contract, whatever its own kind. */
const sceneTypes: Record<number, number> = { 450: 3, 452: 7, 453: 8, 454: 8 }

/** The kind that a message belongs to when it is asked whether the user may open it. */
export function openingType({ type, scene_id }: Pick<NewsItem, 'type' | 'scene_id'>) {
  const scene = [1, 2, 4, 6].includes(Number(type)) ? sceneTypes[scene_id] : undefined
  return newsTypes[scene ?? type]
}
